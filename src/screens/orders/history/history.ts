import type { OrderHistoryFilter, OrderHistoryRow } from '#/api/orders';
import { timeOf } from '#/foundation/day';
import { colors } from '#/foundation/theme';
import type { TextKey } from '#/texts';

type StatusTab = { label: TextKey; asked: readonly number[]; shown: readonly number[] | null };

/** The phone's tabs. The last one shows a partly received order (25) that is loaded, but asks for none. */
export const statusTabs = [
  { label: 'ALL', asked: [], shown: null },
  { label: 'CONFIRMED', asked: [8, 11], shown: [8, 11] },
  { label: 'INVOICED', asked: [10, 26], shown: [10, 26] },
  { label: 'receipt', asked: [20, 21, 22], shown: [20, 21, 22, 25] },
] as const satisfies StatusTab[];

export const filterOfTab = ({ asked }: StatusTab): OrderHistoryFilter => ({
  accountNames: [],
  dcNames: [],
  orderedBy: [],
  orderStatusIds: asked,
});

export const rowsOfTab = (rows: readonly OrderHistoryRow[], { shown }: StatusTab) =>
  shown ? rows.filter(({ orderStatusId }) => shown.some((id) => id === orderStatusId)) : rows;

/** Rows have no id, and any of these three may be missing. */
export const keyOfRow = ({ trackingNumber, invoiceIds, receiptId }: OrderHistoryRow) =>
  [trackingNumber, invoiceIds, receiptId].join(' ');

/** An order placed between two pages pushes the last row of one into the next. */
export const withoutRepeats = (rows: readonly OrderHistoryRow[]) => [
  ...new Map(rows.map((row) => [keyOfRow(row), row])).values(),
];

type TimelineEntry = {
  row: OrderHistoryRow;
  day: string | null;
  time: string | null;
  isLast: boolean;
};

/** Newest first, rows without a date last. A row repeats the day unless it agrees with the one above to the second. */
export function timelineOf(rows: readonly OrderHistoryRow[], total: number): TimelineEntry[] {
  const dated = rows
    .map((row) => ({ row, date: checkDate(row) }))
    .sort((one, other) => (other.date?.valueOf() ?? 0) - (one.date?.valueOf() ?? 0));
  return dated.map(({ row, date }, index) => {
    const newDate = date !== null && date.unix() !== dated[index - 1]?.date?.unix();
    return {
      row,
      day: newDate ? date.format('DD MMM') : null,
      time: date?.format('hh:mm A') ?? null,
      isLast: index === (row.totalRows ?? total) - 1,
    };
  });
}

const checkDate = ({ orderDate, invoicedDate }: OrderHistoryRow) => timeOf(orderDate || invoicedDate);

const statusColors = [
  { ids: [7, 8], dot: '#67AC5C', color: '#3B7A31' },
  { ids: [10], dot: '#2196F3', color: '#1565C0' },
  { ids: [12, 13, 17, 99], dot: '#E25241', color: '#C62828' },
  { ids: [-2, 14, 18], dot: '#F19436', color: colors.warningText },
];

/** Of the tablet's cards; the chip of the details has a table of its own. */
export function getStatusColor(statusId: number | null | undefined) {
  const found = statusColors.find(({ ids }) => ids.some((id) => id === statusId));
  return { dot: found?.dot ?? '#607D8B', color: found?.color ?? '#546E7A' };
}
