import { StyleSheet } from 'react-native';

import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { colors, normalize, textBold, textRegular, widthScale } from '#/foundation/theme';

export const completeColor = '#128675';
export const cardsInLine = 3;

/** What the tables and the grids of the right pane have in common. */
export const shared = StyleSheet.create({
  tableHead: {
    minHeight: Math.max(TOUCH_TARGET + 2, normalize(48)),
    flexDirection: 'row',
    alignItems: 'center',
    borderBottomWidth: 2,
    borderBottomColor: colors.grayScale1,
  },
  columnTitle: textBold(12),
  cellText: textRegular(13),
  stripe: { backgroundColor: colors.offWhite },
  heading: textBold(14),
  empty: { padding: 24, textAlign: 'center', ...textBold(14, colors.grayScale3) },
  cardLine: { flexDirection: 'row', paddingHorizontal: widthScale(16) - 6 },
  /** A card's share of its line, with the room around the card. */
  cardPlace: { width: `${100 / cardsInLine}%`, padding: 6 },
  card: {
    flexGrow: 1,
    borderWidth: 1,
    borderColor: colors.rule,
    borderRadius: normalize(8),
    backgroundColor: colors.white,
  },
  cardMenu: { position: 'absolute', top: 6, right: 6 },
});
