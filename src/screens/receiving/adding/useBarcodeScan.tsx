import { NavigationProp, RouteProp, useNavigation, useRoute } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';

import type { OffCatalogItemBody } from '#/api/inventory';
import type { CatalogProduct } from '#/api/products';
import type { AddProductsToReceiptBody, ReceiptKey } from '#/api/receiving';
import { succeeded } from '#/api/toastFailure';
import { toastLater } from '#/components/lists/listMessages';
import type { StackParams } from '#/components/navigation';
import { OffCatalogForm } from '#/components/products/OffCatalogForm';
import { useBarcodeOverlay } from '#/components/search/BarcodeOverlay';
import type { SearchText } from '#/components/search/useSearchText';
import { useOnReturn } from '#/components/useOnReturn';
import { isTablet } from '#/foundation/device';
import { toast } from '#/foundation/messages';
import { searchProduct } from '#/store/dashboardActions';
import { whenOnline } from '#/store/online';
import { addProducts, checkOffCatalogItem } from '#/store/receivingActions';
import { useRequest } from '#/store/useRequest';
import { TextKey, translate } from '#/texts';

import { operate, send } from '../editor/operations';
import type { Receipt } from '../editor/receipt';
import { MultipleItemsFound } from './MultipleItemsFound';
import { NoItemFoundInReceipt } from './NoItemFoundInReceipt';

type Step = { code: string } & (
  | { dialog: 'choice'; products: CatalogProduct[] }
  | { dialog: 'notInReceipt'; product: CatalogProduct }
  | { dialog: 'noItem' | 'offCatalog' }
);

type EditorRoute = 'CreateReceipt' | 'TabCreateReceipt';

/** Takes a scanned code to its line: found, added, chosen, assigned to a product, or made an off-catalog item. */
export function useBarcodeScan(receipt: Receipt, search: SearchText, clearSearch: () => Promise<void>) {
  const navigation = useNavigation<NavigationProp<StackParams, EditorRoute>>();
  const { offCatalogItem, assignedBarcode } = useRoute<RouteProp<StackParams, EditorRoute>>().params;
  const run = useRequest();
  const [step, setStep] = useState<Step | null>(null);
  const { unitId, receiptId } = receipt;
  const endSearch = () => void (search.text !== '' && clearSearch());

  const lookUp = whenOnline(async (code: string) => {
    const body = {
      selectedAccountIds: receipt.accountIds(),
      searchText: code,
      receiptId,
      barCodeSearch: true,
      forcedShowOffCatalogProducts: true,
    };
    const answer = succeeded(await receipt.withLoader(() => run('barcode', searchProduct(body, unitId))));
    if (!answer) return;
    const products = answer.data.content ?? [];
    const [product] = products;
    if (!product) setStep({ code, dialog: 'noItem' });
    else if (products.length > 1) setStep({ code, dialog: 'choice', products });
    else if (product.inReceipt) showLine(code, product);
    else setStep({ code, dialog: 'notInReceipt', product });
  }, 'noInternet');

  const scanner = useBarcodeOverlay({
    onCode: lookUp,
    onClose: () => (isTablet || receipt.state.get().keys.length > 0 ? endSearch() : void clearSearch()),
  });

  function showLine(code: string, { productId }: CatalogProduct) {
    search.show(code);
    void receipt.showProduct(code, productId);
  }

  async function add(body: Omit<AddProductsToReceiptBody, keyof ReceiptKey>, done: TextKey) {
    const isAdded = await send(receipt, addProducts({ unitId, receiptId, ...body }));
    if (isAdded) {
      toastLater(done);
      void receipt.readTotals();
    }
    if (receipt.isOpen() && (isAdded || isTablet)) await clearSearch();
  }

  function addItemInReceipt({ productId, unitOfMeasure, splitUnitOfMeasure, splitMinimum }: CatalogProduct) {
    setStep(null);
    const quantities = { caseQuantity: 1, eachQuantity: splitMinimum ? 0 : null };
    const products = [{ productId, unitOfMeasure, splitUnitOfMeasure, ...quantities }];
    const body = { products, skipAlreadyExistingProducts: false };
    void operate(receipt, () => add(body, 'itemHasbeenAddedToReceipt'));
  }

  const addOffCatalogItem = whenOnline((item: OffCatalogItemBody) => {
    setStep(null);
    void operate(receipt, async () => {
      const known = await send(receipt, checkOffCatalogItem(unitId, item.customSKU));
      if (known && !known.data)
        return add({ products: [], offCatalogItem: item }, 'offCatalogItemAddedtoReceipt');
      if (known) toast.success(translate('offCatalogAlreadyInSystem'));
      if (receipt.isOpen()) await clearSearch();
    });
  }, 'noInternet');

  function continueWith(code: string, option: 0 | 1) {
    const fromScreen = 'Receving';
    endSearch();
    setStep(option === 1 && isTablet ? { code, dialog: 'offCatalog' } : null);
    if (option === 0)
      navigation.navigate('globalSearchText', {
        barcode: code,
        fromScreen,
        recevingData: receipt.mainData(),
      });
    else if (!isTablet) navigation.navigate('AddOffCatalogItem', { fromScreen, customSKU: code });
  }

  function cancel() {
    setStep(null);
    void clearSearch();
  }

  const takeOffCatalogItem = useEffectEvent((item: OffCatalogItemBody) => {
    navigation.setParams({ offCatalogItem: undefined });
    addOffCatalogItem(item);
  });
  useEffect(() => {
    if (offCatalogItem) takeOffCatalogItem(offCatalogItem);
  }, [offCatalogItem]);

  useOnReturn((from) => {
    if (assignedBarcode !== undefined) {
      navigation.setParams({ assignedBarcode: undefined });
      void receipt.reload({ totals: true });
    } else if (from === 'globalSearchText' || from === 'OgItems' || from === 'TabOgItems') scanner.open();
  });

  const element = (
    <>
      {scanner.element}
      {step?.dialog === 'choice' && (
        <MultipleItemsFound
          data={step.products}
          onPressCross={() => {
            setStep(null);
            scanner.open();
          }}
          onDone={(product) => {
            setStep(product ? null : { code: step.code, dialog: 'noItem' });
            if (product?.inReceipt) showLine(step.code, product);
            else if (product) addItemInReceipt(product);
          }}
        />
      )}
      {(step?.dialog === 'noItem' || step?.dialog === 'notInReceipt') && (
        <NoItemFoundInReceipt
          productItem={step.dialog === 'notInReceipt' ? step.product : null}
          onPressCross={cancel}
          onYesPress={addItemInReceipt}
          onContinuePress={(option) => continueWith(step.code, option)}
        />
      )}
      {step?.dialog === 'offCatalog' && (
        <OffCatalogForm customSKU={step.code} onSubmit={addOffCatalogItem} onClose={cancel} />
      )}
    </>
  );
  return { open: scanner.open, element };
}
