import { ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react';
import { FlatList, StyleSheet, Text, View } from 'react-native';

import type { CatalogProduct, ProductPage } from '#/api/products';
import { toastFailure } from '#/api/toastFailure';
import { toast } from '#/foundation/messages';
import { colors, normalize, screenHeight, textBold } from '#/foundation/theme';
import { CartQuantities, CartRow, ownQuantities } from '#/ordering/cartEdits';
import { flushForLoad, withEdits, writeCart } from '#/ordering/cartWrites';
import { optionsBody } from '#/ordering/productRequests';
import { isInCart, marksOf, rowKey } from '#/ordering/productRow';
import { getAccountIds } from '#/store/accounts';
import { useIsOnline } from '#/store/online';
import { getSubsReplaceOptions, itemSubsReplace } from '#/store/orderGuideActions';
import { unitIdOf } from '#/store/signedIn';
import { TextKey, translate } from '#/texts';

import { EmptyView, LoadFailed } from '../controls/EmptyView';
import { FieldList, scrollToRow } from '../fields/FieldList';
import { Dialog } from '../layers/Dialog';
import { Loader } from '../layers/Loader';
import { inputFocusRegistry } from '../quantities/inputFocusRegistry';
import { useBusy } from '../useBusy';
import { useLoad } from '../useLoad';
import { CartCounters, UnitPrice } from './CartCounters';
import { ProductFacts, ProductPicture, ProductRow } from './ProductCells';
import { codesOf } from './productCodes';

type Product = Omit<CatalogProduct, 'cartCaseQuantity' | 'cartEachQuantity'>;
/** With the quantities that its row shows. */
export type OriginalItem = Product & CartRow;

type SubstituteReplaceItemProps = {
  originalItem: OriginalItem;
  locked: boolean;
  onPressNo: () => void;
  onSubsReplaceSuccess?: () => void;
};

const texts = {
  replacement: {
    title: 'AddReplacementItemtoCart',
    band: 'ReplacementItem',
    none: 'YouDoNotHaveAccessToTheReplacementItem',
    done: 'TheSelectedItemHasBeenReplaced',
  },
  substitute: {
    title: 'AddApprovedSubstitutetoCart',
    band: 'Substitution',
    none: 'YouDoNotHaveAccessToTheApprovedSubstitute',
    done: 'TheSelectedItemHasBeenSubstituted',
  },
} as const;

/** On a short screen it would push the reason out of view. */
const hasRoomForPicture = screenHeight >= 700;

/** A product beside what may be ordered in its place. Nothing goes into the cart before the button. */
export function SubstituteReplaceItem({ originalItem, locked, ...props }: SubstituteReplaceItemProps) {
  const isReplace = Boolean(originalItem.replacedOnOrderGuide);
  const text = texts[isReplace ? 'replacement' : 'substitute'];
  const isConnected = useIsOnline();
  const list = useRef<FlatList<CatalogProduct>>(null);
  const [askedAt, setAskedAt] = useState(0);
  const options = useLoad<ProductPage>();
  const rows = options.data?.content ?? [];
  const [entered, setEntered] = useState<ReadonlyMap<string, CartQuantities>>(new Map());
  const adding = useBusy();
  const inCart = (option: CatalogProduct) => ownQuantities(withEdits([option], askedAt)[0]!);
  const quantitiesOf = (option: CatalogProduct) => entered.get(rowKey(option)) ?? inCart(option);
  /** What is to be in the cart, and what the user has set back to 0 there. */
  const wanted = rows.filter((option) => isInCart(quantitiesOf(option)) || isInCart(inCart(option)));

  const load = () =>
    options.load(async (dispatch) => {
      setAskedAt(await flushForLoad());
      return dispatch(getSubsReplaceOptions(isReplace, optionsBody(originalItem, getAccountIds()), 0));
    });
  const loadAtOpening = useEffectEvent(() => void load());
  useEffect(() => loadAtOpening(), []);

  async function add() {
    const unitId = unitIdOf();
    if (unitId === null) return;
    const answer = await writeCart(
      itemSubsReplace({
        sourceProduct: entryOf(originalItem, ownQuantities(originalItem)),
        substituteProducts: wanted.map((option) => entryOf(option, quantitiesOf(option))),
        unitId,
      }),
      wanted.map((option) => ({ ...option, ...quantitiesOf(option) })),
    );
    if (answer.outdated) return;
    if (!answer.ok) return toastFailure();
    toast.success(translate(text.done));
    props.onSubsReplaceSuccess?.();
    props.onPressNo();
  }

  const empty = options.failed ? (
    <LoadFailed onRetry={() => void load()} />
  ) : (
    <EmptyView picture={hasRoomForPicture ? 'Duck' : undefined} message={translate(text.none)} />
  );
  return (
    <>
      <Dialog
        title={translate(text.title)}
        onClose={props.onPressNo}
        width={700}
        height={0.85}
        buttons={[
          { text: translate('Cancel'), onPress: props.onPressNo, outlined: true },
          {
            text: translate('AddToCart'),
            onPress: () => void adding.run(add),
            disabled: locked || wanted.length === 0,
          },
        ]}
      >
        <FieldList
          ref={list}
          data={rows}
          keyExtractor={rowKey}
          insetBottom={false}
          tabIndex={locked || rows.length === 0 ? 0 : undefined} // lets the keyboard scroll it without a counter
          contentContainerStyle={styles.list}
          ListHeaderComponent={<CurrentItem row={originalItem} />}
          ListEmptyComponent={options.loading ? null : empty}
          renderItem={({ item, index }) => (
            <ProductCard band={text.band} row={item}>
              <CartCounters
                row={item}
                look="circle"
                prices="amounts"
                quantities={quantitiesOf(item)}
                onChange={(quantities) => setEntered((all) => new Map(all).set(rowKey(item), quantities))}
                locked={locked || !isConnected || (!item.orderable && Boolean(item.disableCartQuantity))}
                // After plus or minus it stays: the next press must hit the same product.
                onFocus={() => inputFocusRegistry.chosen.get() ?? scrollToRow(list.current, index)}
              />
            </ProductCard>
          )}
        />
      </Dialog>
      {(adding.busy || options.loading) && <Loader />}
    </>
  );
}

const entryOf = ({ productId, catalogOnlyItem, accountId }: Product, quantities: CartQuantities) => ({
  productId,
  cartEachQuantity: quantities.eachQuantity,
  cartCaseQuantity: quantities.caseQuantity,
  catalogOnlyItem,
  accountId,
});

const CurrentItem = ({ row }: { row: Product }) => (
  <ProductCard band="CurrentItem" row={row}>
    {Boolean(row.casePrice) && <UnitPrice row={row} unit="cs" prices="amounts" />}
    {Boolean(row.eachPrice) && <UnitPrice row={row} unit="ea" prices="amounts" />}
  </ProductCard>
);

function ProductCard({ band, row, children }: { band: TextKey; row: Product; children: ReactNode }) {
  const facts = [...codesOf(row), { label: translate('MFG'), text: row.manufacturerName }];
  return (
    <View style={styles.card}>
      <Text role="heading" style={[styles.band, band !== 'CurrentItem' && styles.optionBand]}>
        {translate(band).toUpperCase()}
      </Text>
      <View style={styles.body}>
        <ProductRow
          picture={<ProductPicture uri={row.imageName} size={72} />}
          facts={
            <ProductFacts
              source={row.distributionCenterName}
              name={row.productDescription ?? ''}
              facts={facts.filter(({ text }) => text)}
              marks={marksOf(row, row.orderGuideProductStatus)}
            />
          }
          quantities={children}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  list: { paddingHorizontal: 12, paddingBottom: 12 },
  card: {
    marginTop: 12,
    borderWidth: 1,
    borderColor: colors.borderGray,
    borderRadius: normalize(8),
    overflow: 'hidden',
  },
  band: { paddingHorizontal: 12, paddingVertical: 6, backgroundColor: colors.grayScale1, ...textBold(12) },
  optionBand: { backgroundColor: colors.shallowGreen },
  body: { paddingHorizontal: 12 },
});
