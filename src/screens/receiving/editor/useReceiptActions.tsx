import { ReactNode, useState } from 'react';

import { PopUpMenu } from '#/components/layers/BottomSheet';
import { RejectModal } from '#/components/orders/RejectModal';
import { useStableCallback } from '#/foundation/atom';
import { dayOf } from '#/foundation/day';
import { isTablet } from '#/foundation/device';
import { whenOnline } from '#/store/online';
import { translate } from '#/texts';

import { DeleteItemBox, DeleteReceiptBox } from '../closing/DeleteBoxes';
import type { ListControls } from '../closing/figures';
import { useClosing } from '../closing/useClosing';
import { cancelRejection } from '../rejection/requests';
import { useRejecting } from '../rejection/useRejecting';
import { ChangeDate } from './ChangeDate';
import { deliveryDayOf, getPopupOptions, Line, LineAction, lineKey } from './lines';
import type { Receipt } from './receipt';

/** What a card asks for. The functions never change, so that no card renders for them. */
export type CardActions = {
  openMenu: (line: Line) => void;
  onPressAction: (action: LineAction, line: Line) => void;
  showNotes: (notes: string) => void;
};

type ReceiptActions = CardActions & {
  deleteReceipt: () => void;
  rejectAll: () => void;
  close: () => void;
  element: ReactNode;
};

type Open =
  | { dialog: 'menu' | 'date' | 'deleteItem'; line: Line }
  | { dialog: 'deleteReceipt' }
  | { dialog: 'notes'; notes: string }
  | null;

/** The actions on a line and on the whole receipt, with their dialogs. */
export function useReceiptActions(receipt: Receipt, list: ListControls): ReceiptActions {
  const [open, setOpen] = useState<Open>(null);
  const closeDialog = () => setOpen(null);
  const rejecting = useRejecting(receipt);
  const closing = useClosing(receipt, list);

  const openMenu = useStableCallback((line: Line) => setOpen({ dialog: 'menu', line }));
  const showNotes = useStableCallback((notes: string) => setOpen({ dialog: 'notes', notes }));
  const onPressAction = useStableCallback((action: LineAction, line: Line) => {
    switch (action) {
      case 'changeDeliveryDate':
        return setOpen({ dialog: 'date', line });
      case 'DeleteItem':
        return setOpen({ dialog: 'deleteItem', line });
      case 'rejectItem':
      case 'editRejection':
        return void rejecting.open('ITEM_REJECTION', line);
      case 'partiallyRejectItem':
      case 'editPartialRejection':
        return void rejecting.open('PARTIAL_REJECTION', line);
      case 'cancelRejection':
        return void cancelRejection(receipt, line, 'theitemhasbeencancelled');
      case 'cancelPartialRejection':
        return void cancelRejection(receipt, line, 'thepartialitemrejectionhasbeencancelled');
    }
  });

  const element = (
    <>
      {open?.dialog === 'menu' && (
        <PopUpMenu
          data={getPopupOptions(open.line, 'phone').map((action) => ({
            displayName: translate(action),
            onPressAction: () => onPressAction(action, open.line),
          }))}
          onCancelPress={closeDialog}
        />
      )}
      {open?.dialog === 'date' && (
        <ChangeDate
          label={translate(isTablet ? 'DeliveDateChange' : 'changeDeliveryDate')}
          dateToChange={deliveryDayOf(open.line) ?? dayOf(receipt.state.get().header?.formattedDeliveryDate)}
          onPressNo={closeDialog}
          onPressYes={whenOnline((day) => {
            closeDialog();
            void receipt.saveNow(lineKey(open.line), { day: day.format('YYYY-MM-DD') });
          }, 'noInternet')}
        />
      )}
      {open?.dialog === 'notes' && (
        <RejectModal label={translate('itemNotes')} rejectNotes={open.notes} onClose={closeDialog} />
      )}
      {open?.dialog === 'deleteItem' && (
        <DeleteItemBox receipt={receipt} line={open.line} onClose={closeDialog} />
      )}
      {open?.dialog === 'deleteReceipt' && <DeleteReceiptBox receipt={receipt} onClose={closeDialog} />}
      {rejecting.element}
      {closing.element}
    </>
  );
  return {
    ...{ openMenu, onPressAction, showNotes, element },
    deleteReceipt: () => setOpen({ dialog: 'deleteReceipt' }),
    rejectAll: () => void rejecting.open('REJECT_ALL'),
    close: () => void closing.onPressMarkAsReceived(),
  };
}
