import { useState } from 'react';
import { FlatList, Keyboard, Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { isTablet } from '#/foundation/device';
import { images } from '#/foundation/images';
import { colors, heightScale, normalize, textBold, textRegular, widthScale } from '#/foundation/theme';
import type { SearchKind } from '#/offline/recentSearches';
import type { SearchRow } from '#/offline/schema';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { DecorativeImage } from '../controls/DecorativeImage';
import { IconButton, TOUCH_TARGET } from '../controls/IconButton';
import { useBottomInset } from '../fields/FieldScrollView';
import { removeRecent, useRecents } from './useRecents';

/** `height`: of the open panel's list. */
const looks = {
  text: { heading: 'RecentSearches', icon: 'SearchWithBorder', height: 280, showsEmpty: true },
  barcode: {
    heading: 'BarcodeRecentSearches',
    icon: 'SearchWithBorder',
    height: isTablet ? 270 : 200,
    showsEmpty: false,
  },
  voice: { heading: 'recentVoiceSearches', icon: 'VoiceWithBorder', height: 250, showsEmpty: false },
} as const;

/** The search screens' content is a column of this width, centred on a tablet. */
export const searchColumn = {
  alignSelf: 'center',
  width: isTablet ? widthScale(530) : '100%',
  maxWidth: '100%',
} as const;

type RecentListProps = {
  kind: SearchKind;
  onPick: (text: string) => void;
  /** Makes it a panel at the bottom of the screen, whose heading opens and closes the list. */
  fold?: { isExpanded: boolean; onChange: (isExpanded: boolean) => void };
};

/** Earlier searches, to repeat or to delete. */
export function RecentList({ kind, onPick, fold }: RecentListProps) {
  const { heading, height, showsEmpty } = looks[kind];
  const rows = useRecents(kind);
  const { bottom } = useSafeAreaInsets();
  const aboveSystemBar = useBottomInset();
  if (rows.length === 0 && !showsEmpty) return null;

  const list = (
    <FlatList
      data={rows}
      keyExtractor={({ searchId }) => String(searchId)}
      renderItem={({ item }) => <Entry kind={kind} row={item} onPick={onPick} />}
      keyboardShouldPersistTaps="handled"
      windowSize={3}
      style={fold && [styles.folding, { maxHeight: heightScale(height) }]}
      contentContainerStyle={fold ? undefined : aboveSystemBar}
    />
  );
  if (!fold)
    return (
      <View style={[searchColumn, styles.whole]}>
        <View style={styles.head}>
          <Text role="heading" style={styles.heading}>
            {translate(heading)}
          </Text>
        </View>
        {list}
      </View>
    );
  return (
    <View style={[searchColumn, styles.panel, { paddingBottom: bottom }]}>
      <Pressable
        role="button"
        aria-expanded={fold.isExpanded}
        onPress={() => {
          Keyboard.dismiss();
          fold.onChange(!fold.isExpanded);
        }}
        style={styles.head}
      >
        <Text style={styles.heading}>{translate(heading)}</Text>
        <DecorativeImage source={fold.isExpanded ? images.UpArrow : images.DownArrow} style={styles.arrow} />
      </Pressable>
      {fold.isExpanded && list}
    </View>
  );
}

/**
 * The panel, closed at first, for a parent that need not know whether it is open. Without `folds` it is a plain list.
 */
export function RecentPanel({ folds = true, ...props }: Omit<RecentListProps, 'fold'> & { folds?: boolean }) {
  const [isExpanded, setExpanded] = useState(false);
  if (isExpanded && !folds) setExpanded(false);
  return <RecentList {...props} fold={folds ? { isExpanded, onChange: setExpanded } : undefined} />;
}

function Entry({ kind, row, onPick }: Omit<RecentListProps, 'fold'> & { row: SearchRow }) {
  const { searchedText, sku, url, numberOfItems } = row;
  const [isPictureMissing, setPictureMissing] = useState(false);
  const text = searchedText || sku || '';
  const detail = sku ? `${translate('DistNumber')}: ${sku}` : `${numberOfItems ?? 0} ${translate('items')}`;
  return (
    <View style={styles.row}>
      <Pressable
        role="button"
        aria-label={`${text}, ${detail}`}
        onPress={() => onPick(text)}
        style={({ pressed }) => [styles.entry, pressed && styles.pressed]}
      >
        <DecorativeImage
          source={url && !isPictureMissing ? { uri: url } : images[looks[kind].icon]}
          onError={() => setPictureMissing(true)}
          style={styles.picture}
        />
        <View style={styles.whole}>
          <Text numberOfLines={2} style={styles.text}>
            {searchedText}
          </Text>
          <Text style={styles.detail}>{detail}</Text>
        </View>
      </Pressable>
      <IconButton
        picture="Cross"
        name={`${text}, ${a11yLabel('delete')}`}
        size={12}
        color={colors.grayScale3}
        onPress={() => void removeRecent(kind, row)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  whole: { flex: 1 },
  panel: {
    flexShrink: 1,
    borderTopWidth: 1,
    borderTopColor: colors.borderGray,
    backgroundColor: colors.white,
  },
  folding: { flexGrow: 0, flexShrink: 1 },
  head: {
    minHeight: TOUCH_TARGET + 8,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
  },
  heading: { flex: 1, ...textBold(isTablet ? 18 : 14) },
  arrow: { width: normalize(16), height: normalize(16), resizeMode: 'contain', tintColor: colors.grayScale3 },
  row: { flexDirection: 'row', alignItems: 'center', borderTopWidth: 1, borderTopColor: colors.grayScale1 },
  entry: {
    flex: 1,
    minHeight: TOUCH_TARGET + 8,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingLeft: 16,
    paddingVertical: 8,
  },
  pressed: { opacity: 0.5 },
  picture: { width: normalize(32), height: normalize(32), borderRadius: normalize(16) },
  text: textRegular(isTablet ? 16 : 14),
  detail: textRegular(isTablet ? 14 : 12, colors.grayScale3),
});
