import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';

import type { ShoppingListInfo } from '#/api/lists';
import { images } from '#/foundation/images';
import { colors, FONT_FAMILY, normalize, textBold, textRegular, textSize } from '#/foundation/theme';
import { UnitKind, unitsOf } from '#/ordering/productRow';
import { titled, translate } from '#/texts';

import { Button } from '../controls/Button';
import { DecorativeImage } from '../controls/DecorativeImage';
import { FormButtons } from '../fields/FormButtons';
import { Counter } from '../quantities/QuantityField';
import { BottomSheet } from '../layers/BottomSheet';
import { UnitPrice } from '../products/CartCounters';
import { ListChoice, quantityOf, StepIndicator, stepTitle } from './filingPieces';
import { nameOf } from './lists';
import type { Filing } from './useFiling';

/** The phone's two steps of adding a product to shopping lists: its default quantities, then the lists. */
export function AddProductToSL({ filing }: { filing: Filing }) {
  return (
    <BottomSheet title={stepTitle(filing)} onClose={filing.close}>
      <StepIndicator filing={filing} />
      {filing.step === 'quantity' ? <QuantityStep filing={filing} /> : <ListStep filing={filing} />}
    </BottomSheet>
  );
}

const QuantityStep = ({ filing }: { filing: Filing }) => (
  <>
    {unitsOf(filing.product).map((unit) => (
      <UnitRow key={unit} filing={filing} unit={unit} />
    ))}
    <Button
      buttonText={translate('SELECTSHOPPINGLIST').toUpperCase()}
      disabled={!filing.hasQuantity}
      onButtonPress={filing.showLists}
    />
  </>
);

function UnitRow({ filing, unit }: { filing: Filing; unit: UnitKind }) {
  const { counter, total } = quantityOf(filing, unit);
  return (
    <View style={styles.unit}>
      <View style={styles.side}>
        {!filing.product.pricesNotAvailable && (
          <UnitPrice row={filing.product} unit={unit} prices="amounts" />
        )}
      </View>
      <Counter {...counter} />
      <Text style={[styles.side, styles.total]}>{total}</Text>
    </View>
  );
}

const ListStep = ({ filing }: { filing: Filing }) => (
  <>
    <ScrollView horizontal keyboardShouldPersistTaps="handled" contentContainerStyle={styles.strip}>
      <Pressable
        role="button"
        aria-label={translate('CreateNewShoppingList')}
        onPress={filing.showForm}
        style={[styles.tile, styles.plusTile]}
      >
        <DecorativeImage source={images.Plus} style={styles.plus} />
      </Pressable>
      {filing.lists.map((list) => (
        <Tile key={list.productListId} filing={filing} list={list} />
      ))}
    </ScrollView>
    <FormButtons
      buttons={[
        { text: translate('BACK'), outlined: true, onPress: filing.back },
        { text: translate('Done').toUpperCase(), disabled: !filing.canSave, onPress: filing.save },
      ]}
    />
  </>
);

function Tile({ filing, list }: { filing: Filing; list: ShoppingListInfo }) {
  const isChosen = filing.isChosen(list);
  const count = list.templateItemCount ?? 0;
  const text = [styles.text, isChosen && styles.chosenText];
  return (
    <ListChoice filing={filing} list={list} style={[styles.tile, isChosen && styles.chosen]}>
      <Text style={[text, styles.name]}>{nameOf(list)}</Text>
      <View style={styles.countLine}>
        <View>
          <Text style={[text, styles.count]}>{count}</Text>
          <Text style={text}>{titled(count > 1 ? 'items' : 'item')}</Text>
        </View>
        {isChosen && <DecorativeImage source={images.CirclePlus} style={[styles.plus, styles.mark]} />}
      </View>
    </ListChoice>
  );
}

const styles = StyleSheet.create({
  unit: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  side: { flex: 1 },
  total: { textAlign: 'right', ...textBold(14) },
  strip: { gap: 10, paddingBottom: 6 },
  tile: {
    width: textSize(108),
    minHeight: normalize(108),
    justifyContent: 'space-between',
    gap: 6,
    padding: 10,
    borderWidth: 1,
    borderColor: colors.disabledGray,
    borderRadius: normalize(8),
    backgroundColor: colors.white,
  },
  plusTile: { width: normalize(56), alignItems: 'center', justifyContent: 'center', borderStyle: 'dashed' },
  plus: { width: normalize(24), height: normalize(24), resizeMode: 'contain', tintColor: colors.blueShade },
  chosen: { backgroundColor: colors.modalBackground },
  mark: { tintColor: colors.white },
  text: textRegular(13),
  chosenText: { color: colors.white },
  name: { fontFamily: FONT_FAMILY.LatoBold },
  countLine: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  count: { fontFamily: FONT_FAMILY.LatoBold, fontSize: textSize(22) },
});
