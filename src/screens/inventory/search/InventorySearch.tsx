/*
 * Looks products up without counting them: the text from the box goes to `useSearchHits`, the rows
 * come back as one ungrouped list, and a press opens the product's level with the search carried
 * along. As there are no group titles, each card shows its own path.
 */
import { useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';

import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { PlainPicture } from '#/components/controls/PlainPicture';
import { Header } from '#/components/frames/Header';
import { navigation } from '#/components/navigation';
import { ProductFacts, ProductPicture, ProductRow as Row } from '#/components/products/ProductCells';
import { useGoBack } from '#/components/useGoBack';
import { colors, normalize } from '#/foundation/theme';
import type { ProductRow } from '#/offline/schema';
import { placeKey } from '#/offline/unsent';
import { useLoginInfo } from '#/store/signedIn';
import { translate } from '#/texts';

import { ProductCard } from '../products/ProductCard';
import { lastClosed } from '../products/ProductInfo';
import { HitList } from './HitList';
import { pathTitle } from './searchGroups';
import { SearchRules, useSearchHits } from './useSearchHits';

/**
 * `sequence` sorts all hits by their place in their level, so rows of different levels may
 * alternate.
 */
const rules: SearchRules = { minLength: 1, order: 'sequence' };

/** Lists the products of the whole unit that a text finds; each leads to where it is counted. */
export function InventorySearch() {
  const goBack = useGoBack();
  const [text, setText] = useState('');
  const { rows, matched, more } = useSearchHits(null, text, rules);

  // Hands over `matched`, which comes from the same hook as the rows, rather than `text`, which
  // changes as soon as the box reports a new search.
  const open = (row: ProductRow) =>
    navigation.navigate('Products', {
      id: row.classificationId,
      item: row,
      productData: [row],
      searchedText: matched,
    });

  // A product can lie in several levels, so its number alone could repeat as a key; `placeKey`
  // tells those rows apart.
  return (
    <View style={styles.page}>
      <Header headerText={translate('allLocations')} showBack goBack={goBack} />
      <HitList
        lines={rows}
        keyOf={placeKey}
        renderLine={(row) => <Result row={row} onOpen={open} />}
        onSearch={setText}
        {...{ matched, more }}
      />
    </View>
  );
}

/**
 * A component rather than a plain render function, because it calls a hook for its row.
 */
function Result({ row, onOpen }: { row: ProductRow; onOpen: (row: ProductRow) => void }) {
  const login = useLoginInfo();
  // With null as the searched level, `pathTitle` shortens nothing: a row in "Cooler>Dairy" shows
  // just that, and one without a path shows the text for unassigned.
  return (
    <View>
      <Pressable role="button" onPress={() => onOpen(row)} style={({ pressed }) => pressed && styles.pressed}>
        <ProductCard path={pathTitle(row, null)}>
          <Row
            picture={<ProductPicture uri={row.imageUrl} size={70} />}
            facts={
              <ProductFacts
                name={row.productDescription ?? ''}
                facts={[{ label: translate('DistNumber'), text: row.sku }]}
                notes={[lastClosed(row, login)]}
              />
            }
          />
        </ProductCard>
      </Pressable>
      {/* Only a mark, above the button: a tap on it opens nothing. */}
      <View aria-hidden collapsable={false} style={styles.dots}>
        <PlainPicture picture="VerticalDots" edge={normalize(22)} />
      </View>
    </View>
  );
}

/**
 * `dots` is positioned against the outer view, so it adds no height to the card. Its full touch
 * target, not just the smaller picture, covers the button's top right corner.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.screenBackground },
  pressed: { opacity: 0.6 },
  dots: {
    position: 'absolute',
    top: 0,
    right: 16,
    width: TOUCH_TARGET,
    height: TOUCH_TARGET,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
