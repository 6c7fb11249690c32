import { product } from '../../test/heldService';
import { openDb } from './db';
import { updateProductCaseCount } from './products';
import { replaceInventory } from './replaceInventory';
import { checkDatabaseVersion } from './schema';

const db = openDb();

const write = (sku: string, isWanted?: () => boolean, twice: number[] = []) => {
  const uncounted = { classificationId: 5, caseInventoryCount: null, eachInventoryCount: null };
  const productIds = Array.from({ length: 2000 }, (_, productId) => productId);
  const products = [...productIds, ...twice].map((productId) => ({
    ...product({ ...uncounted, productId, sequenceNumber: productId }),
    sku,
  }));
  return replaceInventory(
    db,
    7,
    { locations: [], products },
    { confirmed: [], isGone: () => false, isWanted },
  );
};
const copies = () =>
  db.all('SELECT sku, total(caseInventoryCount) AS cases FROM product_details GROUP BY sku');

beforeEach(async () => {
  await checkDatabaseVersion();
  await db.run('DELETE FROM product_details');
  await write('old');
});

test('a count is stored while a new copy is still being written, and passes into it', async () => {
  let begin = () => {};
  const begun = new Promise<void>((resolve) => (begin = resolve));
  const writing = write('new', () => {
    begin();
    return true;
  });
  await begun;
  await updateProductCaseCount(db, 0, 3, 'cs', 1, 5, 7);
  expect(await copies()).toEqual([{ sku: 'old', cases: 3 }]);
  await writing;
  expect(await copies()).toEqual([{ sku: 'new', cases: 3 }]);
});

test('a copy that becomes out of date with its last rows is not put in place', async () => {
  let questions = 0;
  await write('old', () => ++questions > 0);
  await write('new', () => --questions > 0);
  expect(await copies()).toEqual([{ sku: 'old', cases: 0 }]);
});

test('a product that two pages hold costs no other its place', async () => {
  await write('new', undefined, [0, 1999]);
  expect(await db.all('SELECT count(*) AS rows FROM product_details')).toEqual([{ rows: 2000 }]);
});
