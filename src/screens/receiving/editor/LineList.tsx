import { ReactElement, useEffect, useRef } from 'react';
import { FlatList, StyleSheet } from 'react-native';

import { EmptyView, LoadFailed } from '#/components/controls/EmptyView';
import { FieldList } from '#/components/fields/FieldList';
import { isTablet } from '#/foundation/device';
import { translate } from '#/texts';

import { LineCard } from './cards/LineCard';
import type { Receipt } from './receipt';
import type { CardActions } from './useReceiptActions';
import { useReceiptState } from './useReceiptState';

type LineListProps = {
  receipt: Receipt;
  actions: CardActions;
  /** Scrolls along, above the cards. */
  header?: ReactElement;
  /** Shown instead of the cards. */
  instead?: ReactElement;
};

const noKeys: readonly string[] = [];

export function LineList({ receipt, actions, header, instead }: LineListProps) {
  const { openMenu, onPressAction, showNotes } = actions;
  const keys = useReceiptState(receipt, (state) => state.keys);
  const list = useRef<FlatList<string>>(null);
  const showsCards = !instead;
  useEffect(() => list.current?.scrollToOffset({ offset: 0, animated: false }), [showsCards]);
  return (
    <FieldList
      ref={list}
      data={showsCards ? keys : noKeys}
      keyExtractor={(key) => key}
      renderItem={({ item }) => <LineCard id={item} {...{ receipt, openMenu, onPressAction, showNotes }} />}
      ListHeaderComponent={header}
      ListEmptyComponent={instead ?? <NoLines receipt={receipt} />}
      ListFooterComponent={showsCards && keys.length > 0 ? <FailedReload receipt={receipt} /> : null}
      insetBottom={false}
      contentContainerStyle={styles.content}
    />
  );
}

function NoLines({ receipt }: { receipt: Receipt }) {
  const status = useReceiptState(receipt, (state) => (state.loaders > 0 ? 'pending' : state.status));
  const isSearched = useReceiptState(receipt, (state) => state.query.text !== '');
  if (status === 'pending') return null;
  if (status === 'failed') return <LoadFailed onRetry={receipt.load} />;
  if (isTablet && isSearched) return <EmptyView title={translate('noResultsFound')} />;
  const title = isTablet ? translate('noItemsYet!').replace('!', '') : translate('noItemsYet!');
  return <EmptyView picture="EmptyReceipt" title={title} message={translate('addItemsMsg')} />;
}

/** The cards above it may still be those of the former search. */
function FailedReload({ receipt }: { receipt: Receipt }) {
  const isShown = useReceiptState(receipt, ({ loaders, status }) => loaders === 0 && status === 'failed');
  return isShown && <LoadFailed onRetry={receipt.load} />;
}

const styles = StyleSheet.create({ content: { flexGrow: 1 } });
