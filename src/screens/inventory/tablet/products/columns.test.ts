/*
 * Checks how a stored text is read and written back, and which titles the table shows, in which
 * order, for each mode and right.
 */
import { columnKeys, keysIn, storedText, tableColumns } from './columns';

test.each([
  {
    name: 'in the order of the chooser',
    text: 'price,lastInvQty,sequence',
    kept: 'sequence,lastInvQty,price',
  },
  { name: 'an unknown key is passed over', text: 'description,colour', kept: 'description' },
  { name: 'nothing stored gives all', text: null, kept: columnKeys.join(',') },
  { name: 'no known key gives all', text: '', kept: columnKeys.join(',') },
])('the stored columns: $name', ({ text, kept }) => expect(storedText(keysIn(text))).toBe(kept));

test.each([
  { mode: 'taking', mayCount: true, titles: 'Seq InvCount Price UOM LastInvQty' },
  { mode: 'taking', mayCount: false, titles: 'Seq Price UOM LastInvQty' },
  { mode: 'unassigned', mayCount: true, titles: 'Seq Price UOM LastInventoryQTY' },
] as const)('the table while $mode, with the right to count: $mayCount', ({ mode, mayCount, titles }) => {
  // The last quantity is asked for before the price but expected behind the unit, so this covers
  // the table's own order as well as the filter and the titles by mode.
  const columns = tableColumns(keysIn('sequence,invCount,lastInvQty,price,uom'), mode, mayCount);
  expect(columns.map(({ title }) => title).join(' ')).toBe(titles);
});
