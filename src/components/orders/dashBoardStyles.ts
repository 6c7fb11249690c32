import { StyleSheet } from 'react-native';

import { isTablet } from '#/foundation/device';
import { colors, FONT_FAMILY, normalize, textBold, textSize, widthScale } from '#/foundation/theme';

// What the sections of the dashboard have in common.

/** The distance of everything from the screen's edge. */
export const margin = widthScale(16);

/** The room inside a card. */
export const cardPadding = normalize(14);

export const dashBoardStyles = StyleSheet.create({
  horizontalItem: {
    padding: cardPadding,
    borderRadius: normalize(8),
    backgroundColor: colors.white,
    boxShadow: '0 1px 5px rgba(0, 24, 106, 0.16)',
  },
  /** A card with sentences on it. */
  wideItem: { width: widthScale(isTablet ? 392 : 245) },
  detailRowTitle: textBold(14),
  buttonTextOrder: { fontFamily: FONT_FAMILY.LatoBold, fontSize: textSize(13) },
});
