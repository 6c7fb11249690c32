import { useRef, useState } from 'react';

import type { CatalogProduct, ProductFilter } from '#/api/products';
import { succeeded } from '#/api/toastFailure';
import type { ReplacementParams } from '#/components/navigation';
import { usePagedList } from '#/components/search/usePagedList';
import { useGoBack, useWhenInFront } from '#/components/useGoBack';
import { useStableCallback } from '#/foundation/atom';
import { isTablet } from '#/foundation/device';
import { toast } from '#/foundation/messages';
import type { Quantity } from '#/foundation/quantity';
import { ChosenProduct, DraftLine, isAmong, replaceOriginal } from '#/ordering/draft';
import { isInCart, rowKey, UnitKind } from '#/ordering/productRow';
import { searchProduct } from '#/store/dashboardActions';
import { useRequest } from '#/store/useRequest';
import { translate } from '#/texts';

/** Only one row holds quantities, and it is kept across searches. Otherwise any number do, until the next search. */
const holdsOneChoice = isTablet;

export type Replacement = ReturnType<typeof useReplacement>;

export const isChosen = (product: ChosenProduct) =>
  isInCart({
    caseQuantity: product.previousOrderedCaseQuantity,
    eachQuantity: product.previousOrderedEachQuantity,
  });

const refuse = () => toast.error(translate('productAlreadyExistsInOrder'));

/** The search for what may take a line's place: in the order's unit, and among what the line's account sells. */
export function useReplacement(line: DraftLine, params: ReplacementParams) {
  const run = useRequest();
  /** What the rows were requested with. Every further page repeats it. */
  const query = useRef<{ searchText: string } & Partial<ProductFilter>>({ searchText: '' });
  const [chosen, setChosen] = useState<readonly ChosenProduct[]>([]);

  const list = usePagedList<ChosenProduct>(async (page) => {
    const body = {
      mappingType: 'FIND_PRODUCT' as const,
      selectedAccountIds: [line.accountId],
      includeCartDetails: false,
      orderableProductsOnly: true,
      leadDays: line.leadDays,
      ...query.current,
    };
    const answer = succeeded(await run('page', searchProduct(body, params.unitId, page)));
    return answer ? { ...answer.data, content: answer.data.content?.map(withoutQuantities) } : null;
  });

  function setQuantity(product: ChosenProduct, unit: UnitKind, quantity: Quantity) {
    const field = unit === 'cs' ? 'previousOrderedCaseQuantity' : 'previousOrderedEachQuantity';
    setChosen((all) => {
      const before = all.find((one) => rowKey(one) === rowKey(product));
      const next = { ...(before ?? product), [field]: quantity };
      if (!holdsOneChoice) return [...all.filter((one) => one !== before), next];
      return before || isChosen(next) ? [next] : all;
    });
  }

  return {
    list,
    /** The rows of the list, with the quantities that they have been given. */
    rows: list.rows.map((row) => chosen.find((one) => rowKey(one) === rowKey(row)) ?? row),
    /** The product whose quantity was changed last; that may have made it 0. */
    choice: chosen.at(-1) ?? null,
    setQuantity: useStableCallback(setQuantity),
    /** Tells whether the first page came; null when a newer search has taken over. */
    find(searchText: string, filterData: ProductFilter | null = null) {
      query.current = { searchText, ...filterData };
      if (!holdsOneChoice) setChosen([]);
      list.clear();
      return list.reload();
    },
    /** Refuses a product that is in the order. */
    accepts(product: ChosenProduct): boolean {
      const isInOrder = isAmong(params.productIds, product);
      if (isInOrder) refuse();
      return !isInOrder;
    },
  };
}

/** A result comes with the quantities of its last order. */
const withoutQuantities = (row: CatalogProduct): ChosenProduct => ({
  ...row,
  previousOrderedCaseQuantity: 0,
  previousOrderedEachQuantity: 0,
});

/** Returns the function that puts the product in the line's place and goes back to the order. */
export function useSaveReplacement(line: DraftLine) {
  const goBack = useGoBack();
  return useWhenInFront()((product: ChosenProduct, reason: string) => {
    if (replaceOriginal(line, product, reason)) goBack();
    else refuse();
  });
}
