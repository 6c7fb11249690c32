import { StackActions } from '@react-navigation/native';

import { navigation, StackParams } from '#/components/navigation';
import { toast } from '#/foundation/messages';
import { TextKey, translate } from '#/texts';

// How an editor ends when its receipt is closed or deleted, by whomever.

/** Removes the editor and what lies above it, in one step. */
export function endEditor(receiptId: number, text: TextKey): void {
  toast.success(translate(text));
  const routes = navigation.getRootState()?.routes ?? [];
  const index = routes.findLastIndex(
    ({ name, params }) =>
      (name === 'CreateReceipt' || name === 'TabCreateReceipt') &&
      (params as StackParams[typeof name]).receiptMainData.receiptId === receiptId,
  );
  if (index > 0) navigation.dispatch(StackActions.pop(routes.length - index));
}
