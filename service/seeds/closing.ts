import { unitIds } from '../demo';
import { products } from '../model/catalog';
import { daysFromNow } from '../model/format';
import type { ShortLine } from '../model/lists';
import type { Product } from '../model/product';
import { addReceipt, receiveAll } from '../model/receipts';
import { nextId, Receipt, Site } from '../model/site';
import type { Seed } from '../model/world';
import { demoPhotos } from './photos';
import { dueOrder } from './receiving';

// Receipts of which everything has been received, so that they can be closed.

export const demoClosing: Seed = (site) => {
  const { venison, milk, butter, oliveOil, cheddar, chicken, peas } = products;
  if (site.unit.id === unitIds.grill) {
    const ready = received(site, 'PO-READY', [
      [venison, 2],
      [milk, 4, 2],
      [butter, 3],
      [oliveOil, 6],
      [cheddar, 2, 3],
    ]);
    ready.lines.find(({ product }) => product === butter)!.cases!.received = 2.5;

    const simple = received(site, 'PO-SIMPLE', [
      [milk, 2],
      [chicken, 5],
      [peas, 3],
    ]);
    simple.invoiceNumber = 'INV-4471';
    rejectOne(site, simple, chicken, 'Damaged', 3);
    rejectOne(site, simple, peas, 'Wrong temperature', 10);
  }
  if (site.unit.id === unitIds.inn || site.unit.id === unitIds.lodge)
    received(site, 'PO-READY', [
      [milk, 4, 2],
      [butter, 3],
      [cheddar, 2, 3],
    ]);
};

function received(site: Site, poNumber: string, lines: readonly ShortLine[]): Receipt {
  const order = dueOrder(site, poNumber, lines, { deliveryDate: daysFromNow(-2) });
  return receiveAll(addReceipt(site, { order }));
}

function rejectOne(site: Site, { lines }: Receipt, product: Product, reason: string, photos: number) {
  const line = lines.find((one) => one.product === product)!;
  line.cases!.rejection = { id: nextId(site, 'rejection'), quantity: 1, reason, note: 'See the pictures.' };
  line.photos = demoPhotos(site, photos);
}
