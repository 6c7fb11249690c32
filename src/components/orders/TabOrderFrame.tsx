import { ReactElement, ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import type { OrderProduct } from '#/api/orders';
import { colors, normalize, textBold, textRegular, widthScale } from '#/foundation/theme';
import { filterLines, inSortOrder } from '#/ordering/lineList';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { IconButton } from '../controls/IconButton';
import { EmptyView } from '../controls/EmptyView';
import { FieldList } from '../fields/FieldList';
import { returnDisplayNameForSort, useSortOrder } from '../pickers/SortPopUp';
import { TabletFrame } from '../frames/TabletFrame';
import { TabToolBar } from '../frames/TabToolBar';
import type { SearchText } from '../search/useSearchText';

type Sortable = Pick<OrderProduct, 'productDescription' | 'sku' | 'brand'>;

type TabOrderFrameProps<Line> = {
  poNumber: string | null | undefined;
  /** Below the title. */
  subtitle?: string;
  /** As the service sent them: the frame searches and sorts. */
  lines: readonly Line[];
  keyOf: (line: Line) => string;
  /** `row` is its place on the screen, which the keypad follows. */
  renderLine: (line: Line, row: number) => ReactElement;
  busy: boolean;
  /** The parent owns the search text, since the filter's request includes it too. */
  search: SearchText;
  filter: { filterData: unknown; open: () => void; element: ReactNode };
  /** The back arrow; also called after a change of accounts. */
  onBack: () => void;
  besideTitle?: ReactNode;
  /** At the right end of the title row. */
  action?: ReactNode;
  /** Above the toolbar. */
  tabs?: ReactNode;
  /** In place of the text that there are no products. */
  empty?: ReactNode;
  /** Beside the list, half as wide. */
  aside?: ReactNode;
  /** Below the list. */
  footer?: ReactNode;
  /** Dialogs and banners. */
  children?: ReactNode;
};

/** The tablet screen of one order: title row, toolbar and lines. It knows neither requests nor what a line does. */
export function TabOrderFrame<Line extends Sortable>(props: TabOrderFrameProps<Line>) {
  const { poNumber, subtitle, lines, keyOf, renderLine, busy, search, filter, onBack } = props;
  const sort = useSortOrder();
  const sorted = inSortOrder(lines, sort.id);
  const shown = filterLines(sorted, search.text);

  return (
    <TabletFrame keypad busy={busy} onAccountChange={onBack}>
      <View style={styles.page}>
        <View style={styles.titleRow}>
          <IconButton picture="Back" name={a11yLabel('back')} onPress={onBack} />
          <View style={styles.titles}>
            <Text role="heading" style={styles.title}>
              {poNumber ? `${translate('PO')}# ${poNumber}` : translate('orderDetails')}
            </Text>
            {Boolean(subtitle) && <Text style={styles.subtitle}>{subtitle}</Text>}
          </View>
          {props.besideTitle}
          <View style={styles.action}>{props.action}</View>
        </View>
        <View style={styles.panes}>
          <View style={styles.card}>
            {props.tabs && <View style={styles.bar}>{props.tabs}</View>}
            {/* The filter button must stay reachable when the filter matches nothing. */}
            {(lines.length > 0 || Boolean(filter.filterData)) && (
              <View style={styles.bar}>
                <TabToolBar
                  showNewView
                  showFilter
                  filterData={filter.filterData}
                  onPressFilter={filter.open}
                  showSortBy
                  sortByText={returnDisplayNameForSort(sort.id)}
                  onPressSortBy={sort.open}
                  showMic
                  showScanner
                  search={search}
                  onScanClose={() => search.show('')}
                />
              </View>
            )}
            <FieldList
              revealsRows
              insetBottom={!props.footer}
              data={shown}
              keyExtractor={keyOf}
              renderItem={({ item, index }) => renderLine(item, index)}
              initialNumToRender={4}
              ListEmptyComponent={
                busy ? null : <>{props.empty ?? <EmptyView message={translate('noProductsAvailable')} />}</>
              }
            />
          </View>
          {props.aside && <View style={styles.aside}>{props.aside}</View>}
        </View>
      </View>
      {props.footer}
      {sort.element}
      {filter.element}
      {props.children}
    </TabletFrame>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, paddingHorizontal: widthScale(16), paddingBottom: 8 },
  titleRow: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: 12,
    paddingVertical: 8,
  },
  titles: { flexShrink: 1 },
  title: textBold(22),
  subtitle: textRegular(13, colors.grayScale3),
  action: { marginLeft: 'auto' },
  panes: { flex: 1, flexDirection: 'row', gap: 12 },
  card: {
    flex: 1,
    overflow: 'hidden',
    borderWidth: 1,
    borderColor: colors.rule,
    borderRadius: normalize(8),
    backgroundColor: colors.white,
  },
  bar: { padding: 4, borderBottomWidth: 1, borderBottomColor: colors.rule },
  aside: { flex: 0.5 },
});
