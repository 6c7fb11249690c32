import type { Preference } from '#/api/signIn';

// The people, units and enterprises that all areas share. What belongs to one area alone stands in its own file.

type Enterprise = {
  id: number;
  code: string;
  storefront: string;
  /** The folder of its logo, below service/logos. */
  logo?: string;
  theme?: { primary: string; secondary: string; primarytext: string };
  hasFiscalPeriods: boolean;
  hidesEaches: boolean;
  /** Otherwise a catch weight is counted by the piece. */
  countsByWeight: boolean;
};

/** An account bears the name of its distributor. */
export type Account = {
  id: number;
  name: string;
  code: string;
  distributorId: number;
  center: string;
  centerId: number;
  centerCode: string;
  /** What it sells. */
  range: 'everything' | 'groceries' | 'produce' | 'own';
  hoursToCutOff: number;
};

export type Unit = {
  id: number;
  name: string;
  code: string;
  enterprise: Enterprise;
  /** Those that the user sees; each unit has a hidden one besides. */
  accounts: Account[];
  orderGuidesOnly?: boolean;
  /** Fiscal weeks are over whose inventory nobody has closed. */
  hasWeeksToClose?: boolean;
  allWeeksClosed?: boolean;
  /** Its inventory has no schedule and was never closed. */
  isNeverClosed?: boolean;
  /** Its checkout follows a cart that has changed, in place of forgetting the card. */
  keepsCheckout?: boolean;
  /** It has no locations, lists, orders or deliveries: no seed is called for it. */
  isEmpty?: boolean;
  /** How large its inventory is, one row for each place of a product. Its catalog is at least as large. */
  inventoryRows: number;
  /** The user names of those for whom its orders wait. They need not work there. */
  approvers: readonly string[];
};

/** The hidden account, which holds the unit's off-catalog items. */
export const ownAccountOf = ({ id, name, code }: Unit): Account => ({
  id: id * 10,
  name: 'Own articles',
  code: 'OWN',
  distributorId: id,
  center: name,
  centerId: id,
  centerCode: code,
  range: 'own',
  hoursToCutOff: 0,
});

export const unitIds = {
  grill: 1101,
  kiosk: 1102,
  residence: 2201,
  school: 2202,
  depot: 2203,
  campus: 2204,
  annex: 2205,
  lodge: 2206,
  inn: 3301,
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

const usual = { hasFiscalPeriods: true, hidesEaches: false, countsByWeight: true };
const harbour: Enterprise = {
  ...usual,
  id: 310,
  code: 'HARBOUR',
  storefront: 'TAVOR',
  logo: 'harbour',
  theme: { primary: '#00565B', secondary: '#4A9894', primarytext: '#FFFFFF' },
};
const northfield: Enterprise = { ...usual, id: 420, code: 'NORTHFIELD', storefront: 'VANTOR' };
const lakeview: Enterprise = {
  id: 530,
  code: 'LAKEVIEW',
  storefront: 'VANTOR',
  hasFiscalPeriods: false,
  hidesEaches: true,
  countsByWeight: false,
};

const distributor = (distributorId: number, name: string, center: string, centerCode: string) =>
  ({
    distributorId,
    name,
    center,
    centerId: distributorId * 10 + 1,
    centerCode,
    range: 'everything',
    hoursToCutOff: 30,
  }) as const;
const coastline = distributor(81, 'Coastline Foods', 'Eastport', 'EP');
const greenline = distributor(82, 'Greenline Produce', 'Mill Valley', 'MV');
const cote = distributor(83, 'Aliments Côté', 'Trois-Rivières', 'TR');
const prairie = distributor(84, 'Prairie Wholesale', 'Westgate', 'WG');

/** Made anew for each service, since its requests change it. */
export function demoData() {
  const harbourApprovers = ['manager', 'regional', 'relief', 'cook'];
  const grill: Unit = {
    id: unitIds.grill,
    name: 'Harbour Grill',
    code: 'HG-01',
    enterprise: harbour,
    inventoryRows: 2400,
    approvers: harbourApprovers,
    accounts: [
      { ...coastline, id: 7001, code: 'CF-2210', range: 'groceries', hoursToCutOff: 1 },
      { ...greenline, id: 7002, code: 'GP-118', range: 'produce', hoursToCutOff: 50 },
    ],
  };
  const kiosk: Unit = {
    id: unitIds.kiosk,
    name: 'Pier Kiosk',
    code: 'PK-02',
    enterprise: harbour,
    inventoryRows: 45,
    approvers: harbourApprovers,
    accounts: [{ ...coastline, id: 7003, code: 'CF-2211', hoursToCutOff: 26 }],
    orderGuidesOnly: true,
  };
  const residence: Unit = {
    id: unitIds.residence,
    name: 'Résidence Bellerive',
    code: 'RB-11',
    enterprise: northfield,
    inventoryRows: 300,
    approvers: ['french'],
    accounts: [{ ...cote, id: 7004, code: 'AC-77' }],
  };
  const school: Unit = {
    id: unitIds.school,
    name: 'Northfield School Kitchen',
    code: 'NS-12',
    enterprise: northfield,
    inventoryRows: 120,
    approvers: ['newcomer'],
    accounts: [{ ...prairie, id: 7005, code: 'PW-5' }],
  };

  const depot: Unit = {
    id: unitIds.depot,
    name: 'Northfield Depot',
    code: 'ND-20',
    enterprise: northfield,
    inventoryRows: 20_000,
    approvers: ['depot'],
    accounts: [{ ...prairie, id: 7006, code: 'PW-9' }],
  };

  const campus: Unit = {
    ...school,
    id: unitIds.campus,
    name: 'Northfield Campus Café',
    code: 'NC-21',
    accounts: [{ ...school.accounts[0]!, id: 7007 }],
    approvers: ['reviewer'],
    hasWeeksToClose: true,
  };

  const like = (id: number, name: string, code: string, accountId: number, approver: string): Unit => ({
    ...school,
    id,
    name,
    code,
    accounts: [{ ...school.accounts[0]!, id: accountId }],
    approvers: [approver],
  });
  const annex: Unit = {
    ...like(unitIds.annex, 'Northfield Annex', 'NA-22', 7008, 'opener'),
    inventoryRows: 0,
    isEmpty: true,
    isNeverClosed: true,
  };
  const lodge: Unit = {
    ...like(unitIds.lodge, 'Northfield Lodge', 'NL-23', 7009, 'bookkeeper'),
    allWeeksClosed: true,
  };
  const inn: Unit = {
    ...like(unitIds.inn, 'Lakeview Inn', 'LI-01', 7010, 'innkeeper'),
    enterprise: lakeview,
    isNeverClosed: true,
    keepsCheckout: true,
  };

  const halls = Array.from({ length: 30 }, (_, index): Unit => ({
    ...school,
    id: 2301 + index,
    name: `${['Ashgrove', 'Birchwood', 'Cedar Hill', 'Elmfield', 'Lakeside'][index % 5]} Dining Hall ${1 + Math.floor(index / 5)}`,
    code: `DH-${101 + index}`,
    accounts: [{ ...school.accounts[0]!, id: 7101 + index }],
    approvers: ['district'],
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
  add('arranger', 'Arne Solberg', 'may manage levels, and nothing else', [school], {
    rights: [
      'ACCESS_MOBILE_APP_INVENTORY_MODULE',
      'VIEW_INVENTORY_LIST',
      'MANAGE_CLASSIFICATIONS_FOR_UNIT_LEVEL',
    ],
  });

  add('innkeeper', 'Ines Duarte', 'no fiscal periods, hidden eaches, catch weight by the piece', [inn]);
  add('opener', 'Owen Price', 'a new unit: no locations, lists, orders or deliveries', [annex]);
  add('bookkeeper', 'Bo Ekström', 'all fiscal weeks are closed', [lodge]);

  const ordering = 'ACCESS_MOBILE_APP_ORDERING_MODULE';
  add('apprentice', 'Ada Quinn', 'may order from guides and look at the catalog', [grill], {
    rights: [ordering, 'VIEW_ORDER_GUIDES', 'ORDER_FROM_ORDER_GUIDE', 'VIEW_CATALOGS'],
  });
  add('viewer', 'Vic Tanaka', 'may look at shopping lists, and nothing else', [grill], {
    rights: [ordering, 'VIEW_TEMPLATE_FOR_UNITS'],
  });
  add('orderer', 'Olga Meier', 'may order from shopping lists, but not manage them', [grill], {
    rights: [ordering, 'VIEW_TEMPLATE_FOR_UNITS', 'ORDER_FROM_TEMPLATES'],
  });
  add('closer', 'Cleo Barnes', 'may look at receipts and close them', [grill], {
    rights: ['VIEW_RECEIPTS', 'CLOSE_RECEIPTS'],
  });
  add('receiver', 'Rafa Molina', 'may fill in receipts, but not close them', [grill], {
    rights: ['VIEW_RECEIPTS', 'MANAGE_RECEIPTS'],
  });

  return { users, units: [grill, kiosk, residence, school, depot, campus, annex, lodge, inn, ...halls] };
}
export type DemoData = ReturnType<typeof demoData>;
