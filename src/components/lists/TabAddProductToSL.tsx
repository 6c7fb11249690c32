import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';

import { images } from '#/foundation/images';
import { colors, normalize, textBold, textRegular, widthScale } from '#/foundation/theme';
import { UnitKind, unitsOf } from '#/ordering/productRow';
import { translate } from '#/texts';
import { itemsText } from '#/texts/countText';

import { DecorativeImage } from '../controls/DecorativeImage';
import { TOUCH_TARGET } from '../controls/IconButton';
import { Counter } from '../quantities/QuantityField';
import { Dialog } from '../layers/Dialog';
import { UnitPrice } from '../products/CartCounters';
import { ListChoice, quantityOf, StepIndicator, stepTitle } from './filingPieces';
import { nameOf } from './lists';
import type { Filing } from './useFiling';

/** The tablet's two steps of adding a product to shopping lists: its default quantities, then the lists. */
export function TabAddProductToSL({ filing }: { filing: Filing }) {
  const frame = { title: translate('addItemToShoppingList'), width: 464, onClose: filing.close };
  const heading = (
    <>
      <StepIndicator filing={filing} />
      <Text role="heading" style={styles.heading}>
        {stepTitle(filing).toUpperCase()}
      </Text>
    </>
  );

  if (filing.step === 'quantity') {
    const text = translate('SELECTSHOPPINGLIST').toUpperCase();
    return (
      <Dialog {...frame} buttons={[{ text, disabled: !filing.hasQuantity, onPress: filing.showLists }]}>
        {heading}
        <View style={styles.units}>
          {unitsOf(filing.product).map((unit) => (
            <UnitBlock key={unit} filing={filing} unit={unit} />
          ))}
        </View>
      </Dialog>
    );
  }
  return (
    <Dialog
      {...frame}
      height={0.8}
      buttons={[
        { text: translate('BACK').toUpperCase(), outlined: true, onPress: filing.back },
        { text: translate('Done').toUpperCase(), disabled: !filing.canSave, onPress: filing.save },
      ]}
    >
      <View style={styles.aboveLists}>{heading}</View>
      <Lists filing={filing} />
    </Dialog>
  );
}

function UnitBlock({ filing, unit }: { filing: Filing; unit: UnitKind }) {
  const { counter, total } = quantityOf(filing, unit);
  return (
    <View style={styles.unit}>
      <Counter {...counter} />
      <UnitPrice row={filing.product} unit={unit} prices="amounts" />
      {total !== null && <Text style={styles.small}>{`${translate('TOTAL')} ${total}`}</Text>}
    </View>
  );
}

const Lists = ({ filing }: { filing: Filing }) => (
  <ScrollView keyboardShouldPersistTaps="handled">
    <Pressable role="button" onPress={filing.showForm} style={styles.create}>
      <DecorativeImage source={images.Plus} style={[styles.icon, styles.plus]} />
      <Text style={[styles.name, styles.createText]}>{translate('CreateNewShoppingList')}</Text>
    </Pressable>
    {filing.lists.map((list) => (
      <ListChoice
        key={list.productListId}
        filing={filing}
        list={list}
        style={[styles.row, filing.isChosen(list) && styles.chosen]}
      >
        <View style={styles.words}>
          <Text style={styles.name}>{nameOf(list)}</Text>
          <Text style={styles.small}>{itemsText(list.templateItemCount ?? 0)}</Text>
        </View>
        {list.isPrivate && <DecorativeImage source={images.Lock} style={styles.icon} />}
      </ListChoice>
    ))}
  </ScrollView>
);

const edge = widthScale(24);

const styles = StyleSheet.create({
  heading: { textAlign: 'center', ...textBold(14) },
  units: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-evenly', gap: 16 },
  unit: { alignItems: 'center', gap: 8 },
  aboveLists: { gap: 16, padding: 14 },
  create: {
    minHeight: TOUCH_TARGET + 8,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
    marginHorizontal: edge,
    marginBottom: 8,
    borderWidth: 1,
    borderStyle: 'dashed',
    borderColor: colors.blueShade,
    borderRadius: normalize(8),
  },
  plus: { tintColor: colors.blueShade },
  createText: { color: colors.blueShade },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: edge,
    paddingVertical: 10,
    borderBottomWidth: 1,
    borderBottomColor: colors.grayScale1,
    borderLeftWidth: 4,
    borderLeftColor: 'transparent',
  },
  chosen: { borderLeftColor: colors.blueShade, backgroundColor: colors.highlight },
  words: { flex: 1, gap: 2 },
  name: textBold(15),
  small: textRegular(13, colors.grayScale3),
  icon: { width: normalize(18), height: normalize(18), resizeMode: 'contain', tintColor: colors.grayScale3 },
});
