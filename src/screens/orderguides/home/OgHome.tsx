/*
 * Lists the distribution centres on a phone and opens the guide or catalog chosen under one of
 * them. useCentres supplies the rows and the loading state, while the unfolded centre is kept
 * here. A choice runs in a fixed order: fetch the tree, put it in the store, then navigate, since
 * SubOrderGuide reads its categories from the store and not from the route.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import type { CategoryTreeRequest } from '#/api/orderGuides';
import { MainHeader } from '#/components/frames/MainHeader';
import { Loader } from '#/components/layers/Loader';
import { navigation } from '#/components/navigation';
import { colors, textBold } from '#/foundation/theme';
import { whenOnline } from '#/store/online';
import { setHeirarchy } from '#/store/orderGuideActions';
import { store } from '#/store/store';
import { translate } from '#/texts';

import { CentreList } from './CategoryLists';
import { useCentres } from './useCentres';

/** The phone's home of the order guides, and under the route "CatalogHome" that of the catalogs. */
export function OgHome() {
  const centres = useCentres();
  const [expanded, setExpanded] = useState<string | null>(null);

  const choose = whenOnline(async (data: CategoryTreeRequest) => {
    const tree = await centres.fetchTree(data);
    // Without an answer nothing is stored and the home stays open. An empty array is truthy and
    // goes on, and SubOrderGuide then shows no categories.
    if (!tree) return;
    store.dispatch(setHeirarchy(tree));
    // For order guides fromCatalog is left out, so the next screen reads it as undefined.
    navigation.navigate('SubOrderGuide', centres.fromCatalog ? { data, fromCatalog: true } : { data });
  });

  return (
    <View style={styles.page}>
      <MainHeader headerText={centres.title} showToggle isUnitUser />
      {!centres.loading && !centres.failed && (
        <Text role="heading" style={styles.title}>
          {`${translate('DistributionCenters')} (${centres.rows.length})`}
        </Text>
      )}
      {!centres.loading && (
        <CentreList
          centres={centres}
          expanded={expanded}
          onToggle={(key) => setExpanded(key === expanded ? null : key)}
          onChoose={(guide) => void choose(guide)}
        />
      )}
      {centres.busy && <Loader />}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.white },
  title: {
    paddingHorizontal: 16,
    paddingVertical: 14,
    borderBottomWidth: 1,
    borderBottomColor: colors.grayScale1,
    backgroundColor: colors.screenBackground,
    ...textBold(14, colors.grayScale3),
  },
});
