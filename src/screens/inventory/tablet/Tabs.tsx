import { Pressable, StyleProp, StyleSheet, Text, TextStyle, View, ViewStyle } from 'react-native';

import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { colors, FONT_FAMILY, textSize } from '#/foundation/theme';
import { isCounted } from '#/offline/counts';
import type { ProductRow } from '#/offline/schema';
import { TextKey, translate } from '#/texts';

import { TabStrip } from '#/components/controls/TabStrip';

type Row = Pick<ProductRow, 'caseInventoryCount' | 'eachInventoryCount'> & { isSelected?: boolean };
type TabNumber = 1 | 2 | 3;

type TabsProps = {
  /** What is being counted or chosen. */
  data: readonly Row[];
  selectedTab: TabNumber;
  changeTab: (tab: TabNumber) => void;
  firstLabel?: TextKey;
  secondLabel?: TextKey;
  thirdLabel?: TextKey;
  /** In place of what the rows tell, unless they are 0. */
  firstLabelCount?: number;
  secondLabelCount?: number;
  hideUncounted?: boolean;
  hideThirdLabel?: boolean;
  /** The third tab holds the chosen rows, not the counted ones. */
  countSelected?: boolean;
  showSort?: boolean;
  showSortModel?: (open: true) => void;
  selectedSortId?: number;
  headerContainer?: StyleProp<ViewStyle>;
  tabOptionText?: StyleProp<TextStyle>;
  bar?: StyleProp<ViewStyle>;
};

/** The tabs of a tablet's product list, with the order that it is in. */
export function Tabs({
  firstLabel = 'ALL',
  secondLabel = 'UNCOUNTED',
  thirdLabel = 'COUNTED',
  ...props
}: TabsProps) {
  const counts = countsOf(props);
  const tabs = [
    { id: 1 as const, label: firstLabel },
    { id: 2 as const, label: secondLabel, isHidden: props.hideUncounted },
    { id: 3 as const, label: thirdLabel, isHidden: props.hideThirdLabel },
  ].filter(({ isHidden }) => !isHidden);
  const order = orders[props.selectedSortId ?? 0];
  return (
    <View style={[styles.row, props.headerContainer]}>
      <TabStrip
        tabs={tabs.map(({ id, label }) => ({
          id,
          text: `${translate(label).toUpperCase()} ( ${counts[id]} )`,
        }))}
        selected={props.selectedTab}
        onSelect={props.changeTab}
        isCompact
        style={styles.tabs}
        textStyle={props.tabOptionText}
        barStyle={props.bar}
      />
      {props.showSort && (
        <Pressable role="button" onPress={() => props.showSortModel?.(true)} style={styles.sort}>
          <Text style={styles.sortText}>{`${translate('sortBy')} ${order ? translate(order) : ''}`}</Text>
        </Pressable>
      )}
    </View>
  );
}

const orders: readonly (TextKey | undefined)[] = [undefined, 'Sequence', 'sortBrand', 'sortDescription'];

function countsOf({ data, countSelected, ...given }: TabsProps): Record<TabNumber, number> {
  const chosen = data.filter((row) => (countSelected ? row.isSelected : isCounted(row))).length;
  return {
    1: given.firstLabelCount || data.length,
    2: given.secondLabelCount || (countSelected ? 0 : data.length - chosen),
    3: chosen,
  };
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between' },
  tabs: { flexShrink: 1 },
  sort: { minHeight: TOUCH_TARGET, justifyContent: 'center', paddingHorizontal: 8 },
  sortText: { color: colors.blueShade, fontFamily: FONT_FAMILY.LatoBold, fontSize: textSize(13) },
});
