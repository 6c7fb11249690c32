import { ReactNode, useState } from 'react';

import { PopUpMenu } from '#/components/layers/BottomSheet';
import { RejectModal } from '#/components/orders/RejectModal';
import { useStableCallback } from '#/foundation/atom';
import { dayOf } from '#/foundation/day';
import { isTablet } from '#/foundation/device';
import { whenOnline } from '#/session/rights';
import { translate } from '#/texts';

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
  deleteReceipt?: () => void;
  rejectAll?: () => void;
  close?: () => void;
  element: ReactNode;
};

type Open = { dialog: 'menu' | 'date'; line: Line } | { dialog: 'notes'; notes: string } | null;

/** The actions on a line and on the whole receipt, with their dialogs. `clearSearch` brings all lines back. */
export function useReceiptActions(receipt: Receipt, _clearSearch: () => Promise<void>): ReceiptActions {
  const [open, setOpen] = useState<Open>(null);
  const closeDialog = () => setOpen(null);

  const openMenu = useStableCallback((line: Line) => setOpen({ dialog: 'menu', line }));
  const showNotes = useStableCallback((notes: string) => setOpen({ dialog: 'notes', notes }));
  const onPressAction = useStableCallback((action: LineAction, line: Line) => {
    setOpen(action === 'changeDeliveryDate' ? { dialog: 'date', line } : null);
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
            void receipt.saveNow(lineKey(open.line), { kind: 'date', day: day.format('YYYY-MM-DD') });
          }, 'noInternet')}
        />
      )}
      {open?.dialog === 'notes' && (
        <RejectModal label={translate('itemNotes')} rejectNotes={open.notes} onClose={closeDialog} />
      )}
    </>
  );
  return { openMenu, onPressAction, showNotes, element };
}
