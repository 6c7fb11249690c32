/*
 * Shows a pending order as one searchable list of product cards, with the decision bar below it.
 * The order comes from the route, and useApproval supplies its lines, draft, notes and actions.
 * Cards read quantities and note state live from the draft and write changes back to it by the
 * line's index. A card's menu is rendered once at page level, for the line held in selectedItem,
 * and passes the chosen action to approval.act.
 */
import { RouteProp, useRoute } from '@react-navigation/native';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { EmptyView, LoadFailed } from '#/components/controls/EmptyView';
import { FieldList } from '#/components/fields/FieldList';
import { Header } from '#/components/frames/Header';
import { PopUpMenu } from '#/components/layers/BottomSheet';
import { Loader } from '#/components/layers/Loader';
import { StackParams } from '#/components/navigation';
import { DecisionBar } from '#/components/orders/DecisionButtons';
import { ProductPicture, ProductRow } from '#/components/products/ProductCells';
import { SearchBar } from '#/components/search/SearchField';
import { useSearchText } from '#/components/search/useSearchText';
import { colors, normalize, textBold } from '#/foundation/theme';
import { DraftLine, setQuantity } from '#/ordering/draft';
import { filterLines } from '#/ordering/lineList';
import { TextKey, translate } from '#/texts';
import { itemsInsideLine } from '#/texts/countText';

import { Counters, Facts, ProductCard } from '../ProductPieces';
import { keyOfLine, LineNote, LineProps, PreviousItem, useDraftLine, useIsLocked } from './linePieces';
import type { Notes } from './notes';
import { OrderInformation } from './OrderInformation';
import { LineAction, useApproval } from './useApproval';

/** A pending order on phones. Order information and search head the one list, so only lines in view are rendered. */
export function OaDetails() {
  const order = useRoute<RouteProp<StackParams, 'OaDetails'>>().params.data;
  const approval = useApproval(order);
  const { draft, notes, busy, failed } = approval;
  const search = useSearchText();
  // The line as it was when its menu was opened; null means no menu is shown.
  const [selectedItem, setSelectedItem] = useState<DraftLine | null>(null);
  // Searching narrows what is listed but not the draft, so a row's position here can differ from
  // its line.index. If a search leaves the lines with index 4 and 9, they get rows 0 and 1, and
  // edits must still go to 4 and 9.
  const shown = filterLines(approval.lines, search.text);
  // During the first load there are no lines yet, so neither a count of 0 nor the empty message
  // appears. When an action makes the page busy later, lines exist and the count stays. It looks
  // at approval.lines and not at shown, so a search without a match still gets its count of 0 and
  // the empty message.
  const isLoaded = !failed && (!busy || approval.lines.length > 0);

  // Pressing the menu does not blur a note field, so typed text is committed first, in whichever
  // line it is. That also settles showAddOrderNotes before the menu reads it: a note box left
  // empty closes, and adding a note is offered again.
  function openMenu(line: DraftLine) {
    notes.commit();
    setSelectedItem(line);
  }

  return (
    <View style={styles.page}>
      <Header
        headerText={translate('orderDetails')}
        showBack
        goBack={approval.leave}
        showCart
        showCartItems
      />
      <FieldList
        revealsRows
        insetBottom={false}
        data={shown}
        keyExtractor={keyOfLine}
        renderItem={({ item, index }) => (
          <LineCard draft={draft} notes={notes} line={item} row={index} onMenu={openMenu} />
        )}
        ListHeaderComponent={
          <View style={styles.head}>
            <OrderInformation orderId={order.orderId} info={approval.info} />
            <SearchBar
              search={search}
              onScanOpen={() => search.show('')}
              onScanClose={() => search.show('')}
              style={styles.search}
            />
            {isLoaded && <Text style={styles.count}>{itemsInsideLine(shown.length)}</Text>}
          </View>
        }
        ListEmptyComponent={
          <>
            {failed && <LoadFailed onRetry={approval.retry} />}
            {isLoaded && <EmptyView message={translate('noProductsAvailable')} />}
          </>
        }
      />
      <DecisionBar order={order} onDecide={approval.decide} />
      {selectedItem && (
        <ItemMenu
          draft={draft}
          line={selectedItem}
          mayRemove={approval.mayRemove}
          onClose={() => setSelectedItem(null)}
          onAction={approval.act}
        />
      )}
      {busy && <Loader />}
    </View>
  );
}

type LineCardProps = LineProps & { notes: Notes; row: number; onMenu: (line: DraftLine) => void };

/**
 * The list key is the line's index, so a replacement keeps this card mounted. The counters are
 * therefore keyed by product id: they mount anew for the new product and carry no state over from
 * the old one.
 */
const LineCard = ({ draft, notes, line, row, onMenu }: LineCardProps) => (
  <ProductCard>
    <ProductRow
      picture={<ProductPicture uri={line.imageName} />}
      facts={<Facts product={line} onMenu={() => onMenu(line)} />}
    >
      <LineNote draft={draft} line={line} notes={notes} />
      <LineCounters key={line.productId} draft={draft} line={line} row={row} />
      {line.originalProductData && <PreviousItem original={line.originalProductData} />}
    </ProductRow>
  </ProductCard>
);

/**
 * Subscribes to the two quantities here and not in LineCard, so a changed digit re-renders the
 * counters without the picture, facts and note. The edit finds its line by line.index, while row
 * is merely the place in the list as filtered.
 */
function LineCounters({ draft, line, row }: LineProps & { row: number }) {
  const cases = useDraftLine({ draft, line }, 'cartCaseQuantity');
  const eaches = useDraftLine({ draft, line }, 'cartEachQuantity');
  const locked = useIsLocked(line);
  return (
    <Counters
      {...{ cases, eaches, locked }}
      product={line}
      row={row}
      onChange={(unit, quantity) => draft.edit((lines) => setQuantity(lines, line.index, unit, quantity))}
    />
  );
}

type ItemMenuProps = LineProps & {
  mayRemove: boolean;
  onClose: () => void;
  onAction: (action: LineAction, index: number) => void;
};

/**
 * Builds the menu from a table of actions, dropping those not offered. A replaced line can be
 * switched back but neither removed nor replaced again; for other lines it is the reverse, and
 * removal also needs mayRemove.
 */
function ItemMenu({ draft, line, mayRemove, onClose, onAction }: ItemMenuProps) {
  const isReplaced = line.originalProductData !== null;
  // useDraftLine is a hook, so it stands in the table, where it runs on each render whatever the
  // other conditions are. It reads the current draft, whereas isReplaced comes from the line
  // captured when the menu opened.
  const options: readonly [LineAction, TextKey, isOffered: boolean][] = [
    ['addNote', 'AddItemNotes', useDraftLine({ draft, line }, 'showAddOrderNotes')],
    ['switchBack', 'SwitchToOriginalItem', isReplaced],
    ['remove', 'RemoveItem', !isReplaced && mayRemove],
    ['replace', 'ReplaceItem', !isReplaced],
  ];
  const data = options
    .filter(([, , isOffered]) => isOffered)
    .map(([action, text]) => ({
      displayName: translate(text),
      onPressAction: () => onAction(action, line.index),
    }));
  return <PopUpMenu data={data} onCancelPress={onClose} />;
}

const edge = normalize(12);

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.screenBackground },
  head: { gap: edge, padding: edge },
  search: { marginTop: 0, backgroundColor: colors.white },
  count: textBold(14),
});
