/*
 * Checks getProductRebate against the app's shared store, where the permission it asks for comes
 * from the signed-in user. The user stays in the store from one test to the next, so a test signs
 * in before it expects anything. The table covers the figures of a case, and the last test those
 * of an each, with and without the permission.
 */
import { saveUserDetails } from '#/store/dashboardActions';
import { store } from '#/store/store';

import { getProductRebate } from './rebate';

const user = { unitId: '7', unitName: 'North', unitCode: 'N', credentialId: 1 };
const signIn = (...permissions: string[]) => store.dispatch(saveUserDetails({ ...user, permissions }));

const both = { monetaryRebate: 1.5, formattedPercentageRebate: '5%' };
/**
 * Has no case fields at all, so read as a case both figures are undefined and the answer is null.
 */
const ofEach = { monetaryRebateSplit: 0.2, formattedPercentageRebateSplit: '' };

test.each([
  {
    name: 'an amount',
    rebate: { ...both, formattedPercentageRebate: '' },
    expected: { value: 1.5, type: 'monetryRebate' },
  },
  {
    name: 'a percentage',
    rebate: { ...both, monetaryRebate: null },
    expected: { value: '5%', type: 'percentageRebate' },
  },
  {
    name: 'a percentage beside an amount of 0',
    rebate: { ...both, monetaryRebate: 0 },
    expected: { value: '5%', type: 'percentageRebate' },
  },
  { name: 'both say nothing', rebate: both, expected: null },
  { name: 'an amount of 0', rebate: { monetaryRebate: 0, formattedPercentageRebate: '' }, expected: null },
  { name: 'off an each only', rebate: ofEach, expected: null },
  { name: 'none', rebate: undefined, expected: null },
])('the rebate on a case: $name', ({ rebate, expected }) => {
  signIn('SHOW_PRODUCT_REBATES');
  expect(getProductRebate('productRebateCase', rebate)).toEqual(expected);
});

test('the rebate on an each has figures of its own, and shows to those who may see it', () => {
  signIn('SHOW_PRODUCT_REBATES');
  expect(getProductRebate('productRebateSplit', ofEach)).toEqual({ value: 0.2, type: 'monetryRebate' });
  // Signing in again with an empty permission list turns the same figures from a rebate of 0.2
  // into null.
  signIn();
  expect(getProductRebate('productRebateSplit', ofEach)).toBeNull();
});
