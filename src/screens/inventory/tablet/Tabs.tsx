import { Pressable, StyleProp, StyleSheet, Text, TextStyle, View, ViewStyle } from 'react-native';

import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { TabStrip } from '#/components/controls/TabStrip';
import { colors, textBold } from '#/foundation/theme';
import type { ProductCounts } from '#/offline/products';
import { TextKey, translate } from '#/texts';

import { sortText } from '../products/ListHead';
import type { Order, Tab } from '../products/listRules';

type TabsProps = {
  /** Of the whole list, loaded or not; null until they are known. */
  counts: ProductCounts | null;
  selectedTab: Tab;
  changeTab: (tab: Tab) => void;
  thirdLabel?: TextKey;
  hideUncounted?: boolean;
  showSort?: boolean;
  showSortModel?: (open: true) => void;
  selectedSortId?: Order;

  // The app does not use these.
  firstLabel?: TextKey;
  secondLabel?: TextKey;
  hideThirdLabel?: boolean;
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
  const { counts } = props;
  const tabs = [
    { id: 1 as const, label: firstLabel, count: counts?.all },
    { id: 2 as const, label: secondLabel, count: counts?.uncounted, isHidden: props.hideUncounted },
    { id: 3 as const, label: thirdLabel, count: counts?.counted, isHidden: props.hideThirdLabel },
  ].filter(({ isHidden }) => !isHidden);
  return (
    <View style={[styles.row, props.headerContainer]}>
      <TabStrip
        tabs={tabs.map(({ id, label, count = 0 }) => ({
          id,
          text: `${translate(label).toUpperCase()} ( ${count} )`,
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
          <Text style={styles.sortText}>{sortText(props.selectedSortId ?? 1)}</Text>
        </Pressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between' },
  tabs: { flexShrink: 1 },
  sort: { minHeight: TOUCH_TARGET, justifyContent: 'center', paddingHorizontal: 8 },
  sortText: textBold(13, colors.blueShade),
});
