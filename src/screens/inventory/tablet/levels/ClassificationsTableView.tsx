import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';

import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { PlainPicture } from '#/components/controls/PlainPicture';
import { useBottomInset } from '#/components/fields/FieldScrollView';
import { logConsolesOnCrashlytics } from '#/foundation/analytics';
import { colors, FONT_FAMILY, normalize, textSize, widthScale } from '#/foundation/theme';
import { openDb } from '#/offline/db';
import { useStored } from '#/offline/useStored';
import { fetchCounterRelatedData } from '#/offline/products';
import { sumRows } from '#/offline/totals';
import { currencyFormat } from '#/session/prices';
import { useRights } from '#/session/rights';
import { loginInfoOf } from '#/store/signedIn';
import { titled, translate } from '#/texts';

import { MoreButton } from '../MoreButton';
import { shared } from '../styles';
import { nameOf } from '../../levels/useLevelPath';
import type { SubLevelsProps } from './ClassificationsCardView';

type ClassificationsTableViewProps = SubLevelsProps & {
  /** The level whose own products get a last row. */
  levelId: number | null;
  showProducts: () => void;
};

/** What is inside the open level, as a table. */
export function ClassificationsTableView({ data, kind, levelId, ...props }: ClassificationsTableViewProps) {
  const may = useRights();
  const own = useStored(async () => (levelId === null ? null : ownItems(levelId)), [levelId]);
  const hasPlaces = kind !== 'place';
  const title = (text: string, column: keyof typeof columns) => (
    <Text style={[shared.columnTitle, columns[column]]}>{text.toLocaleUpperCase()}</Text>
  );
  return (
    <>
      <View style={[shared.tableHead, styles.head]}>
        <View style={styles.grip} />
        {title(translate('Action'), 'action')}
        {title(translate('Status'), 'status')}
        {title(translate('Name'), 'name')}
        {hasPlaces && title(translate('numberOfPlaces'), 'figure')}
        {title(translate('numberOfItems'), 'figure')}
        {title(translate('Value'), 'figure')}
      </View>
      <ScrollView
        bounces={false}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={useBottomInset()}
      >
        {data.map((level, index) => (
          <View key={level.classificationId} style={styles.line}>
            <Row
              {...{ index, hasPlaces }}
              name={nameOf(level)}
              places={level.childClassificationCount ?? 0}
              items={level.productProgressTarget ?? 0}
              cost={level.itemsCost ?? 0}
              onPress={() => {
                logConsolesOnCrashlytics('oncardPress function called - ClassificationsTableView');
                props.onCardPress(level);
              }}
            />
            {level.classificationId !== 0 && (
              <MoreButton
                of={nameOf(level)}
                disabled={!may('MANAGE_CLASSIFICATIONS_FOR_UNIT_LEVEL')}
                onPress={() => {
                  logConsolesOnCrashlytics('onMorePress function called - ClassificationsTableView');
                  props.onMorePress(level);
                }}
                style={styles.menu}
              />
            )}
          </View>
        ))}
        {own && (
          <Row
            {...{ ...own, hasPlaces }}
            index={data.length}
            name={titled('items')}
            places={translate('NA')}
            onPress={props.showProducts}
          />
        )}
      </ScrollView>
    </>
  );
}

async function ownItems(levelId: number) {
  const rows = await fetchCounterRelatedData(openDb(), levelId);
  return { items: rows.length, cost: sumRows(rows, loginInfoOf()).itemsCost ?? 0 };
}

type RowProps = {
  index: number;
  name: string;
  places: number | string;
  items: number;
  cost: number;
  hasPlaces: boolean;
  onPress: () => void;
};

function Row({ index, name, places, items, cost, hasPlaces, onPress }: RowProps) {
  const cell = (text: string | number, column: keyof typeof columns) => (
    <Text numberOfLines={1} style={[shared.cellText, columns[column]]}>
      {text}
    </Text>
  );
  return (
    <Pressable
      role="button"
      aria-label={name}
      onPress={onPress}
      style={({ pressed }) => [styles.row, index % 2 === 1 && shared.stripe, pressed && styles.pressed]}
    >
      <View style={styles.grip}>
        <PlainPicture picture="DraggableDots" edge={normalize(14)} />
      </View>
      <View style={columns.action} />
      <View style={columns.status}>
        <Text style={styles.pill}>{translate('INPROGRESS')}</Text>
      </View>
      {cell(name, 'name')}
      {hasPlaces && cell(places, 'figure')}
      {cell(items, 'figure')}
      {cell(currencyFormat(cost, true), 'figure')}
    </Pressable>
  );
}

const gripWidth = widthScale(32);
const actionWidth = widthScale(96);

const columns = StyleSheet.create({
  action: { width: actionWidth, textAlign: 'center' },
  status: { flex: 0.3 },
  name: { flex: 0.33 },
  figure: { flex: 0.2, textAlign: 'right' },
});

const styles = StyleSheet.create({
  head: { paddingRight: widthScale(16) },
  line: { justifyContent: 'center' },
  row: {
    minHeight: TOUCH_TARGET + 12,
    flexDirection: 'row',
    alignItems: 'center',
    paddingRight: widthScale(16),
  },
  pressed: { backgroundColor: colors.highlight },
  grip: { width: gripWidth, alignItems: 'flex-end' },
  // Beside the row and not in it: a screen reader can't reach a button inside another.
  menu: { position: 'absolute', left: gripWidth, width: actionWidth },
  pill: {
    alignSelf: 'flex-start',
    paddingHorizontal: 10,
    paddingVertical: 4,
    borderRadius: normalize(12),
    overflow: 'hidden',
    backgroundColor: colors.lightYellow,
    color: '#8A4300', // the palette's orange can't be read on this yellow
    fontFamily: FONT_FAMILY.LatoBold,
    fontSize: textSize(11),
  },
});
