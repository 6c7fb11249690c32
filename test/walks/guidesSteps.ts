import { StackActions } from '@react-navigation/native';
import { act } from '@testing-library/react-native/pure';

import { CreateReceiptParams, navigation, ProductListParams } from '#/components/navigation';
import { isTablet } from '#/foundation/device';
import { searchBody } from '#/ordering/productRequests';
import { getAccountIds } from '#/store/accounts';
import { searchProduct } from '#/store/dashboardActions';
import { store } from '#/store/store';
import { translate } from '#/texts';

import { unitIds } from '../../service/demo';
import { failed } from '../demoService';
import type { Device } from '../device/walk';

// The same steps on both forms.

/** What the text search of an assignment does with its hits. */
async function openAssignment(searchedText: string, params: Partial<ProductListParams>): Promise<void> {
  await store.dispatch(
    searchProduct(searchBody(getAccountIds(), { searchText: searchedText }), unitIds.grill),
  );
  act(() => {
    navigation.dispatch(StackActions.push('globalSearchText', params));
    const results = { ...params, data: 'FROM_SEARCH', searchedText };
    navigation.dispatch(StackActions.push(isTablet ? 'TabOgItems' : 'OgItems', results));
  });
}

/** From the dashboard and back to it. Lemons stand in two rows, one for each account. */
export async function assignBarcodeToLemons(device: Device): Promise<void> {
  await openAssignment('400100', { barcode: '777' });
  device.service.faults.associateBarCode = failed;
  await device.press('Lemons, Mill Valley', 'ASSIGN BARCODE');
  await device.toast('Something went wrong. Please try again.');
  device.service.faults = {};
  await device.press('ASSIGN BARCODE');
  await device.toast('Barcode has been assigned to the item');

  await device.press('Lemons, CS, plus');
  await device.control(/^Cart, .+, 1 item$/);
  await device.press('Back');
  await device.see(/^Hello/);
}

/** From the dashboard into the editor of a receipt, and by an assignment back to the same editor. */
export async function assignBarcodeFromReceipt(device: Device): Promise<void> {
  await device.open('Receiving');
  await device.press(/PO-TRUCK$/);
  await device.see('Whole milk');
  const editor = navigation.getCurrentRoute();
  const { receiptMainData } = editor?.params as CreateReceiptParams;

  for (const [product, toast] of [
    ['Whole milk', 'The barcode has been assigned. The item already exists in the Receipt.'],
    ['Haddock fillet', 'The barcode has been assigned and the Item has been added to the Receipt.'],
  ] as const) {
    await openAssignment(product, {
      barcode: `8${product.length}`,
      fromScreen: 'Receving',
      recevingData: receiptMainData,
    });
    await device.press(`${product}, Eastport`, 'ASSIGN BARCODE');
    await device.toast(toast);
    expect(navigation.getCurrentRoute()?.key).toBe(editor?.key);
  }

  // The service takes the product and refuses the code: the list stays.
  await openAssignment('Whole milk', { barcode: '8', fromScreen: 'Receving', recevingData: receiptMainData });
  for (const [productIdError, toast] of [
    [[1], 'itemAlreadyExist'],
    [[], 'somethingWentWrong'],
  ] as const) {
    device.service.faults['add-products'] = { status: 200, body: { productIdError, barCodeAssigned: false } };
    await device.press('Whole milk, Eastport', 'ASSIGN BARCODE');
    await device.toast(translate(toast));
  }
  await device.control('ASSIGN BARCODE');
}
