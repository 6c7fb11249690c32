import { defaultDatabaseDirectory, openDatabaseAsync } from 'expo-sqlite';
import fs from 'node:fs';
import path from 'node:path';

import type { LocationNode } from '#/api/inventory';
import { replaceInventory } from '#/offline/replaceInventory';
import { inGroups, openDb } from '#/offline/db';
import { groupSize } from '#/offline/products';
import { checkDatabaseVersion, insertSql, productColumns, ProductRow, schemaDetails } from '#/offline/schema';
import { finishTotals, recordCount } from '#/offline/recordCount';
import { changeUnit } from '#/store/inventoryActions';
import { store } from '#/store/store';

import { demoData, unitIds } from '../service/demo';
import { demoInventory, Level } from '../service/model/inventoryData';

// npm run bench: how long the device's inventory takes with 20,000 rows, on a real SQLite under Node.

const unitId = 7;
const { levels, articles } = demoInventory(demoData().units.find(({ id }) => id === unitIds.depot)!);
const products = articles.map(({ accountId: _accountId, ...product }) => product);
const rows = products.map((product) => ({
  ...product,
  productAttributeList: null,
  unitId,
  unixTimeStamp: 0,
}));
const names = Object.keys(productColumns) as (keyof ProductRow)[];
const db = openDb();

test('20,000 rows', async () => {
  await checkDatabaseVersion();
  store.dispatch(changeUnit({ unitId, unitName: '', unitCode: '' }));
  const locations = treeOf(levels);
  const write = () =>
    replaceInventory(db, unitId, { locations, products }, { confirmed: [], isGone: () => false });

  const bare: number[] = [];
  const own: number[] = [];
  for (let round = 0; round < 5; round++) {
    bare.push(await writeBare());
    await db.run('DELETE FROM product_details');
    own.push(await timed(write));
  }
  const ratio = median(own) / median(bare);
  print('bare inserts by the same library', median(bare));
  print('a downloaded inventory', median(own), `${ratio.toFixed(2)} times as long, at most 1.5`);

  const waits = await countsDuring(write);
  const longestWait = Math.max(...waits);
  print(`the longest wait of ${waits.length} counts meanwhile`, longestWait, 'under 100 ms');

  const level = levels[1]!.id; // 2,000 products
  const count = async () => {
    const row = products.find(({ classificationId }) => classificationId === level)!;
    await recordCount({ ...row, unitId }, 'cs', 3, 'tablet');
    await finishTotals();
  };
  const countTime = await typical(count);
  print('a count with its roll-up', countTime, 'at most 50 ms');

  expect(longestWait).toBeLessThan(100);
  expect(ratio).toBeLessThanOrEqual(1.5);
  expect(countTime).toBeLessThan(50);
}, 120_000);

/** Counts one product after another, without a break, while a copy replaces a full one. Gives the time of each count. */
async function countsDuring(write: () => Promise<void>): Promise<number[]> {
  let isWritten = false;
  void write().finally(() => (isWritten = true));
  const times: number[] = [];
  while (!isWritten)
    times.push(await timed(() => recordCount({ ...products[times.length]!, unitId }, 'cs', 3, 'phoneList')));
  await finishTotals();
  return times;
}

/** The same rows by the same statements, in one transaction, into a new file. */
async function writeBare(): Promise<number> {
  const database = await openDatabaseAsync('bare.db');
  await database.execAsync(schemaDetails.createTables[0]);
  const start = performance.now();
  await database.execAsync('BEGIN');
  for (const group of inGroups(rows, groupSize))
    await database.runAsync(
      insertSql('product_details', productColumns, group.length),
      group.flatMap((row) => names.map((name) => row[name])),
    );
  await database.execAsync('COMMIT');
  const time = performance.now() - start;
  await database.closeAsync();
  fs.rmSync(path.join(defaultDatabaseDirectory, 'bare.db'));
  return time;
}

const treeOf = (all: readonly Level[], parent: number | null = null): LocationNode[] =>
  all
    .filter(({ parentId }) => parentId === parent)
    .map(({ id, name, sequence, isLeaf }) => ({
      classificationId: id,
      classificationName: name,
      sequence,
      inventoryStatus: 1,
      itemsCost: 0,
      itemsCount: 0,
      productProgressCurrent: 0,
      productProgressTarget: 0,
      childClassificationCount: 0,
      children: isLeaf ? null : treeOf(all, id),
    }));

async function timed(work: () => Promise<unknown>): Promise<number> {
  const start = performance.now();
  await work();
  return performance.now() - start;
}

async function typical(work: () => Promise<unknown>): Promise<number> {
  const times: number[] = [];
  for (let round = 0; round < 15; round++) times.push(await timed(work));
  return median(times);
}

const median = (times: readonly number[]) => [...times].sort((one, other) => one - other)[times.length >> 1]!;

const print = (what: string, time: number, note = '') =>
  process.stdout.write(`${what.padEnd(48)}${time.toFixed(1).padStart(8)} ms  ${note}\n`);
