import { StyleProp, Text, TextStyle } from 'react-native';

import { colors } from '#/foundation/theme';
import { TextKey, titled } from '#/texts';

export type Value = string | number | null | undefined;

/** A row of the tables that sum up an order or a receipt. */
export type Figure = {
  label: string;
  value: Value;
  /** What has come of it, after a slash. */
  second?: Value;
  /** The last of the values is red: a discount, or a difference from the order. */
  isRed?: boolean;
  isBold?: boolean;
};

type Look = Pick<Figure, 'isRed' | 'isBold'>;

export const labelled = (label: string, value: Value, look?: Look): Figure => ({ label, value, ...look });

export const always = (key: TextKey, value: Value, look?: Look) => labelled(titled(key), value, look);

/** false where there is nothing to show. */
export const present = (key: TextKey, value: Value, look?: Look) =>
  Boolean(value) && always(key, value, look);

export const FigureValue = ({ of, style }: { of: Figure; style: StyleProp<TextStyle> }) => (
  <Text style={style}>
    {'second' in of && `${of.value ?? ''}/`}
    <Text style={of.isRed && { color: colors.errorText }}>{'second' in of ? of.second : of.value}</Text>
  </Text>
);
