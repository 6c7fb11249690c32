import { memo, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import type { TemperatureScale } from '#/api/receipts';
import { AlertText } from '#/components/controls/AlertText';
import { TextLink } from '#/components/controls/TextLink';
import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { PlainPicture } from '#/components/controls/PlainPicture';
import { CounterCircle } from '#/components/quantities/QuantityField';
import { acceptTyped, capOf } from '#/foundation/quantity';
import { colors, normalize, textBold, textRegular } from '#/foundation/theme';
import { translate } from '#/texts';

import { temperatureRanges, validateTemperature } from '../lines';
import type { Receipt } from '../receipt';
import { useReceiptState } from '../useReceiptState';

type TemperatureProps = {
  receipt: Receipt;
  id: string;
  name: string;
  value: string | null;
  scale: TemperatureScale;
  maximumQuantityCharacters?: number | null;
};

const scales = [
  { scale: 'Fahrenheit', label: 'fahrenheit', sign: '°F' },
  { scale: 'Celsius', label: 'celsius', sign: '°C' },
] as const;

/** The temperature of a line and its scale. Anybody may change them, on rejected lines too. */
export const Temperature = memo(function Temperature(props: TemperatureProps) {
  const { receipt, id, value, scale } = props;
  const [isChoosing, setChoosing] = useState(false);
  const shown = useReceiptState(receipt, (state) => state.typed[id]?.temperature) ?? value;
  const hint = validateTemperature({ temperatureValue: shown, temperatureScale: scale });
  const name = `${props.name}, ${translate('temperature').toLowerCase()}`;

  // The counter gets no `cap`, which would stop plus as well.
  function type(text: string) {
    if (!acceptTyped(text, capOf(props))) return false;
    receipt.setTyped(id, 'temperature', text || '0');
    return true;
  }
  function choose(chosen: TemperatureScale) {
    setChoosing(false);
    void receipt.saveNow(id, { scale: chosen });
  }

  return (
    <View>
      <View style={styles.row}>
        <Pressable
          role="button"
          aria-label={`${name}, ${scale}`}
          aria-expanded={isChoosing}
          onPress={() => setChoosing(!isChoosing)}
          style={styles.scale}
        >
          <Text style={styles.title}>{translate('temperature')}</Text>
          <View style={styles.scaleName}>
            <Text style={styles.scaleText}>{scale}</Text>
            <PlainPicture picture={isChoosing ? 'UpArrow' : 'DownArrow'} edge={normalize(12)} />
          </View>
        </Pressable>
        <CounterCircle
          name={name}
          value={shown}
          isInventory
          stopOnZero={scale === 'Fahrenheit'}
          negativeValueAllowed={scale !== 'Fahrenheit'}
          maxNegativeValue={temperatureRanges.Celsius.min}
          keyboardType={scale === 'Fahrenheit' ? undefined : 'numbers-and-punctuation'} // the decimal pad has no minus
          showErrorBorder={hint !== ''}
          onChangeText={type}
          onPressCounter={(_, next) => receipt.stepTemperature(id, next ?? 0)}
          onFocus={() => receipt.beginTyping(id, 'temperature', shown ?? '')}
          onBlur={() => receipt.commit(id, 'temperature')}
        />
      </View>
      {hint !== '' && <AlertText style={styles.hint}>{hint}</AlertText>}
      {isChoosing && (
        <View style={styles.choices}>
          {scales.map((option) => (
            <TextLink
              key={option.scale}
              text={`${translate(option.label)} (${option.sign})`}
              onPress={() => choose(option.scale)}
            />
          ))}
        </View>
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'flex-end', gap: 8 },
  scale: { minHeight: TOUCH_TARGET, alignItems: 'flex-end', justifyContent: 'center', gap: 2 },
  title: textBold(12, colors.grayScale3),
  scaleName: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  scaleText: textBold(13, colors.blueShade),
  hint: { marginTop: 4, textAlign: 'right', ...textRegular(13, colors.errorText) },
  choices: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-evenly',
    marginTop: 8,
    borderRadius: normalize(8),
    backgroundColor: colors.gray,
  },
});
