import type { T } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import type { UnitChoice } from '@/data/items/itemLookups';
import type { ItemTxnRow } from '@/data/stock/itemTransactions';
import { UnitConversion } from '@/domain/items/unitConversion';
import { type Decimal, fixedString, toDecimal } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import { unitPricePlaces } from '@/domain/money/unitPrice';
import type { SheetRows } from '@/printing/sheets/xlsx';
import type { DocRowTarget } from '../../shared/documents/docRowTarget';
import { documentPath } from '../../shared/documents/documentPath';
import { freeGoodsText } from '../../shared/documents/freeGoods';
import { partyTxnStatus, partyTxnTypeLabel } from '../../shared/parties/partyTransactions';
import { dmyDate } from '../../shared/values/dmyDate';

function baseType({ source, docType, qty }: ItemTxnRow, t: T): string {
  if (source === 'invoice') return partyTxnTypeLabel(docType, t);
  if (source === 'opening') return t('itx_typeOpening');
  return t(qty.lt(0) ? 'itx_typeReduceAdjust' : 'itx_typeAddAdjust');
}

export function itemTxnTypeLabel(row: ItemTxnRow, t: T, showGodown: boolean): string {
  if (row.source === 'transfer') return t('items_moveTransfer', { from: row.fromGodown ?? '', to: row.toGodown ?? '' });
  const type = baseType(row, t);
  return showGodown && row.branchName ? t('itx_withGodown', { type, godown: row.branchName }) : type;
}

export interface ItemTxnTextOptions {
  readonly showGodown: boolean;
  /** The unit of rows that have no unit of their own. */
  readonly baseUnit: string;
  readonly twoUnits?: UnitChoice;
  readonly fmtQty: (qty: Decimal) => string;
}

/** Shows a quantity in the second unit if this avoids rounding: 1 bottle instead of 0.17 boxes. */
function shownCount({ qty, unitCode }: ItemTxnRow, { baseUnit, twoUnits, fmtQty }: ItemTxnTextOptions) {
  const inOwnUnit = { count: qty, unit: unitCode ?? baseUnit };
  if (unitCode !== null || !twoUnits || toDecimal(fmtQty(qty)).eq(qty)) return inOwnUnit;
  const pieces = UnitConversion.wholePieces(qty, toDecimal(twoUnits.factor));
  return pieces ? { count: pieces, unit: twoUnits.secondary } : inOwnUnit;
}

export type ItemTxnText = ReturnType<typeof itemTxnText>;

/** The texts of one row of an item's history. Only the quantity of an adjustment has a plus or minus sign. */
export function itemTxnText(row: ItemTxnRow, t: T, options: ItemTxnTextOptions) {
  const { showGodown } = options;
  const { count, unit } = shownCount(row, options);
  const { freeQty, unitCode, unitPrice } = row;
  // A quantity in the row's own unit is shown with all its decimals. Rounded like the base unit, 0.125 kg could become
  // 0.13.
  const fmtQty = unitCode ? (qty: Decimal) => qty.toFixed() : options.fmtQty;
  const pricePlaces = unitPrice ? unitPricePlaces(unitPrice, row.qty) : Rounding.minor;
  const status = partyTxnStatus({ ...row, overdueDays: 0 }, t);
  return {
    type: itemTxnTypeLabel(row, t, showGodown),
    number: row.number,
    // Adjustments have no party, so their reason takes its place.
    party: row.partyName || row.reason,
    date: dmyDate(row.date),
    count,
    qty: row.source === 'adjustment' ? `${count.lt(0) ? '−' : '+'}${fmtQty(count.abs())}` : fmtQty(count),
    unit,
    /** The free quantity, which `qty` does not include. Empty if there is none. */
    free: freeGoodsText(freeQty && fmtQty(freeQty), unit, t),
    price: unitPrice && fixedString(unitPrice, pricePlaces),
    pricePlaces,
    status: status && row.status === 'overdue' ? { ...status, text: t('ptx_statusOverdue') } : status,
  };
}

const headings = [
  'itx_colType',
  'itx_colNumber',
  'itx_colParty',
  'itx_colDate',
  'itx_colQty',
  'itx_colUnit',
  'itx_colPrice',
  'itx_colStatus',
] as const;

/** The rows of the Excel sheet. Quantities and prices are numbers, so that they can be added up there. */
export const itemTxnSheetRows = (
  itemName: string,
  rows: readonly ItemTxnRow[],
  textOf: (row: ItemTxnRow) => ItemTxnText,
  t: T,
): SheetRows => [
  [itemName],
  [],
  headings.map((heading) => t(heading)),
  ...rows.map((row) => {
    const { type, number, party, date, count, unit, price, status } = textOf(row);
    return [type, number, party, date, count.toNumber(), unit, price && Number(price), status?.text ?? null];
  }),
];

/** The page that a tap on the row opens. Null if the row has none. */
export function itemTxnPath({ source, docType, id }: ItemTxnRow): string | null {
  if (source === 'transfer') return paths.stockTransferView(id);
  return source === 'invoice' ? documentPath(docType, id) : null;
}

/** The document that the row's menu acts on. Null for opening stock, adjustments and transfers, which have no menu. */
export function itemTxnTarget({ source, id, docType, number }: ItemTxnRow): DocRowTarget | null {
  return source === 'invoice' ? { source, id, docType, number } : null;
}
