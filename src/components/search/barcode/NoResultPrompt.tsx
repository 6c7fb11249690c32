import { StyleSheet, Text } from 'react-native';

import { isTablet } from '#/foundation/device';
import { textRegular, widthScale } from '#/foundation/theme';
import { useRights } from '#/session/rights';
import { whenOnline } from '#/store/online';
import { translate } from '#/texts';

import { Button } from '../../controls/Button';
import { BottomSheet } from '../../layers/BottomSheet';
import { navigation } from '../../navigation';
import { Quoted } from '../Quoted';

type NoResultPromptProps = { code: string; offersAssignment: boolean; onClose: () => void };

/** Says that a barcode finds nothing, and lets users with the right assign it to a product. */
export function NoResultPrompt({ code, offersAssignment, onClose }: NoResultPromptProps) {
  const may = useRights();
  return (
    <BottomSheet
      title={translate('noResultsFound')}
      maxWidth={isTablet ? widthScale(600) : undefined}
      onClose={onClose}
    >
      <Text style={styles.text}>
        {translate('noAssociatedItem')}
        <Quoted text={code} />
      </Text>
      {offersAssignment && may('VIEW_BAR_CODES') && (
        <>
          <Text style={styles.text}>{translate('pleaseAssignBarcode')}</Text>
          <Button
            buttonText={translate('assignBarcode').toUpperCase()}
            onButtonPress={whenOnline(() => navigation.navigate('globalSearchText', { barcode: code }))}
          />
        </>
      )}
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  text: textRegular(isTablet ? 18 : 14),
});
