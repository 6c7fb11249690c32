import type { Id } from '#/api/endpoint';
import { StringConstant } from '#/foundation/codes';
import { getJson, storeItem } from '#/foundation/storage';
import { unitIdOf } from '#/store/signedIn';
import { store } from '#/store/store';

// The service's search learns of a new barcode only after some minutes. Until then the device remembers its product.

type Assignment = {
  productId: Id;
  barcode: string;
  /** User, unit and barcode. */
  credentialId_barcode: string;
  timestamp: string;
};

type BarcodeSearch =
  | { type: typeof StringConstant.NormalSearch; productId: null }
  | { type: typeof StringConstant.CacheSearch; productId: Id };

const memory = 5 * 60_000;

/** How to search for a barcode: by itself, or by the product that it was just assigned to. */
export async function getAssignedBarcodeProduct(barcode: string): Promise<BarcodeSearch> {
  const stored = await assignments();
  const found = stored.find((one) => one.credentialId_barcode === keyOf(barcode));
  if (found && Date.now() - Date.parse(found.timestamp) <= memory)
    return { type: StringConstant.CacheSearch, productId: found.productId };
  if (found) await keep(stored.filter((one) => one.barcode !== barcode));
  return { type: StringConstant.NormalSearch, productId: null };
}

export async function saveAssignedBarcode(barcode: string, productId: Id): Promise<void> {
  const timestamp = new Date().toISOString();
  const added = { productId, barcode, credentialId_barcode: keyOf(barcode), timestamp };
  await keep([...(await assignments()), added]);
}

const assignments = async () => (await getJson<Assignment[]>('assignedBarcodes')) ?? [];
const keep = (stored: Assignment[]) => storeItem('assignedBarcodes', JSON.stringify(stored));

function keyOf(barcode: string): string {
  const { userDetails } = store.getState().dashBoardReducer;
  return [userDetails?.credentialId, unitIdOf(), barcode].join('_');
}
