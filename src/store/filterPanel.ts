import type { Id } from '#/api/endpoint';

import { plainAction, request, RequestState } from './slice';

// The state of a filter panel: the categories and options that the service offered, and what the user has ticked. One
// table a panel makes its request record and its four creators:
//
//   export const orderFilter = filterPanel<OrderFacets, 'dcNames' | 'orderedBy'>({ stem, edits, categories });
//   sliceReducer({ requests: { orderFilters: orderFilter.record, ... } })                          in the slice
//   export const { expandFilterCatagory, selectFilter, ... } = orderFilter.actions;                in its creators

export type FilterOption = {
  isSelected: boolean;
  /** Known to the service, or a number counted from 1 that means something within one reply only. */
  id: Id;
  name: string;
  imageName?: string;
  accountId?: Id;
};

type PriceRange = { minPrice: number; maxPrice: number };
export const anyPrice: PriceRange = { minPrice: 0, maxPrice: 1000 };

/** A price category has a range in place of options. */
export type FilterCategory<Key extends string = string> = Partial<PriceRange> & {
  id: number;
  key: Key;
  subList?: FilterOption[];
  isExpanded: boolean;
  isShowMore: boolean;
};

/** A category that the service did not offer is null or missing. */
export type FilterCategorySet<Key extends string = string> = Partial<Record<Key, FilterCategory<Key> | null>>;

type OptionChoice<Key> = { mainId: number; key: Key; id: Id; name: string };
type PriceChoice<Key> = PriceRange & { mainId: number; key: Key };
/** Everything, the categories included, so that the panel asks the service again; every choice; or one category's. */
type Clearing<Key> = { collapseAndClear?: boolean; isClearAll?: boolean; id?: number; key?: Key };

type CategoryRow<Facets> = {
  id: number;
  /** null leaves the category out. Without this function no reply ever fills it. */
  offer?: (facets: Facets) => { subList: FilterOption[] } | PriceRange | null;
  /** Options of the same name are ticked together. */
  tickByName?: true;
};

type Panel<Facets, Key extends string> = {
  /** Of the request that fetches what the panel offers. */
  stem: string;
  edits: Record<'expand' | 'select' | 'clear' | 'showMore', string>;
  categories: Record<Key, CategoryRow<Facets>>;
};

export function filterPanel<Facets, Key extends string>({ stem, edits, categories }: Panel<Facets, Key>) {
  type Category = FilterCategory<Key>;
  type Categories = FilterCategorySet<Key>;
  /** After a failed fetch this is the error body, in which every category reads as missing. */
  type Held = Categories | null;

  const rows = Object.entries(categories) as [Key, CategoryRow<Facets>][];
  const setOf = (entries: [Key, Category | null][]) => Object.fromEntries(entries) as Categories;
  const empty = setOf(rows.map(([key]) => [key, null]));

  const createFilterData = (facets: Facets): Categories =>
    setOf(
      rows.flatMap(([key, { id, offer }]) => {
        const offered = offer?.(facets);
        return offered ? [[key, { id, key, isExpanded: false, isShowMore: false, ...offered }]] : [];
      }),
    );

  const edit = (held: Held, key: Key, change: (category: Category) => Category): Held => {
    const category = held?.[key];
    return category ? { ...held, [key]: change(category) } : held;
  };

  const expandList = (held: Held, shown: Category) =>
    edit(held, shown.key, ({ isExpanded, isShowMore }) => {
      return { ...shown, isExpanded: !isExpanded, isShowMore: !isExpanded && isShowMore };
    });

  const selectItem = (held: Held, choice: OptionChoice<Key> | PriceChoice<Key>) =>
    edit(held, choice.key, (category) => {
      if ('minPrice' in choice) return { ...category, minPrice: choice.minPrice, maxPrice: choice.maxPrice };
      const { tickByName } = categories[choice.key];
      const isMeant = ({ id, name }: FilterOption) =>
        id === choice.id || (tickByName && name === choice.name);
      return {
        ...category,
        subList: category.subList?.map((option) =>
          isMeant(option) ? { ...option, isSelected: !option.isSelected } : option,
        ),
      };
    });

  const clearFilter = (held: Held, { collapseAndClear, isClearAll, key }: Clearing<Key>): Held => {
    if (collapseAndClear) return empty;
    if (!isClearAll) return key === undefined ? held : edit(held, key, clearDataObject);
    const offered = rows.filter(([, { offer }]) => offer);
    return setOf(
      offered.map(([name]) => {
        const category = held?.[name];
        return [name, category ? clearDataObject(category) : null];
      }),
    );
  };

  const showMore = (held: Held, { key }: { id: number; key: Key }) =>
    edit(held, key, (category) => ({ ...category, isShowMore: !category.isShowMore }));

  return {
    record: {
      ...request<Categories>(stem, empty, (facets) => createFilterData(facets as Facets)),
      edits: {
        [edits.expand]: expandList,
        [edits.select]: selectItem,
        [edits.clear]: clearFilter,
        [edits.showMore]: showMore,
      },
    },
    actions: {
      expandFilterCatagory: plainAction<Category>(edits.expand),
      selectFilter: plainAction<OptionChoice<Key> | PriceChoice<Key>>(edits.select),
      clearFilters: plainAction<Clearing<Key>>(edits.clear),
      showMoreOrLess: plainAction<{ id: number; key: Key }>(edits.showMore),
    },
  };
}

/** What the record of a panel holds; nothing after a failed fetch. */
export const categoriesOf = <Key extends string>({
  response,
}: RequestState<FilterCategorySet<Key>>): FilterCategorySet<Key> =>
  typeof response === 'object' && response !== null && !(response instanceof Error)
    ? (response as FilterCategorySet<Key>)
    : {};

/** The ticked options, in the service's order. */
export const chosenOf = (category: FilterCategory | null | undefined): FilterOption[] =>
  category?.subList?.filter(({ isSelected }) => isSelected) ?? [];

/** Whether anything in the category is chosen. */
export const isNarrowed = (category: FilterCategory): boolean =>
  category.subList
    ? chosenOf(category).length > 0
    : category.minPrice !== anyPrice.minPrice || category.maxPrice !== anyPrice.maxPrice;

const clearDataObject = <Key extends string>(category: FilterCategory<Key>): FilterCategory<Key> =>
  category.subList
    ? { ...category, subList: category.subList.map((option) => ({ ...option, isSelected: false })) }
    : { ...category, ...anyPrice };

/** One option a row. Without rows the category is left out; a row that gives null only lacks its option. */
export const optionsOf = <Row>(
  rows: readonly Row[] | null | undefined,
  toOption: (row: Row, number: number) => Omit<FilterOption, 'isSelected'> | null,
) =>
  rows?.length
    ? {
        subList: rows.flatMap((row, index): FilterOption[] => {
          const option = toOption(row, index + 1);
          return option ? [{ isSelected: false, ...option }] : [];
        }),
      }
    : null;

export const namesOf = (names: readonly string[] | null | undefined) =>
  optionsOf(names, (name, number) => ({ id: number, name }));
