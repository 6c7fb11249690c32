import { RouteProp, useNavigation, useRoute } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { Keyboard } from 'react-native';

import { toastFailure } from '#/api/toastFailure';
import { returnDisplayNameForSort, SortPopUp } from '#/components/pickers/SortPopUp';
import type { StackParams } from '#/components/navigation';
import { useSearchText } from '#/components/search/useSearchText';
import { useBusy } from '#/components/useBusy';
import { useGoBack } from '#/components/useGoBack';
import { useOnReconnect } from '#/components/useOnReconnect';
import { useOnReturn } from '#/components/useOnReturn';
import { isTablet } from '#/foundation/device';
import { toast } from '#/foundation/messages';
import { withTimeout } from '#/foundation/withTimeout';
import { useRights } from '#/session/rights';
import { useUnitId } from '#/store/signedIn';
import { translate } from '#/texts';

import { useBarcodeScan } from '../adding/useBarcodeScan';
import { CreateReceiptWithoutOrder } from '../CreateReceiptWithoutOrder';
import { canCloseReceipt } from './lines';
import { createReceipt, openReceipt, Receipt } from './receipt';
import { ReceiptLoader } from './ReceiptLoader';
import { useReceiptActions } from './useReceiptActions';
import { useReceiptState } from './useReceiptState';

export type Editor = ReturnType<typeof useReceipt>;

/** State and actions of the phone's and the tablet's editor. `element` holds their dialogs and the loader. */
export function useReceipt() {
  const navigation = useNavigation();
  const goBack = useGoBack();
  const leaving = useBusy();
  const { params } = useRoute<RouteProp<StackParams, 'CreateReceipt' | 'TabCreateReceipt'>>();
  const may = useRights();
  const unitId = useUnitId();
  const [receipt] = useState(() => createReceipt(unitId, params.receiptMainData));
  const [dialog, setDialog] = useState<'sort' | 'edit' | null>(null);

  const search = useSearchText(receipt.searchText, { delay: 1500 });
  function clearSearch() {
    search.show('');
    return receipt.searchText('');
  }
  const barcodes = useBarcodeScan(receipt, search, clearSearch);
  const actions = useReceiptActions(receipt, {
    clearSearch,
    showLine({ productName, productId }) {
      const text = productName || String(productId);
      receipt.selectTab('items');
      search.show(text);
      return receipt.showProduct(text, productId);
    },
  });

  const tab = useReceiptState(receipt, (state) => state.tab);
  const sortId = useReceiptState(receipt, (state) => state.query.sortId);
  const lineCount = useReceiptState(receipt, (state) => state.keys.length);
  const isAllReceived = useReceiptState(receipt, (state) => canCloseReceipt(state.lines));

  const greet = useEffectEvent(() => {
    if (params.isNewlyCreated) toast.success(translate('receiptwithoutorderhasbeencreated'));
  });
  useEffect(() => {
    greet();
    return openReceipt(receipt);
  }, [receipt]);
  useOnReconnect(receipt.load);
  useOnReturn((from) => {
    if (from === 'AddItems' || from === 'ProductDetails')
      void receipt.reload({ totals: from === 'AddItems' });
  });

  /** On a device a press on a button leaves the focus where it is. */
  function leaveField() {
    Keyboard.dismiss();
    receipt.commitTyped();
  }

  return {
    ...{ receipt, search, actions, tab, lineCount },
    title: `${translate('receipt')} #${receipt.receiptId}`,
    sortText: returnDisplayNameForSort(sortId, isTablet ? 'default' : 'Sequence'),
    mayManage: may('MANAGE_RECEIPTS'),
    canRejectAll: may('MANAGE_RECEIPTS') && tab === 'items' && lineCount > 0,
    canClose: may('CLOSE_RECEIPTS') && isAllReceived,
    openScanner: barcodes.open,
    openSort: () => setDialog('sort'),

    goBack: () =>
      leaving.run(async () => {
        leaveField();
        if (receipt.hasUnsaved()) await receipt.withLoader(() => withTimeout(receipt.flush()));
        goBack();
      }),

    addItems() {
      leaveField();
      navigation.navigate('AddItems', { receiptId: receipt.receiptId, receiptData: receipt.mainData() });
    },

    async openEditForm() {
      if (!receipt.state.get().header) await receipt.withLoader(receipt.readHeader);
      if (receipt.state.get().header) setDialog('edit');
      else toastFailure();
    },

    element: (
      <>
        {dialog === 'sort' && (
          <SortPopUp
            hasDefault
            fromTabInventory={!isTablet}
            initialPopUpId={sortId}
            onPressCancel={() => setDialog(null)}
            onPressSort={(id) => {
              setDialog(null);
              void receipt.sort(id);
            }}
          />
        )}
        {dialog === 'edit' && <EditForm receipt={receipt} onClose={() => setDialog(null)} />}
        {actions.element}
        {barcodes.element}
        <ReceiptLoader receipt={receipt} />
      </>
    ),
  };
}

function EditForm({ receipt, onClose }: { receipt: Receipt; onClose: () => void }) {
  const header = useReceiptState(receipt, (state) => state.header);
  const accountId = useReceiptState(receipt, (state) => state.accountId);
  return (
    <CreateReceiptWithoutOrder
      isEdit
      data={{ ...header, receiptId: receipt.receiptId, accountId }}
      onPressCross={onClose}
      onFailed={() => void receipt.operate(receipt.readHeader)}
      onCreateSuccess={(saved) => {
        onClose();
        toast.success(translate('receiptwithoutorderhasbeenupdated'));
        void receipt.takeEdit(saved.accountId);
      }}
    />
  );
}
