import { StyleSheet, Text, View } from 'react-native';

import { FormButtons } from '#/components/fields/FormButtons';
import { Quoted } from '#/components/search/Quoted';
import { isTablet } from '#/foundation/device';
import { colors, textRegular } from '#/foundation/theme';
import { translate } from '#/texts';
import { itemsText } from '#/texts/countText';

import type { ProductList } from './useProductList';

// What the phone's and the tablet's list render around their rows.

/** How many products the result holds; nothing while that is unknown. */
export const totalText = ({ pages }: ProductList) =>
  pages.loaded || pages.rows.length > 0 ? itemsText(pages.total) : '';

type QuoteBannerProps = { text: string; quoted: string; beside?: string };

/** Words above the rows that end in a searched text or a barcode. */
export const QuoteBanner = ({ text, quoted, beside }: QuoteBannerProps) => (
  <View style={styles.banner}>
    <Text role="heading" style={[styles.text, styles.words]}>
      {text}
      <Quoted text={quoted} />
    </Text>
    {Boolean(beside) && <Text style={styles.text}>{beside}</Text>}
  </View>
);

export function AssignBar({ assignment: { picked, pick, assign } }: Pick<ProductList, 'assignment'>) {
  if (!picked) return null;
  const cancel = { text: translate('CANCELCAPS').toUpperCase(), onPress: () => pick(null), outlined: true };
  const confirm = { text: translate('assignBarcode').toUpperCase(), onPress: assign };
  return <FormButtons isBar atEnd buttons={[isTablet && cancel, confirm]} />;
}

const styles = StyleSheet.create({
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 16,
    paddingHorizontal: 16,
    paddingVertical: 10,
    backgroundColor: colors.grayBlueShed,
  },
  words: { flex: 1 },
  text: textRegular(14),
});
