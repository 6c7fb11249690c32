import type { Account, StoreBudgetWorkflow } from '#/api/accounts';
import type { Bulletin } from '#/api/announcements';
import type { CartSummary } from '#/api/cart';

const account: Account = {
  accountId: 1,
  accountName: 'Harbour Kitchen, food',
  accountCode: '77120',
  distributionCenterName: 'Northern warehouse',
  selected: true,
  displayAccount: true,
  ogrestrictedFlag: false,
  accountCutOffTimes: [
    {
      isCloseToCutoff: true,
      nextAvailableOrderDate: '2026-03-04T00:00:00',
      cutOffTimeAndZone: '4:00 PM EST',
      nextAvailableDeliveryDate: '2026-03-06T00:00:00',
    },
  ],
};
const accounts: Account[] = [
  account,
  { ...account, accountId: 2, accountName: 'Harbour Kitchen, paper', accountCutOffTimes: [] },
];

export const bulletins: Bulletin[] = [
  {
    id: 1,
    senderName: 'Purchasing',
    subject: 'Holiday deliveries',
    body: '<p>Orders for Thursday close on Tuesday.</p>',
    dateTimeCreated: '2026-03-01T12:00:00',
    unRead: true,
    priority: '1',
  },
];

const budget: StoreBudgetWorkflow = {
  workflowName: 'Weekly food budget',
  remainingBalance: 1249.5,
  remainingBalancetext: '$1,249.50',
  startDate: '2026-03-01',
  endDate: '2026-03-07',
  budgetSpent: 1250.5,
  budgetValue: 2500,
};

export const budgets: Readonly<Record<string, StoreBudgetWorkflow>> = {
  'half spent': budget,
  overdrawn: {
    ...budget,
    workflowName: 'Paper and cleaning',
    remainingBalance: -80.25,
    remainingBalancetext: '-$80.25',
    budgetSpent: 580.25,
    budgetValue: 500,
  },
  untouched: {
    ...budget,
    workflowName: 'Special events',
    remainingBalance: 0,
    remainingBalancetext: '$0.00',
    budgetSpent: 0,
    budgetValue: 0,
  },
  'longest text': {
    ...budget,
    workflowName: 'Everything that the harbour kitchen and both of its food trucks need for the summer',
    remainingBalancetext: '$12,345,678.90',
    budgetSpent: 12345678.9,
    budgetValue: 24691357.8,
  },
};

const cart: CartSummary = { itemCount: 12, totalPrice: 1284.25 };

/** Actions that fill what the headers read. */
export const answers = [
  { type: 'CHANGE_UNIT', payload: { unitId: 42, unitName: 'Harbour Kitchen', unitCode: '0042' } },
  { type: 'GET_ACCOUNTS_SUCCESS', payload: accounts },
  { type: 'GET_BULLETIN_SUCCESS', payload: bulletins },
  { type: 'GET_BUDGET_HEADER_SUCCESS', payload: Object.values(budgets) },
  { type: 'GET_CART_SUMMARY_SUCCESS', payload: cart },
];

/** The same requests, failed: the error's body stands where a list should be. */
export const failures = ['GET_ACCOUNTS', 'GET_BULLETIN', 'GET_BUDGET_HEADER', 'GET_CART_SUMMARY'].map(
  (stem) => ({ type: `${stem}_ERROR`, payload: { status: 500, message: 'Internal Server Error' } }),
);
