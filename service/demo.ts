import type { Preference } from '#/api/signIn';

// The people, units and enterprises that all areas share. What belongs to one area alone stands in its own file.

type Enterprise = {
  id: number;
  code: string;
  storefront: string;
  /** The folder of its logo, below service/logos. */
  logo?: string;
  theme?: { primary: string; secondary: string; primarytext: string };
};

type DemoAccount = { id: number; name: string; code: string; center: string; hoursToCutOff: number };

export type Unit = {
  id: number;
  name: string;
  code: string;
  enterprise: Enterprise;
  /** Those that the user sees; each unit has a hidden one besides. */
  accounts: DemoAccount[];
  orderGuidesOnly?: boolean;
  /** Fiscal weeks are over whose inventory nobody has closed. */
  hasWeeksToClose?: boolean;
  /** How large its inventory is: one row for each place of a product. */
  inventoryRows: number;
};

export type User = {
  id: number;
  username: string;
  fullName: string;
  /** What the user is there to show; printed at the start. */
  about: string;
  rights: readonly string[];
  units: Unit[];
  language: string;
  preferences: Required<Preference>[];
  policyAccepted: boolean;
  /** Is asked for the contact details after a sign-in, until they are sent or declined. */
  reviewsContact: boolean;
  /** Has announcements that must be acknowledged before anything else. */
  hasUrgentNews: boolean;
};

/** Every demo user signs in with it. */
export const demoPassword = 'demo';

const inventoryRights = [
  'ACCESS_MOBILE_APP_INVENTORY_MODULE',
  'VIEW_INVENTORY_LIST',
  'MANAGE_INVENTORY_LIST',
  'MANAGE_CLASSIFICATIONS_FOR_UNIT_LEVEL',
  'MANAGE_OFF_CATALOG_ITEMS',
  'TAKE_INVENTORY',
  'CLOSE_INVENTORY',
];
const allRights = [
  ...inventoryRights,
  'ACCESS_MOBILE_APP_ORDERING_MODULE',
  'APPROVE_WORKFLOWS',
  'VIEW_ORDER_GUIDES',
  'VIEW_CATALOGS',
  'VIEW_PREVIOUS_ORDERS',
  'VIEW_TEMPLATE_FOR_UNITS',
  'MANAGE_TEMPLATE_FOR_UNITS',
  'ORDER_FROM_TEMPLATES',
  'ORDER_FROM_ORDER_GUIDE',
  'ORDER_FROM_CATALOG',
  'SHOW_PRODUCT_REBATES',
  'VIEW_BAR_CODES',
  'VIEW_RECEIPTS',
  'MANAGE_RECEIPTS',
  'CLOSE_RECEIPTS',
];

const harbour: Enterprise = {
  id: 310,
  code: 'HARBOUR',
  storefront: 'TAVOR',
  logo: 'harbour',
  theme: { primary: '#00565B', secondary: '#4A9894', primarytext: '#FFFFFF' },
};
const northfield: Enterprise = { id: 420, code: 'NORTHFIELD', storefront: 'VANTOR' };

/** Made anew for each service, since its requests change it. */
export function demoData() {
  const grill: Unit = {
    id: 1101,
    name: 'Harbour Grill',
    code: 'HG-01',
    enterprise: harbour,
    inventoryRows: 2400,
    accounts: [
      { id: 7001, name: 'Coastline Foods', code: 'CF-2210', center: 'Eastport', hoursToCutOff: 1 },
      { id: 7002, name: 'Greenline Produce', code: 'GP-118', center: 'Mill Valley', hoursToCutOff: 50 },
    ],
  };
  const kiosk: Unit = {
    id: 1102,
    name: 'Pier Kiosk',
    code: 'PK-02',
    enterprise: harbour,
    inventoryRows: 45,
    accounts: [{ id: 7003, name: 'Coastline Foods', code: 'CF-2211', center: 'Eastport', hoursToCutOff: 26 }],
    orderGuidesOnly: true,
  };
  const residence: Unit = {
    id: 2201,
    name: 'Résidence Bellerive',
    code: 'RB-11',
    enterprise: northfield,
    inventoryRows: 300,
    accounts: [
      { id: 7004, name: 'Aliments Côté', code: 'AC-77', center: 'Trois-Rivières', hoursToCutOff: 30 },
    ],
  };
  const school: Unit = {
    id: 2202,
    name: 'Northfield School Kitchen',
    code: 'NS-12',
    enterprise: northfield,
    inventoryRows: 120,
    accounts: [{ id: 7005, name: 'Prairie Wholesale', code: 'PW-5', center: 'Westgate', hoursToCutOff: 30 }],
  };

  const depot: Unit = {
    id: 2203,
    name: 'Northfield Depot',
    code: 'ND-20',
    enterprise: northfield,
    inventoryRows: 20_000,
    accounts: [{ id: 7006, name: 'Prairie Wholesale', code: 'PW-9', center: 'Westgate', hoursToCutOff: 30 }],
  };

  const campus: Unit = {
    ...school,
    id: 2204,
    name: 'Northfield Campus Café',
    code: 'NC-21',
    accounts: [{ ...school.accounts[0]!, id: 7007 }],
    hasWeeksToClose: true,
  };

  const halls = Array.from({ length: 30 }, (_, index): Unit => ({
    ...school,
    id: 2301 + index,
    name: `${['Ashgrove', 'Birchwood', 'Cedar Hill', 'Elmfield', 'Lakeside'][index % 5]} Dining Hall ${1 + Math.floor(index / 5)}`,
    code: `DH-${101 + index}`,
    accounts: [{ ...school.accounts[0]!, id: 7101 + index }],
  }));

  const users: User[] = [];
  const add = (
    username: string,
    fullName: string,
    about: string,
    units: Unit[],
    more: Partial<
      Pick<
        User,
        'rights' | 'language' | 'preferences' | 'policyAccepted' | 'reviewsContact' | 'hasUrgentNews'
      >
    > = {},
  ) =>
    users.push({
      id: users.length + 1,
      username,
      fullName,
      about,
      units,
      rights: allRights,
      language: 'en-US',
      preferences: [],
      policyAccepted: true,
      reviewsContact: false,
      hasUrgentNews: false,
      ...more,
    });
  add('manager', 'Mara Lindqvist', 'one unit, every right', [grill]);
  add('counter', 'Cal Okafor', 'one unit, inventory only', [grill], { rights: inventoryRights });
  add('buyer', 'Bea Santos', 'one unit that orders from order guides only', [kiosk]);
  add('french', 'Hélène Côté', 'one unit, in French', [residence], { language: 'fr-CA' });
  add('newcomer', 'Nia Brandt', 'has yet to accept the privacy policy', [school], { policyAccepted: false });
  add('regional', 'Rhea Patel', 'several units, one of them primary', [grill, kiosk, school], {
    preferences: [{ id: 1, prefName: 'primaryUnitId', prefValue: grill.id, status: 1 }],
  });
  add('relief', 'Ron Visser', 'several units, none of them primary', [grill, kiosk, school]);
  add('district', 'Dora Lund', 'more units than one page holds', [school, ...halls]);
  add('depot', 'Dana Kowalski', 'one unit with 20,000 inventory rows', [depot]);

  add('reviewer', 'Reza Amari', 'reviews contact details, and has weeks to close', [campus], {
    reviewsContact: true,
  });

  add('cook', 'Carla Rossi', 'must acknowledge two announcements', [grill], { hasUrgentNews: true });

  add('trainee', 'Theo Marsh', 'may count and add off-catalog items, but arrange nothing', [school], {
    rights: [
      'ACCESS_MOBILE_APP_INVENTORY_MODULE',
      'VIEW_INVENTORY_LIST',
      'TAKE_INVENTORY',
      'MANAGE_OFF_CATALOG_ITEMS',
    ],
  });
  add('auditor', 'Aiko Brennan', 'may look at the inventory, and nothing else', [school], {
    rights: ['ACCESS_MOBILE_APP_INVENTORY_MODULE', 'VIEW_INVENTORY_LIST'],
  });

  return { users, units: [grill, kiosk, residence, school, depot, campus, ...halls] };
}
export type DemoData = ReturnType<typeof demoData>;
