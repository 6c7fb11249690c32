/*
 * Draws the rows that summaryRows builds for one stage of an order. SummaryPane drops the empty
 * figures on phones, thins out the dividing rules and hands each remaining row to Row, which picks
 * the layout by the row's kind. A tap on an images link is passed up through onImages.
 */
import { StyleSheet, Text, View } from 'react-native';

import type { RejectionImage } from '#/api/receipts';
import { Figure, FigureValue } from '#/components/orders/figures';
import { isTablet } from '#/foundation/device';
import { colors, normalize, textBold, textRegular } from '#/foundation/theme';
import { trimText } from '#/foundation/words';

import { ImagesLink } from '../details/ImagesLink';
import { SummaryRow, withRulesBetween } from './summaryRows';

type SummaryPaneProps = {
  rows: readonly SummaryRow[];
  onImages: (images: readonly RejectionImage[]) => void;
};

/** The figures of one stage. Phones leave out what is empty or 0, and cut long texts. */
export function SummaryPane({ rows, onImages }: SummaryPaneProps) {
  // Runs before withRulesBetween, since dropping figures can leave a group empty and its rule
  // without a purpose. A comparison stays on phones even at 0/0, as it has a second value; a plain
  // figure of 0 goes.
  const filled = rows.filter((row) => isTablet || row.kind || 'second' in row || row.value);
  return (
    <View style={styles.pane}>
      {withRulesBetween(filled).map((row, index) => (
        <Row key={index} row={row} onImages={onImages} />
      ))}
    </View>
  );
}

function Row({ row, onImages }: { row: SummaryRow } & Pick<SummaryPaneProps, 'onImages'>) {
  if (row.kind === 'rule') return <View style={styles.rule} />;
  if (row.kind === 'note')
    return (
      <View style={styles.note}>
        <Text style={styles.caption}>{row.label}</Text>
        <Text style={styles.noteText}>{row.text}</Text>
      </View>
    );
  // Only a plain figure can be bold; testing kind first also lets the compiler accept isBold.
  const total = !row.kind && row.isBold && styles.total;
  return (
    <View style={[styles.row, row.kind === 'link' && styles.centred]}>
      <Text style={[styles.label, total]}>{`${row.label}:`}</Text>
      {row.kind ? (
        <ImagesLink of={row.label} images={row.images} onPress={onImages} />
      ) : (
        <FigureValue of={{ ...row, value: textOf(row) }} style={[styles.value, total]} />
      )}
    </View>
  );
}

/**
 * Numbers pass through uncut, because trimText is applied to texts alone.
 */
const textOf = ({ value }: Figure) => (!isTablet && typeof value === 'string' ? trimText(value) : value);

const styles = StyleSheet.create({
  pane: { gap: 8, padding: normalize(12) },
  row: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  centred: { alignItems: 'center' },
  label: { flexShrink: 1, ...textRegular(13, colors.grayScale3) },
  value: { maxWidth: '60%', textAlign: 'right', ...textBold(13, colors.black) },
  total: textBold(15, colors.black),
  rule: { height: 1, marginVertical: 2, backgroundColor: colors.rule },
  note: { gap: 4, marginTop: 4 },
  caption: textBold(13),
  noteText: {
    padding: 10,
    borderWidth: 1,
    borderColor: colors.rule,
    borderRadius: normalize(8),
    ...textRegular(13),
  },
});
