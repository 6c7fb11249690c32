/*
 * Lays out the phone's receiving screen around the single `home` object of `useReceivingList`:
 * header, tabs, search bar and rows read from it and call back into it. No state is kept here.
 */
import { StyleSheet, View } from 'react-native';

import { MainHeader } from '#/components/frames/MainHeader';
import { Loader } from '#/components/layers/Loader';
import { SearchBar } from '#/components/search/SearchField';
import { colors } from '#/foundation/theme';
import { translate } from '#/texts';

import { ReceivingRows, ReceivingTabs } from './ReceivingRows';
import { useReceivingList } from './useReceivingList';

/** What is to be received, on phones. */
export function ReceivingHome() {
  const home = useReceivingList();
  const { list, search } = home;
  // A search without results leaves no rows, so the typed text and the applied search each keep
  // the bar on screen; otherwise the user could not change the search. It is hidden for an empty
  // list that is neither searched nor loading.
  const hasSearch = list.rows.length > 0 || search.text !== '' || home.isSearched || list.loading;
  return (
    <View style={styles.page}>
      <MainHeader
        headerText={translate('receiving')}
        isUnitUser
        showToggle
        showCart
        showCartItems
        showAddReceipt={home.mayManage}
        onPressAddReceipt={home.openForm}
      />
      <ReceivingTabs home={home} />
      {hasSearch && (
        <SearchBar search={search} placeholder={translate('FindInReceipt')} hideScan style={styles.search} />
      )}
      <ReceivingRows home={home} />
      {home.element}
      {home.busy && <Loader />}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.white },
  search: { marginHorizontal: 16, marginTop: 12, marginBottom: 4 },
});
