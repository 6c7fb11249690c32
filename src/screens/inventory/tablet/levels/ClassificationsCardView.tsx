import { Pressable, StyleSheet, Text, View } from 'react-native';

import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { PlainPicture } from '#/components/controls/PlainPicture';
import { ProgressBar } from '#/components/controls/ProgressBar';
import { images } from '#/foundation/images';
import { colors, normalize, textBold, widthScale } from '#/foundation/theme';
import { isComplete } from '#/offline/progress';
import { useRights } from '#/session/rights';
import type { LocationRow } from '#/store/inventory';
import { translate } from '#/texts';
import { countText, itemsInsideLine } from '#/texts/countText';

import { LevelKind, nameOf } from '../../levels/useLevelPath';
import { MoreButton } from '../MoreButton';
import { completeColor, shared } from '../styles';

export type SubLevelsProps = {
  data: readonly LocationRow[];
  /** What the rows are. Locations are rendered as areas. */
  kind: LevelKind;
  onCardPress: (level: LocationRow) => void;
  onMorePress: (level: LocationRow) => void;
};

/** What is inside the open level, as cards. It stands at the head of the grid's list. */
export function ClassificationsCardView({ data, ...props }: SubLevelsProps) {
  const title = translate(props.kind === 'place' ? 'Places' : 'Areas').toLocaleUpperCase();
  return (
    <View>
      <Text role="heading" style={[shared.heading, styles.heading]}>{`${title} (${data.length})`}</Text>
      {data.length === 0 && <Text style={shared.empty}>{translate('noClassificationToDisplay')}</Text>}
      <View style={[shared.cardLine, styles.cards]}>
        {data.map((level) => (
          <LevelCard key={level.classificationId} level={level} {...props} />
        ))}
      </View>
    </View>
  );
}

function LevelCard({
  level,
  kind,
  onCardPress,
  onMorePress,
}: Omit<SubLevelsProps, 'data'> & { level: LocationRow }) {
  const may = useRights();
  const name = nameOf(level);
  const [done, all] = [level.productProgressCurrent ?? 0, level.productProgressTarget ?? 0];
  const isDone = isComplete(level);
  const look = level.classificationId === 0 ? null : looks[kind === 'place' ? 'place' : 'area'];
  const places = kind === 'place' ? 0 : level.childClassificationCount;
  const inside = places ? `${countText(places, 'place', 'Places').toLowerCase()} | ` : '';
  return (
    <View style={shared.cardPlace}>
      <Pressable
        role="button"
        aria-label={name}
        onPress={() => onCardPress(level)}
        style={({ pressed }) => [shared.card, styles.card, look?.ground, pressed && styles.pressed]}
      >
        {look?.shapes.map(({ picture, style }) => (
          <DecorativeImage key={picture} source={images[picture]} style={[styles.shape, style]} />
        ))}
        <View style={styles.top}>
          <PlainPicture picture="DraggableDots" edge={normalize(14)} />
          <View style={[styles.dot, isDone && styles.complete]} />
          <Text style={[styles.status, isDone && styles.completeText]}>
            {translate(isDone ? 'COMPLETED' : 'INPROGRESS')}
          </Text>
        </View>
        <View style={styles.body}>
          <Text numberOfLines={1} style={styles.name}>
            {name}
          </Text>
          <Text style={shared.cellText}>{inside + itemsInsideLine(all)}</Text>
          <ProgressBar
            progress={done}
            total={all}
            label={translate('ItemsCounted').toLocaleUpperCase()}
            filledStyle={isDone && styles.complete}
            unfilledStyle={styles.unfilled}
          />
        </View>
      </Pressable>
      {may('MANAGE_CLASSIFICATIONS_FOR_UNIT_LEVEL') && level.classificationId !== 0 && (
        <MoreButton of={name} onPress={() => onMorePress(level)} style={shared.cardMenu} />
      )}
    </View>
  );
}

const looks = {
  area: {
    ground: { backgroundColor: colors.areaCardBgColor },
    shapes: [
      { picture: 'SideRectangleLight', style: { width: '100%', tintColor: colors.lightPink } },
      { picture: 'SideRectangleDark', style: { width: '30%', tintColor: colors.themeSecondary } },
    ],
  },
  place: {
    ground: { backgroundColor: colors.placeCardBgColor },
    shapes: [{ picture: 'SquareCut', style: { width: '30%', tintColor: colors.shallowGreen } }],
  },
} as const;

const styles = StyleSheet.create({
  heading: { paddingTop: 16, paddingBottom: 6, paddingHorizontal: widthScale(16) },
  cards: { flexWrap: 'wrap' },
  card: { overflow: 'hidden' },
  pressed: { opacity: 0.7 },
  shape: {
    position: 'absolute',
    right: 0,
    height: '100%',
    resizeMode: 'stretch',
    opacity: 0.5,
  },
  top: {
    minHeight: TOUCH_TARGET,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingLeft: 12,
    paddingRight: TOUCH_TARGET,
    borderBottomWidth: 1,
    borderBottomColor: colors.rule,
  },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: '#eb812a' },
  // Darker than the dot, to be read on the card.
  status: { flexShrink: 1, ...textBold(11, '#9A5300') },
  complete: { backgroundColor: completeColor },
  completeText: { color: '#00796B' },
  body: { gap: 6, padding: 12 },
  name: textBold(16),
  unfilled: { backgroundColor: colors.borderGray },
});
