import type { ReceiptListPage, ReceiptPage } from '#/api/receipts';
import type { SignInReply } from '#/api/signIn';

import { demoPassword, unitIds } from '../service/demo';

const receipts = '/order/v1/api/receipts';

/** Somebody else who works on the same receipt of Harbour Grill, and asks the service directly. */
export async function colleagueOn(poNumber: string, address = '') {
  let token = '';
  async function ask<Reply>(path: string, body: object, method = 'POST'): Promise<Reply> {
    const isForm = body instanceof FormData;
    const headers = {
      'X-Authorization': `Bearer ${token}`,
      ...(!isForm && { 'Content-Type': 'application/json' }),
    };
    const answer = await fetch(address + path, {
      ...{ method, headers },
      body: isForm ? body : JSON.stringify(body),
    });
    if (!answer.ok) throw new Error(`${path}: ${await answer.text()}`);
    return (await answer.json()) as Reply;
  }
  const credentials = { username: 'regional', password: demoPassword };
  ({ token } = await ask<SignInReply>('/common/api/auth/login', credentials));

  const unitId = unitIds.grill;
  const query = { selectedAccountIds: [7001, 7002], searchText: poNumber, statuses: null };
  const { content } = await ask<ReceiptListPage>(`${receipts}/orders?unitId=${unitId}`, query);
  const row = content[0]!;
  const key = { unitId, receiptId: row.receiptId! };
  const lineOf = async (searchText: string) =>
    (await ask<ReceiptPage>(`${receipts}/receipt-products`, { ...key, searchText })).content[0]!;

  return {
    /** The receipt as the list has it. */
    row: { ...row, receiptId: key.receiptId },
    lineOf,
    async receive(product: string, receivedQuantity: number, receivedPrice?: number) {
      const { receiptItemId } = (await lineOf(product)).caseDetail!;
      await ask(`${receipts}/save-partially`, {
        ...key,
        itemsChanged: [{ receiptItemId, receivedQuantity, receivedPrice }],
      });
    },
    /** All cases of it. */
    async reject(product: string) {
      const { productId, caseDetail } = await lineOf(product);
      const { receiptItemId, receivedQuantity } = caseDetail!;
      const rejected = { rejectedQuantity: receivedQuantity, rejectionReasonId: 41 };
      const rejectedItems = [{ receiptItemId, receivedQuantity, ...rejected }];
      const form = new FormData();
      form.append('params', JSON.stringify({ ...key, productId, rejectedItems }));
      await ask(`${receipts}/rejectReceiptItems`, form);
    },
    async deleteLine(product: string) {
      const { caseDetail, eachDetail } = await lineOf(product);
      const receiptItemIds = [caseDetail, eachDetail].flatMap((item) => item?.receiptItemId ?? []);
      await ask(`${receipts}/receipt-items`, { ...key, receiptItemIds }, 'DELETE');
    },
    delete: () => ask(`${receipts}/delete`, key),
    close: () => ask(`${receipts}/close`, { ...key, receivedBy: 'Rhea Patel', addInInventory: false }),
  };
}
