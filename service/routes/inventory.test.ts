/*
 * Tests the inventory through real requests: downloading, counting, moving products between
 * locations, and renaming or deleting locations. Before each test a new service is made and the
 * manager is logged in, so changes do not reach the next test. Most tests follow one pattern:
 * download everything, send a change, download again and compare. The numbers they expect rest on
 * the demo data, with 2400 rows for unit 1101.
 */
import type { InventoryProduct, InventoryProductPage, LocationNode } from '../../src/api/inventory';

import { createService } from '../service';

/**
 * Set anew before each test and bound to that test's service and token.
 */
let send: <Reply = unknown>(method: string, path: string, body?: unknown) => Promise<Reply>;
/**
 * The id of the week that the tests work in. Some also use week + 1 as another week, so that id
 * must exist too.
 */
let week: number;

/**
 * Classification 0 stands for products that have no location yet.
 */
const isUnassigned = ({ classificationId }: InventoryProduct) => classificationId === 0;

/** The whole copy, as the app downloads it. */
async function download(fiscalInventoryId = week) {
  const selectedAccountIds = [7001, 7002, 11010];
  const products: InventoryProduct[] = [];
  // Asks for page after page until one says that it is the last. With 2000 rows to a page, 2400
  // rows take more than one round, so the paging is tested along the way.
  for (let page = 0, last = false; !last; page++) {
    const query = `unitId=1101&page=${page}&size=2000&fiscalInventoryId=${fiscalInventoryId}&classificationId=`;
    const path = `/inventory/v1/api/inventory/productsWithAccounts?${query}`;
    const answer = await send<InventoryProductPage>('POST', path, { selectedAccountIds });
    products.push(...answer.content);
    last = answer.last === true;
  }
  const body = { unitId: 1101, selectedAccountIds, fiscalInventoryId };
  const tree = await send<LocationNode[]>(
    'POST',
    '/company/v1/api/companies/unitLocationSummaryUsingAccounts',
    body,
  );
  return {
    products,
    tree,
    all: tree.flatMap(function flat(node): LocationNode[] {
      // Puts each node before those below it, so that find can reach a location at any depth and
      // takes the first one of that name.
      return [node, ...(node.children ?? []).flatMap(flat)];
    }),
  };
}

beforeEach(async () => {
  const service = createService();
  let token = '';
  send = async (method, path, body) => {
    // Read at each call and not once: the login goes out with an empty token, and later calls
    // carry the one that it returned.
    const headers = { 'X-Authorization': `Bearer ${token}` };
    const answer = await service.request(path, {
      method,
      headers,
      body: body ? JSON.stringify(body) : undefined,
    });
    // The status is not looked at. A refused request comes back as its body, which is why the
    // tests recognise a refusal by its message.
    return answer.json();
  };
  ({ token } = await send<{ token: string }>('POST', '/common/api/auth/login', {
    username: 'manager',
    password: 'demo',
  }));
  const weeks = await send<{ fiscalInventoryId: number }[]>(
    'GET',
    '/inventory/v1/api/inventory/fiscalWeekDates?unitId=1101',
  );
  // Takes the second week in the list.
  week = weeks[1]!.fiscalInventoryId;
});

test('every product stands once in a place, and the totals of the tree are those of the products', async () => {
  const { products, tree } = await download();
  expect(products).toHaveLength(2400);
  // A product may stand in several places, so a row is known by product and place together. The
  // next check proves that such products exist: there are fewer product ids than rows.
  expect(new Set(products.map((one) => `${one.productId}/${one.classificationId}`)).size).toBe(2400);
  expect(new Set(products.map((one) => one.productId)).size).toBeLessThan(2400);
  // Adds up the top nodes only. Their numbers already include the levels below, and adding all
  // nodes would count products more than once.
  const sum = (value: (node: LocationNode) => number) => tree.reduce((total, node) => total + value(node), 0);
  expect(sum((node) => node.productProgressTarget)).toBe(2400);
  // A row counts as done once either number is filled in. Zero is a count; only null means not
  // counted.
  expect(sum((node) => node.productProgressCurrent)).toBe(
    products.filter((one) => one.caseInventoryCount !== null || one.eachInventoryCount !== null).length,
  );
});

test('counts belong to the week that they are sent for', async () => {
  const [first] = (await download()).products;
  const { productId, classificationId } = first!;
  const counted = { productId, classificationId, caseInventoryCount: 77, eachInventoryCount: 0 };
  const path = `/inventory/v1/api/inventory/updateInventory?unitId=1101&lastSyncUnixTimestamp=1&fiscalInventoryId=${week}`;
  // The reply repeats the counts without timestamp and sequence, and toEqual would fail on any
  // extra field.
  expect(await send('POST', path, [{ ...counted, unixTimestamp: 1, sequence: 4 }])).toEqual([counted]);
  // What is sent as sequence comes back as sequenceNumber.
  expect((await download()).products[0]).toMatchObject({ ...counted, sequenceNumber: 4 });
  // The same row in the other week must still be uncounted.
  expect((await download(week + 1)).products[0]).toMatchObject({ caseInventoryCount: null });
});

test('a moved product adds its counts to what is there; a deleted location takes everything below it along', async () => {
  const { products, all } = await download();
  const cooler = all.find(({ classificationName }) => classificationName === 'Walk-in cooler')!;
  const shelf = all.find(({ classificationName }) => classificationName === 'Top shelf')!;
  const { productId } = products.find(isUnassigned)!;
  const move = (target: number) =>
    `/inventory/v1/api/inventory/moveInventoryItem?unitId=1101&targetClassificationId=${target}&fiscalInventoryId=${week}`;
  const row = {
    productId,
    classificationId: 0,
    caseInventoryCount: 3,
    eachInventoryCount: null,
    unixTimestamp: '1',
  };
  await send('POST', move(shelf.classificationId), [row]);
  // One row is expected, not two: the product has left Unassigned and arrived on the shelf with
  // its three cases.
  expect((await download()).products.filter((one) => one.productId === productId)).toMatchObject([
    { classificationId: shelf.classificationId, caseInventoryCount: 3, eachInventoryCount: null },
  ]);
  // The same request again is refused, because the product no longer has a row in Unassigned to
  // move from.
  expect(await send('POST', move(shelf.classificationId), [row])).toHaveProperty('message');

  const path = `/company/v1/api/companies/unitlocation/location?unitId=1101&classificationId=${cooler.classificationId}`;
  await send('DELETE', path);
  const after = await download();
  expect(after.all.map(({ classificationName }) => classificationName)).not.toContain('Top shelf');
  // The cooler's total was taken before the move and includes the levels below it. The shelf lies
  // in the cooler and had gained one product since, hence the further 1. The rows are gone
  // altogether and do not fall back to Unassigned.
  expect(after.products).toHaveLength(2400 - cooler.productProgressTarget - 1);
});

test('a moved product takes the counts of other weeks along', async () => {
  const { products, all } = await download();
  const { productId } = products.find(isUnassigned)!;
  const target = all.find(({ classificationName }) => classificationName === 'Terrace')!.classificationId;
  const row = { productId, classificationId: 0, caseInventoryCount: 3, eachInventoryCount: null };
  const path = '/inventory/v1/api/inventory';
  // Counts 8 cases for the other week, while the product is still in Unassigned.
  await send('POST', `${path}/updateInventory?unitId=1101&fiscalInventoryId=${week + 1}`, [
    { ...row, caseInventoryCount: 8 },
  ]);
  await send(
    'POST',
    `${path}/moveInventoryItem?unitId=1101&targetClassificationId=${target}&fiscalInventoryId=${week}`,
    [row],
  );
  // The move was sent for week with 3 cases. The other week must show its own 8 at the new place,
  // so the count comes from what was stored there and not from the request.
  expect((await download(week + 1)).products.filter((one) => one.productId === productId)).toMatchObject([
    { classificationId: target, caseInventoryCount: 8 },
  ]);
});

test('the products in and below a renamed level carry its new name', async () => {
  const { classificationId } = (await download()).all.find(
    ({ classificationName }) => classificationName === 'Dairy',
  )!;
  const body = { classificationId, classificationName: 'Milk', classificationSequence: 1 };
  await send('PUT', '/company/v1/api/companies/unitlocation/location?unitId=1101', body);
  const names = (await download()).products.flatMap((one) => [
    one.classificationName,
    one.classificationNameHierarchy,
  ]);
  // A product carries the name of its own level and the path down to it, joined by ">". The second
  // name shows that a product below the renamed level has changed as well.
  expect(names).toEqual(expect.arrayContaining(['Milk', 'Walk-in cooler>Milk>Top shelf']));
  // Joined into one text so that the old name is also found inside a path.
  expect(names.join()).not.toContain('Dairy');
});

test('a move leaves the rest, Unassigned takes all counts, and one missing row refuses the whole list', async () => {
  const { products } = await download();
  // A row with exactly three cases in a real location, so that one case can move and two stay
  // behind.
  const source = products.find((one) => one.caseInventoryCount === 3 && one.classificationId !== 0)!;
  const { productId, classificationId } = source;
  const terrace = (await download()).all.find(
    (one) => one.classificationName === 'Terrace',
  )!.classificationId;
  const row = {
    productId,
    classificationId,
    caseInventoryCount: 1,
    eachInventoryCount: 0,
    fiscalInventoryId: week,
  };
  const move = (target: number, rows: object[]) =>
    send(
      'POST',
      `/inventory/v1/api/inventory/moveInventoryItem?unitId=1101&targetClassificationId=${target}&fiscalInventoryId=${week}`,
      rows,
    );
  // The product's rows as pairs of place and cases, in the order of the download.
  const cases = async () =>
    (await download()).products.flatMap((one) =>
      one.productId === productId ? [[one.classificationId, one.caseInventoryCount]] : [],
    );

  // The first row is valid and the second names a product that is not there. Had the first been
  // applied all the same, the next move would leave 1 and 2 cases instead of the expected 2 and 1.
  expect(await move(terrace, [row, { ...row, productId: 1 }])).toHaveProperty('message');
  await move(terrace, [row]);
  expect(await cases()).toEqual([
    [classificationId, 2],
    [terrace, 1],
  ]);
  // The request says 0 cases, yet both remaining cases go to Unassigned and the row at the source
  // disappears. The case on the terrace is left alone.
  await move(0, [{ ...row, caseInventoryCount: 0 }]);
  expect(await cases()).toEqual([
    [terrace, 1],
    [0, 2],
  ]);
});
