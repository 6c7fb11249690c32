import { Pressable, StyleProp, StyleSheet, Text, View, ViewStyle } from 'react-native';

import { IconButton, TOUCH_TARGET } from '#/components/controls/IconButton';
import { ProgressBar } from '#/components/controls/ProgressBar';
import { colors, FONT_FAMILY, normalize, textBold, textRegular, textSize } from '#/foundation/theme';
import { currencyFormat } from '#/session/prices';
import type { LocationRow } from '#/store/inventory';
import { titled, translate } from '#/texts';
import { itemsInsideLine } from '#/texts/countText';
import { a11yLabel } from '#/texts/labels';

import { nameOf } from './useLevelPath';

type ClassificationCardProps = {
  item: LocationRow;
  isCompleted: boolean;
  /** The word for its children, in the right number: "areas". */
  classification: string;
  /** A location shows what its stock is worth. */
  isMain?: boolean;
  /** A place tells nothing of what is inside it. */
  isPlaceCard?: boolean;
  isTakingInventory?: boolean;
  /** Whether the user may change levels; Unassigned has no menu for anybody. */
  showHorizontalDots?: boolean;
  onPressDots?: () => void;
  onCardPress: (item: LocationRow) => void;

  // The app does not use this.
  mainViewStyle?: StyleProp<ViewStyle>;
};

/** A location, area or place, and how far its count has come. */
export function ClassificationCard({ item, isTakingInventory = false, ...props }: ClassificationCardProps) {
  const name = nameOf(item);
  const done = item.productProgressCurrent ?? 0;
  const all = item.productProgressTarget ?? 0;
  const counted = `${done}/${all} ${titled('ItemsCounted')}`;
  return (
    <View style={props.mainViewStyle}>
      <Pressable
        role="button"
        aria-label={[name, isTakingInventory && counted].filter(Boolean).join(', ')}
        onPress={() => props.onCardPress(item)}
        style={({ pressed }) => [styles.card, pressed && styles.pressed]}
      >
        <View style={styles.top}>{isTakingInventory && <Status isCompleted={props.isCompleted} />}</View>
        <Text style={styles.name}>{name}</Text>
        <Text style={styles.summary}>{summaryOf(item, props)}</Text>
        {isTakingInventory && (
          <View style={styles.progress}>
            <ProgressBar
              hideProgressText
              progress={done}
              total={all}
              filledStyle={styles.filled}
              unfilledStyle={styles.unfilled}
            />
            <Text style={styles.counted}>{counted}</Text>
          </View>
        )}
      </Pressable>
      {props.showHorizontalDots && Boolean(item.classificationId) && (
        <IconButton
          picture="VerticalDots"
          name={`${name}, ${a11yLabel('more')}`}
          onPress={props.onPressDots}
          style={styles.dots}
        />
      )}
    </View>
  );
}

function Status({ isCompleted }: { isCompleted: boolean }) {
  const { text, dot, ground } = isCompleted ? statuses.completed : statuses.inProgress;
  return (
    <View style={[styles.status, { backgroundColor: ground }]}>
      <View style={[styles.statusDot, { backgroundColor: dot }]} />
      <Text style={[styles.statusText, { color: text }]}>
        {translate(isCompleted ? 'COMPLETED' : 'INPROGRESS').toUpperCase()}
      </Text>
    </View>
  );
}

const statuses = {
  completed: { text: '#187B4A', dot: '#187B4A', ground: '#E9F7F0' },
  inProgress: { text: '#846548', dot: '#F1AA48', ground: '#FFF4D9' },
} as const;

type Shown = Pick<ClassificationCardProps, 'classification' | 'isMain' | 'isPlaceCard'>;

function summaryOf(item: LocationRow, { classification, isMain, isPlaceCard }: Shown): string {
  const { childClassificationCount: children, productProgressTarget: products, itemsCost } = item;
  const segments = [
    !isPlaceCard && children ? `${children} ${classification}` : null,
    itemsInsideLine(products ?? 0),
    isMain ? currencyFormat(itemsCost ?? 0, true) : null,
  ];
  return segments.filter((segment) => segment !== null).join('   |   ');
}

const styles = StyleSheet.create({
  card: {
    padding: 16,
    paddingBottom: 8,
    borderWidth: 1,
    borderColor: '#DFE2E2',
    borderRadius: 8,
    backgroundColor: colors.white,
  },
  pressed: { opacity: 0.7 },
  top: { minHeight: 16, flexDirection: 'row', marginRight: TOUCH_TARGET - 8, marginBottom: 8 },
  dots: { position: 'absolute', top: 1, right: 1 },
  status: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 8,
    paddingVertical: 4,
    borderRadius: 4,
  },
  statusDot: { width: normalize(6), height: normalize(6), borderRadius: normalize(3) },
  statusText: { fontFamily: FONT_FAMILY.LatoBold, fontSize: textSize(10) },
  name: textBold(16, '#092425'),
  summary: { marginTop: 8, ...textRegular(14, '#445354') },
  progress: { marginTop: 20, gap: 8 },
  filled: { backgroundColor: '#22B069' },
  unfilled: { backgroundColor: '#ECECEC' },
  counted: textRegular(12, '#2C3A3A'),
});
