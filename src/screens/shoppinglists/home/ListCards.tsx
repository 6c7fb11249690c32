/*
 * Shows the lists of `home` as a grid of cards, with the dialogs and the cart's own element beside
 * it. All of them share the one `home` object, so a press on a card can open a dialog that is
 * drawn here.
 */
import { FlatList, StyleSheet } from 'react-native';

import { EmptyView, LoadFailed } from '#/components/controls/EmptyView';
import { useBottomInset } from '#/components/fields/FieldScrollView';
import { isTablet } from '#/foundation/device';
import { widthScale } from '#/foundation/theme';
import { translate } from '#/texts';

import { ListCard } from './ListCard';
import { ListDialogs } from './ListDialogs';
import type { ListsHome } from './useShoppingLists';

/** The body of both homes: one column of cards on phones, three on tablets, and what they open. */
export function ListCards({ home }: { home: ListsHome }) {
  const content = useBottomInset(styles.content);
  // A failed load offers a retry instead of claiming that there are no lists. Neither is shown
  // while `home` is busy, when an empty list may only mean that nothing has arrived yet.
  const empty = home.failed ? (
    <LoadFailed onRetry={home.retry} />
  ) : (
    <EmptyView message={translate(isTablet ? 'noShoppingList' : 'NoListFound')} />
  );
  return (
    <>
      <FlatList
        data={home.lists}
        keyExtractor={(list) => String(list.productListId)}
        renderItem={({ item }) => <ListCard list={item} home={home} />}
        ListEmptyComponent={home.busy ? null : empty}
        numColumns={isTablet ? 3 : 1}
        columnWrapperStyle={isTablet ? styles.columns : undefined}
        contentContainerStyle={content}
        // Hidden and not removed: the list keeps its place.
        style={[styles.list, !isTablet && home.loading && styles.hidden]}
      />
      <ListDialogs home={home} />
      {home.cart.element}
    </>
  );
}

/**
 * Three cards of 31.6% and two gaps of 2.6% make 94.8 + 5.2 = 100% of the row, so neither can
 * change alone.
 */
const styles = StyleSheet.create({
  list: { flex: 1 },
  hidden: { opacity: 0 },
  content: { flexGrow: 1, gap: 16, padding: isTablet ? widthScale(16) : 16 },
  columns: { columnGap: '2.6%' },
});
