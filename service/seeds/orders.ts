import { unitIds } from '../demo';
import { products } from '../model/catalog';
import { daysFromNow } from '../model/format';
import type { ShortLine } from '../model/lists';
import { plainProducts } from '../model/offers';
import { addInvoice, addOrder } from '../model/orders';
import { addReceipt, receiptLineOf, receiveAll } from '../model/receipts';
import { nextId, ReceiptItem, Site } from '../model/site';
import type { Seed } from '../model/world';
import { bea, mara, orderers } from './people';
import { demoPhotos } from './photos';

/** The order history. docs/demo.md names the orders that show each state. */
export const demoOrders: Seed = (site) => {
  const { id } = site.unit;
  if (id === unitIds.school) return;
  if (id === unitIds.grill) {
    openOrders(site);
    receivedOrders(site);
    withoutOrder(site);
  } else recentOrders(site);
  if (id === unitIds.depot) longOrder(site);
  earlierOrders(site, id === unitIds.grill ? 110 : id === unitIds.depot ? 994 : 0);
};

function recentOrders(site: Site): void {
  const account = site.unit.accounts[0]!;
  (['confirmed', 'sent', 'invoiced', 'confirmed', 'cancelled'] as const).forEach((stage, index) => {
    const order = addOrder(site, {
      account,
      orderedBy: mara,
      stage: stage === 'invoiced' ? 'confirmed' : stage,
      createdAt: daysFromNow(-1 - index * 3),
      lines: plainProducts(site, account, [12, 31, 1, 6, 2][index]!, index * 7).map((product, line) => [
        product,
        1 + (line % 3),
      ]),
    });
    if (stage === 'invoiced') addInvoice(site, { order });
  });
}

function longOrder(site: Site): void {
  const account = site.unit.accounts[0]!;
  const lines = plainProducts(site, account, 500).map((product): ShortLine => [product, 2]);
  addOrder(site, { account, orderedBy: mara, poNumber: 'PO-LONG', createdAt: daysFromNow(-0.01), lines });
}

/** Spread over a year, and all of them received or cancelled. The first two were placed in the same second. */
function earlierOrders(site: Site, count: number): void {
  if (count === 0) return;
  const stock = site.unit.accounts.map((account) => ({ account, goods: plainProducts(site, account, 20) }));
  const start = daysFromNow(-16).getTime();
  for (let index = 0; index < count; index++) {
    const { account, goods } = stock[index % stock.length]!;
    const order = addOrder(site, {
      account,
      orderedBy: orderers[index % orderers.length]!,
      stage: index % 25 === 7 ? 'cancelled' : 'confirmed',
      createdAt: new Date(start - (Math.max(1, index) * 340 * 86_400_000) / count),
      lines: goods
        .slice(index % 13, (index % 13) + 2 + (index % 5))
        .map((one, line) => [one, 1 + (line % 3)]),
    });
    if (order.stage === 'confirmed')
      receiveAll(addReceipt(site, { invoice: addInvoice(site, { order }) }), mara);
  }
}

type Fields = Partial<Omit<Parameters<typeof addOrder>[1], 'lines'>>;
type Lines = Parameters<typeof addOrder>[1]['lines'];

const place = (site: Site, poNumber: string | null, daysAgo: number, lines: Lines, fields?: Fields) =>
  addOrder(site, {
    ...{ poNumber, lines, account: site.unit.accounts[0]!, orderedBy: mara, stage: 'confirmed' },
    createdAt: daysFromNow(-daysAgo),
    ...fields,
  });

function openOrders(site: Site): void {
  const { milk, eggs, cheddar, mozzarella, raspberries, prawns, saffron, butter, penne, rice, oats, bacon } =
    products;
  const unlisted = {
    ...oats,
    id: 0,
    sku: 'SP-17',
    name: 'Wedding cake stand',
    picture: null,
    attributes: [],
  };
  const sent: Lines = [
    { product: milk, cases: 4, eaches: 0, note: 'Longest date, please' },
    ...([
      [cheddar, 1, 2],
      [mozzarella, 2],
      [raspberries, 1],
      [unlisted, 1],
      [saffron, 1],
    ] satisfies ShortLine[]),
  ];
  const notes = 'Deliver to the back door before 9, and ring twice.';
  place(site, null, 0.1, sent, { stage: 'sent', notes });

  const short = { cases: 3, eaches: 0, status: 'Partly confirmed, rest cancelled' };
  place(
    site,
    'PO-SHORT',
    0.2,
    [{ product: eggs, cases: 5, eaches: 0, confirmed: short }, [butter, 2], [cheddar, 1, 2]],
    { orderedBy: bea },
  );

  addInvoice(site, {
    order: place(site, 'PO-INVOICED', 2.1, [
      [penne, 3],
      [rice, 2],
    ]),
    fees: 4.5,
  });

  const parts: ShortLine[] = [
    [milk, 6],
    [bacon, 2],
    [oats, 1],
  ];
  const order = place(site, 'PO-SPLIT', 2.2, parts, { separateInvoices: true });
  parts.forEach((line, index) => {
    const taxes = [
      { code: 'GST', amount: 2 + index },
      { code: 'PST', amount: 1.25 },
    ];
    const number = `INV-SPLIT-${index + 1}`;
    addInvoice(site, { order, number, lines: [line], taxes, allowances: index });
  });

  place(site, 'PO-GONE', 2.7, [
    [raspberries, 2],
    [prawns, 1],
  ]);
}

function receivedOrders(site: Site): void {
  const { tomatoes, romaine, carrots, milk, cream, salmon, penne, rice, fries, iceCream } = products;
  const reject = (item: ReceiptItem, quantity: number, reason: string, note: string | null) => {
    item.rejection = { id: nextId(site, 'rejection'), quantity, reason, note };
  };

  const greens = place(
    site,
    'PO-BRUISED',
    2.3,
    [
      [tomatoes, 5],
      [romaine, 3],
      [carrots, 2],
    ],
    { account: site.unit.accounts[1]! },
  );
  const bruised = receiveAll(addReceipt(site, { invoice: addInvoice(site, { order: greens }) }), mara);
  const [first, second] = bruised.lines;
  reject(first!.cases!, 2, 'Damaged', 'Two cases were crushed under the pallet.');
  Object.assign(first!, { photos: demoPhotos(site, 3), temperature: 41, temperatureScale: 'Fahrenheit' });
  Object.assign(second!, { temperature: 0, temperatureScale: 'Celsius' });
  bruised.deliveryNote = 'The driver agreed to a credit.';
  bruised.charges = [3.2, 12, 5, 7.5, 9].map((amount, index) => {
    const isFree = index === 3;
    return {
      typeId: index + 1,
      sequenceNumber: Number(isFree),
      description: isFree ? 'Pallet deposit fee' : '',
      amount,
    };
  });

  const twice = place(site, 'PO-TWICE', 2.4, [
    [milk, 4],
    [cream, 2],
    [salmon, 1],
  ]);
  for (const [lines, by] of [
    [twice.lines.slice(0, 2), mara],
    [twice.lines.slice(2), bea],
  ] as const)
    receiveAll(addReceipt(site, { invoice: addInvoice(site, { order: twice, lines }) }), by);

  addReceipt(site, {
    order: place(site, 'PO-BEGUN', 2.5, [
      [penne, 2],
      [rice, 1],
    ]),
  });

  const thawed = receiveAll(
    addReceipt(site, {
      order: place(site, 'PO-THAWED', 2.6, [
        [fries, 4],
        [iceCream, 2],
      ]),
    }),
    mara,
  );
  thawed.rejection = {
    reason: 'Wrong temperature',
    note: 'The truck’s freezer had failed.',
    photos: demoPhotos(site, 2),
  };
  for (const { cases } of thawed.lines) reject(cases!, cases!.expected!, 'Wrong temperature', null);
}

function withoutOrder(site: Site): void {
  const account = site.unit.accounts[0]!;
  addInvoice(site, { account, createdAt: daysFromNow(-2.8), lines: [[products.sourdough, 3]] });

  const day = daysFromNow(-2.9);
  const receipt = addReceipt(site, {
    account,
    poNumber: 'PO-MARKET',
    createdAt: day,
    deliveryDate: day,
    submittedBy: bea.fullName,
  });
  const line = receiptLineOf(site, products.baguettes);
  line.cases!.received = 2;
  receipt.lines.push(line);
  receipt.closed = { at: day, by: bea, receivedBy: bea.fullName };
}
