import { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { Dialog, dialogTexts } from '#/components/layers/Dialog';
import { PanelBody } from '#/components/layers/PanelBody';
import { isTablet } from '#/foundation/device';
import { TextKey, translate } from '#/texts';

import { look } from '../pieces';

type ConfirmValidationsProps = { onPressSubmit: () => void; onPressCross: () => void };

/** Stands between a card with special-order items and its order. */
export const ConfirmValidations = ({ onPressSubmit, onPressCross }: ConfirmValidationsProps) => (
  <Dialog
    title={translate('orderValidationAndSubmission')}
    onClose={onPressCross}
    ignoresBackKey
    widthShare={isTablet ? 0.55 : 0.9}
    height={isTablet ? 0.7 : 0.85}
    buttons={[
      { text: translate('CANCELCAPS'), onPress: onPressCross, outlined: true },
      { text: translate('SUBMIT'), onPress: onPressSubmit },
    ]}
  >
    <PanelBody>
      <Text style={dialogTexts.message}>
        {stressed('youHave', 'specialOrderItems', 'orderValidationMsg')}
      </Text>
      <Point>{stressed('specialOrderItems', 'canNot', 'beReturned')}</Point>
      <Point>{translate('finalPriceMayVaryPleaseContactDistributor')}</Point>
      <Point>{stressed('onceSubmitSpecialOrder', 'canNot', 'beModifiedOrCancelled')}</Point>
      <Text style={dialogTexts.message}>{translate('youWillReceivePOConfirmation')}</Text>
    </PanelBody>
  </Dialog>
);

const stressed = (before: TextKey, bold: TextKey, after: TextKey) => (
  <>
    {translate(before)}
    <Text style={dialogTexts.bold}>{` ${translate(bold)} `}</Text>
    {translate(after)}
  </>
);

const Point = ({ children }: { children: ReactNode }) => (
  <View style={styles.point}>
    <Text style={dialogTexts.message}>{'● '}</Text>
    <Text style={[dialogTexts.message, look.fill]}>{children}</Text>
  </View>
);

const styles = StyleSheet.create({ point: { flexDirection: 'row', gap: 4 } });
