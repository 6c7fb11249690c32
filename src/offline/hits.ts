import type { ProductPlace } from '#/api/inventory';
import { unitIdOf } from '#/store/signedIn';

import type { Db } from './db';
import { inOrBelow, productTextFilter } from './products';
import type { ProductRow } from './schema';
import { placeKey } from './unsent';

// A search can match thousands of rows: it reads what their order needs, and whole rows only as they are shown. Both
// reads reject when they fail, which is not "nothing found".

const hitColumns = [
  'productId',
  'classificationId',
  'sequenceNumber',
  'classificationIdHierarchy',
  'classificationNameHierarchy',
] as const satisfies readonly (keyof ProductRow)[];

export type Hit = Pick<ProductRow, (typeof hitColumns)[number]>;

/** In the whole unit (null), or in a level and all below it; as they are stored. */
export function findHits(db: Db, levelId: number | null, text: string): Promise<Hit[]> {
  const conditions = [
    ...(levelId === null ? [] : [inOrBelow(levelId)]),
    productTextFilter(text.toLowerCase()),
  ];
  return db.all<Hit>(
    `SELECT ${hitColumns.join(', ')} FROM product_details
     WHERE unitId = ? AND ${conditions.map(({ sql }) => sql).join(' AND ')} ORDER BY rowid`,
    [unitIdOf(), ...conditions.flatMap(({ values = [] }) => values)],
  );
}

/** The rows that the device still has, in the order of the places. */
export async function readPlaces(
  db: Db,
  places: readonly ProductPlace[],
  unitId = unitIdOf(),
): Promise<ProductRow[]> {
  // Inlined into the SQL: a statement takes only a limited number of parameters.
  const productIds = [...new Set(places.map(({ productId }) => Number(productId)))].join(', ');
  const rows = await db.all<ProductRow>(
    `SELECT * FROM product_details WHERE productId IN (${productIds}) AND unitId = ?`,
    [unitId],
  );
  const byPlace = new Map(rows.map((row) => [placeKey(row), row]));
  return places.flatMap((place) => byPlace.get(placeKey(place)) ?? []);
}
