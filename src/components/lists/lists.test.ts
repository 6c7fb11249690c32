import { byName, cleanListName, manageBody } from './lists';

test('lists stand by character code in lower case', () => {
  const names = ['Banana', '9 Days', null, 'apple', '10 Days'];
  const sorted = byName(names.map((productListName) => ({ productListName })));
  expect(sorted.map((list) => list.productListName)).toEqual([null, '10 Days', '9 Days', 'apple', 'Banana']);
});

test('a name keeps plain letters, digits and blanks', () => {
  expect(cleanListName(' Café #2! ')).toBe(' Caf 2 ');
});

test.each([
  { name: 'one kept, one left, one new', chosenIds: [3, 1], removed: [2] },
  { name: 'all left', chosenIds: [], removed: [1, 2] },
  { name: 'nothing touched', chosenIds: [1, 2], removed: [] },
])('filing a product: $name', ({ chosenIds, removed }) => {
  const lists = [1, 2, 3, 4].map((productListId) => ({ productListId, selected: productListId < 3 }));
  const quantities = { caseQuantity: '2.', eachQuantity: '' };
  expect(manageBody(7, 50, { lists, chosenIds, quantities })).toEqual({
    unitId: 7,
    productId: 50,
    addedShoppingListDetails: chosenIds.map((id) => ({
      productListId: id,
      productId: 50,
      caseQuantity: 2,
      eachQuantity: 0,
    })),
    removedShoppingListIds: removed,
  });
});
