/*
 * Shows a pending order in the tablet frame, with search, product filter and decision bar.
 * useApproval supplies the lines, the draft and the actions, while useLineFilter asks the service
 * which products match and turns the answer into a test per line. Lines that pass are drawn with
 * their counters, note and action links. Quantities and note state are read live from the draft,
 * and changes return to it by line.index, so filtering does not disturb them.
 */
import { RouteProp, useRoute } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import type { PendingOrder } from '#/api/approvals';
import type { ProductFilter } from '#/api/products';
import { toastFailure } from '#/api/toastFailure';
import { LoadFailed } from '#/components/controls/EmptyView';
import { TextLink } from '#/components/controls/TextLink';
import { useProductFilter } from '#/components/filters/useProductFilter';
import type { OrderApprovalParams } from '#/components/navigation';
import { DecisionBar } from '#/components/orders/DecisionButtons';
import { quantitiesText } from '#/components/orders/quantitiesText';
import { TabOrderFrame } from '#/components/orders/TabOrderFrame';
import { TabOrderLine, TabOrderUnit } from '#/components/orders/TabOrderLine';
import { useSearchText } from '#/components/search/useSearchText';
import { DraftLine, orderedOf, productIdsOf, setQuantity } from '#/ordering/draft';
import { nameFor, UnitKind } from '#/ordering/productRow';
import { useRequest } from '#/store/useRequest';
import { TextKey, titled, translate } from '#/texts';

import { shownUnits } from '../ProductPieces';
import { keyOfLine, LineNote, LineProps, PreviousItem, useDraftLine, useIsLocked } from './linePieces';
import type { Notes } from './notes';
import { fetchLines, LineAction, useApproval } from './useApproval';

/** A pending order on tablets. */
export function TabOrderApproval() {
  const order = useRoute<RouteProp<{ TabOrderDetails: OrderApprovalParams }>>().params.data;
  const approval = useApproval(order);
  const { draft, notes, mayRemove, act } = approval;
  const search = useSearchText();
  // The filter works with approval.listed, while the rows below come from approval.lines;
  // filter.passes connects the two by product id.
  const filter = useLineFilter(order, approval.listed, search.text);
  return (
    <TabOrderFrame
      poNumber={order.poNumber}
      lines={approval.lines.filter(filter.passes)}
      keyOf={keyOfLine}
      renderLine={(line, row) => <Line {...{ draft, notes, line, row, mayRemove }} onAction={act} />}
      busy={approval.busy || filter.busy}
      search={search}
      filter={filter}
      onBack={approval.leave}
      empty={approval.failed ? <LoadFailed onRetry={approval.retry} /> : undefined}
      footer={<DecisionBar order={order} onDecide={approval.decide} />}
    />
  );
}

/** The service's filtered answer only tells which lines are shown; a replaced one goes by the product it replaced. */
function useLineFilter(order: PendingOrder, lines: readonly DraftLine[], searchText: string) {
  const run = useRequest();
  // The ids are those of the products as ordered, matching the lookup in passes. With a
  // replacement's own id, a replaced line could not be found in the answer.
  const filter = useProductFilter({
    kind: 'order',
    searchText,
    productIds: productIdsOf(lines.map(orderedOf)),
    accountId: order.orderDetails?.accountId ?? 0,
    unitId: order.organizationId,
    hidden: ['inventory'],
  });
  const { filterData } = filter;
  // An answer is kept together with the filter that asked for it, so that it can be recognized as
  // outdated once the filter changes.
  const [found, setFound] = useState<{ by: ProductFilter; productIds: ReadonlySet<number> } | null>(null);

  // As an effect event this sees the current order and filter without being a dependency, so a new
  // render alone does not send the request again.
  const find = useEffectEvent((by: ProductFilter) =>
    run('filter', fetchLines(order, by)).then((answer) => {
      if (answer === null) return;
      // The filter is reset on failure because busy lasts as long as a filter is set without a
      // matching answer; otherwise the frame would stay busy after the toast.
      if (!answer.ok) {
        filter.reset();
        return toastFailure();
      }
      // An answer without a product list gives an empty set, which hides all lines; that differs
      // from null, which hides none.
      setFound({
        by,
        productIds: new Set(answer.data.productInfoBaseList?.map(({ productId }) => productId)),
      });
    }),
  );
  useEffect(() => {
    if (filterData) void find(filterData);
  }, [filterData]);

  // Compared by identity. Suppose filter A was answered and B is then chosen: found.by is still A,
  // so shownIds is null, all lines show and busy is true until B's answer arrives. With no filter,
  // filterData is null and shownIds is null too, but busy is false.
  const shownIds = found?.by === filterData ? found.productIds : null;
  return {
    ...filter,
    busy: filterData !== null && shownIds === null,
    // A line missing from the set gives false, which ?? keeps; just the undefined of a null set
    // becomes true.
    passes: (line: DraftLine) => shownIds?.has(orderedOf(line).productId) ?? true,
  };
}

type LinksProps = LineProps & { mayRemove: boolean; onAction: (action: LineAction, index: number) => void };

/**
 * Above the note and links stands what was ordered, which later edits of the cart quantities do
 * not touch. A quantity of 0 is passed on as null: 0 cases and 3 eaches become null and 3. Without
 * a quantities text the whole line is left out. The unit keys contain the product id, so a
 * replacement in the same row gets new counters.
 */
function Line({ draft, line, notes, row, mayRemove, onAction }: LinksProps & { notes: Notes; row: number }) {
  const { previousOrderedCaseQuantity: cases, previousOrderedEachQuantity: eaches } = line;
  const quantities = quantitiesText(line, cases || null, eaches || null);
  return (
    <TabOrderLine
      line={line}
      quantityLine={quantities && `${translate('Ordered')} ${translate('QTYCAPS')}: ${quantities}`}
      underFacts={
        <>
          <LineNote draft={draft} line={line} notes={notes} />
          <Links draft={draft} line={line} mayRemove={mayRemove} onAction={onAction} />
        </>
      }
      underRow={line.originalProductData && <PreviousItem original={line.originalProductData} />}
    >
      {shownUnits(line).map((unit) => (
        <Unit key={`${line.productId} ${unit}`} {...{ draft, line, unit, row }} />
      ))}
    </TabOrderLine>
  );
}

/**
 * A component per unit, so a digit typed for cases does not re-render the eaches. The unit is part
 * of the key, hence a mounted counter keeps reading the same field.
 */
function Unit({ draft, line, unit, row }: LineProps & { unit: UnitKind; row: number }) {
  const value = useDraftLine({ draft, line }, unit === 'cs' ? 'cartCaseQuantity' : 'cartEachQuantity');
  const locked = useIsLocked(line);
  return (
    <TabOrderUnit
      {...{ line, unit, row, locked, value }}
      onChange={(quantity) => draft.edit((lines) => setQuantity(lines, line.index, unit, quantity))}
    />
  );
}

/**
 * Offers the actions of a line as links, with the note last. Switching back excludes removing and
 * replacing: a replaced line must return to its original product before either is offered again.
 */
function Links({ draft, line, mayRemove, onAction }: LinksProps) {
  const isReplaced = line.originalProductData !== null;
  // The hook sits inside the table so that it runs on each render; moved behind isOffered or into
  // the map callback, it would break the rules of hooks.
  const links: readonly [LineAction, TextKey, isOffered: boolean][] = [
    ['switchBack', 'CancelReplacement', isReplaced],
    ['remove', 'Remove', !isReplaced && mayRemove],
    ['replace', 'REPLACE', !isReplaced],
    ['addNote', 'AddItemNotes', useDraftLine({ draft, line }, 'showAddOrderNotes')],
  ];
  return (
    <View style={styles.links}>
      {links.map(([action, key, isOffered]) => {
        // The same wording recurs in line after line, so nameFor also takes the line to build the
        // link's name.
        const text = titled(key);
        return (
          isOffered && (
            <TextLink
              key={action}
              isInline
              text={text}
              name={nameFor(line, text)}
              onPress={() => onAction(action, line.index)}
            />
          )
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  links: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 28 },
});
