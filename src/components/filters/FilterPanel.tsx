import type { UnknownAction } from '@reduxjs/toolkit';
import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { isTablet } from '#/foundation/device';
import { toast } from '#/foundation/messages';
import { colors } from '#/foundation/theme';
import { categoriesOf, FilterCategorySet, isNarrowed } from '#/store/filterPanel';
import { useIsOnline } from '#/store/online';
import type { RequestState } from '#/store/slice';
import { Thunk, useAppDispatch } from '#/store/store';
import { useRequest } from '#/store/useRequest';
import { translate } from '#/texts';

import { Button } from '../controls/Button';
import { LoadFailed } from '../controls/EmptyView';
import { FieldScrollView } from '../fields/FieldScrollView';
import { FilterActions, FilterBlock, FilterRow } from './FilterBlock';
import { FormFrame } from '../fields/FormFrame';
import { Loader } from '../layers/Loader';

type AppliedFilter<Data> = { data: Data; isFilter: boolean };

type FilterPanelProps<Key extends string, Data> = {
  /** The panel's state, and the creators of the actions that change it. */
  record: RequestState<FilterCategorySet<Key>>;
  actions: FilterActions<Key>;
  /** Takes the actions, where that is not the store alone. */
  dispatch?: (action: UnknownAction) => unknown;
  /** Fetches the options when the record holds none. */
  load: Thunk<Promise<{ ok: boolean }>>;
  /** The categories from top to bottom. */
  order: readonly FilterRow<Key>[];
  /** Whether FILTER needs a connection. */
  needsNet?: boolean;
  /** What the screen sends to the service for the choices. */
  toData: (categories: FilterCategorySet<Key>) => Data;
  appyFilter: (filter: AppliedFilter<Data>) => void;
  onPressCross: () => void;
};

/** Filters a list. Selections stay in the record, applied or not; only the FILTER button applies them. */
export function FilterPanel<Key extends string, Data>(props: FilterPanelProps<Key, Data>) {
  const { record, actions, load, order, needsNet = false, toData, appyFilter, onPressCross } = props;
  const toStore = useAppDispatch();
  const { dispatch = toStore } = props;
  const run = useRequest();
  const isConnected = useIsOnline();
  const { bottom } = useSafeAreaInsets();
  const categories = categoriesOf(record);
  const [status, setStatus] = useState<'loading' | 'loaded' | 'failed'>(() =>
    order.some(({ key, aside }) => categories[key] && !aside) ? 'loaded' : 'loading',
  );
  const [fullView, setFullView] = useState<Key | null>(null);
  const [searchedText, setSearchedText] = useState('');

  const fetchOptions = () =>
    run('options', load).then((answer) => answer && setStatus(answer.ok ? 'loaded' : 'failed'));
  const start = useEffectEvent(() => void (status === 'loading' && fetchOptions()));
  useEffect(() => start(), []);

  function retry() {
    setStatus('loading');
    void fetchOptions();
  }

  // By their keys: after a failure the record holds the error body, whose other fields are no categories.
  const isFilter = order.some(({ key }) => {
    const category = categories[key];
    return category && isNarrowed(category);
  });

  function filter() {
    if (needsNet && !isConnected) {
      if (isTablet) onPressCross();
      toast.error(translate('offlineMessage'));
      return;
    }
    appyFilter({ data: toData(categories), isFilter });
    onPressCross();
  }

  const clearAll = {
    text: translate('ClearAll').toUpperCase(),
    press: () => void dispatch(actions.clearFilters({ isClearAll: true })),
  };
  const header = isTablet
    ? { showBack: fullView !== null, goBack: () => setFullView(null) }
    : {
        rightText: clearAll.text,
        onPressRightText: clearAll.press,
        rightTextDisabled: !isFilter,
      };
  const title = translate(isTablet ? (fullView === null ? 'filterMenu' : 'backToFilterMenu') : 'Filter');
  return (
    <FormFrame leftCross title={title} onClose={onPressCross} place="left" width={350} header={header}>
      <FieldScrollView
        key={fullView} // each view starts at its top
        style={styles.list}
        insetBottom={false}
        alwaysBounceVertical={false}
      >
        {status === 'failed' && <LoadFailed onRetry={retry} />}
        {order.map((row) => {
          const category = categories[row.key];
          if (!category || row.hidden || (fullView !== null && fullView !== row.key)) return null;
          return (
            <FilterBlock
              key={row.key}
              {...{ row, category, actions, dispatch, searchedText, setSearchedText }}
              isFullView={fullView === row.key}
              openFullView={() => setFullView(row.key)}
            />
          );
        })}
      </FieldScrollView>
      {status === 'loading' ? (
        <Loader />
      ) : (
        <View style={[styles.buttons, { paddingBottom: bottom + 12 }]}>
          {isTablet && (
            <Button
              isEmptyButton
              buttonText={clearAll.text}
              disabled={!isFilter}
              disabledColor={colors.white}
              disabledEmptyButtonStyle={styles.paleBorder}
              disabledEmptybuttonText={styles.paleText}
              filledButtonStyle={styles.button}
              onButtonPress={clearAll.press}
            />
          )}
          <Button
            buttonText={translate('Filter').toUpperCase()}
            filledButtonStyle={styles.button}
            onButtonPress={filter}
          />
        </View>
      )}
    </FormFrame>
  );
}

type Forget = (clearing: { collapseAndClear: true }) => UnknownAction;

/**
 * The filter that a screen has applied; null lets everything through. When the screen unmounts, the panel's categories
 * are cleared: the next screen fetches its own.
 */
export function useFilterPanel<Data>(clearFilters: Forget) {
  const dispatch = useAppDispatch();
  const [filterData, setFilterData] = useState<Data | null>();
  useEffect(() => () => void dispatch(clearFilters({ collapseAndClear: true })), [dispatch, clearFilters]);
  return {
    filterData: filterData ?? null,
    /** FILTER has been pressed, with a choice or without. */
    wasApplied: filterData !== undefined,
    appyFilter: ({ data, isFilter }: AppliedFilter<Data>) => setFilterData(isFilter ? data : null),
    /** Drops the applied filter, and the options with their ticks. */
    forget() {
      setFilterData(undefined);
      dispatch(clearFilters({ collapseAndClear: true }));
    },
  };
}

const styles = StyleSheet.create({
  list: { flex: 1 },
  buttons: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: 12,
    padding: 12,
    borderTopWidth: 1,
    borderTopColor: colors.grayScale1,
    backgroundColor: colors.white,
  },
  button: { flexGrow: 1, flexBasis: '40%' },
  paleBorder: { borderColor: colors.disbaledButton },
  paleText: { color: colors.disbaledButton },
});
