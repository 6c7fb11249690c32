import { StyleSheet, Text, View } from 'react-native';

import { AlertText } from '#/components/controls/AlertText';
import { Button } from '#/components/controls/Button';
import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { images } from '#/foundation/images';
import { colors, normalize } from '#/foundation/theme';
import { translate } from '#/texts';

import { look } from '../pieces';
import { CardHeading } from './CardHeading';
import type { OrderData } from './order';

type ThankYouProps = { card: OrderData; isLast: boolean; onPress: () => void };

export const ThankYou = ({ card, isLast, onPress }: ThankYouProps) => (
  <View style={styles.view}>
    <CardHeading card={card} />
    <AlertText style={[look.amount, styles.centred]}>
      {translate('OrderThankYouMessage').toUpperCase()}
    </AlertText>
    <DecorativeImage source={images.ConfirmationBox} style={styles.picture} />
    <View style={[styles.facts, look.ruleAbove, look.ruleBelow]}>
      {card.poNumber !== '' && (
        <>
          <Fact label={translate('PONUMBERIS')} text={card.poNumber} />
          <View style={styles.divider} />
        </>
      )}
      <Fact label={translate('DeliveryDate').toUpperCase()} text={card.deliveryDate?.format('LL') ?? ''} />
    </View>
    <Button
      isEmptyButton={!isLast}
      buttonText={translate(isLast ? 'continueShopping' : 'Done').toUpperCase()}
      onButtonPress={onPress}
    />
  </View>
);

const Fact = ({ label, text }: { label: string; text: string }) => (
  <View style={styles.fact}>
    <Text style={[look.small, styles.centred]}>{`${label}:`}</Text>
    <Text style={[look.bold, styles.centred]}>{text}</Text>
  </View>
);

const styles = StyleSheet.create({
  view: { gap: 20 },
  centred: { textAlign: 'center' },
  picture: { width: normalize(147), height: normalize(147), alignSelf: 'center', resizeMode: 'contain' },
  facts: { flexDirection: 'row', paddingVertical: 14 },
  fact: { flex: 1, gap: 4, paddingHorizontal: 4 },
  divider: { width: 1, backgroundColor: colors.borderGray },
});
