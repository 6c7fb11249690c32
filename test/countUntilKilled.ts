import fs from 'node:fs';

import { replaceInventory } from '#/offline/replaceInventory';
import { openDb } from '#/offline/db';
import { checkDatabaseVersion, ProductRow } from '#/offline/schema';
import { recordCount } from '#/offline/recordCount';

import { product } from './heldService';

// Runs in a process of its own, which `src/offline/kill.test.ts` kills: counts, and tells in a file of each count once it
// is confirmed, while new copies of the inventory arrive again and again.

const rows = 400;
const unitId = 7;

test('counts until it is killed', async () => {
  const db = openDb();
  await checkDatabaseVersion();
  const report = fs.openSync(process.env.KILL_TEST_REPORT!, 'a');
  const [latest] = await db.all<{ name: string | null }>(
    'SELECT max(productDescription) AS name FROM product_details',
  );
  let copy = Number(latest?.name ?? 0);

  async function download() {
    copy += 1;
    const products = Array.from({ length: rows }, (_, index) => ({
      ...product({
        productId: index,
        classificationId: 5,
        caseInventoryCount: null,
        eachInventoryCount: null,
        sequenceNumber: index,
      }),
      productDescription: String(copy).padStart(6, '0'),
    }));
    await replaceInventory(db, unitId, { locations: [], products }, { confirmed: [], isGone: () => false });
  }

  await download();
  const counts = new Map(
    (await db.all<ProductRow>('SELECT * FROM product_details')).map((row) => [
      row.productId,
      row.caseInventoryCount ?? 0,
    ]),
  );
  for (let step = 0; ; step++) {
    const downloading = step % 4 === 0 ? download() : null;
    const productId = (step * 7) % 50;
    const value = (counts.get(productId) ?? 0) + 1;
    if (!(await recordCount({ productId, classificationId: 5, unitId }, 'cs', value, 'search')))
      throw new Error(`The count of ${productId} was refused`);
    counts.set(productId, value);
    fs.writeSync(report, `${productId} ${value}\n`);
    await downloading;
  }
}, 120_000);
