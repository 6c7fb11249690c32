import { calculateTotal } from './details';

const weighed = { productId: 1, catchWeight: true, unitsPerCase: 10, casePrice: 4, eachPrice: 1 };

test.each([
  { name: 'its own weight', weight: { averageWeight: 2.5 }, form: 'phone', totals: [20, 0.75] },
  { name: 'the cases alone', weight: { caseDetail: { averageWeight: 3 } }, form: 'phone', totals: [24, 0] },
  {
    name: 'the cases for both',
    weight: { caseDetail: { averageWeight: 3 } },
    form: 'tablet',
    totals: [24, 0.9],
  },
  {
    name: 'the eaches for both',
    weight: { eachDetail: { averageWeight: 5 } },
    form: 'tablet',
    totals: [40, 1.5],
  },
] as const)('totals by weight: $name ($form)', ({ weight, form, totals }) => {
  const quantities = { caseQuantity: 2, eachQuantity: '3' };
  const total = (unit: 'cs' | 'ea') => calculateTotal({ ...weighed, ...weight }, unit, quantities, form);
  expect([total('cs'), total('ea')]).toEqual(totals);
});
