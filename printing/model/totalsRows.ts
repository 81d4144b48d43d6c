import type { PrintModel, PrintTotals } from './printModel';
import { type PrintPair, present } from './printPair';

export interface TotalsRow extends PrintPair {
  readonly bold?: boolean;
  /**
   * Identifies the rows that thermal receipts treat differently. Their labels cannot identify them, since a charge may
   * also be called "Cess".
   */
  readonly part?: 'qty' | 'subtotal' | 'tax' | 'discount' | 'withTax' | 'saved' | 'points';
  /** The CSS class: the grand total, a detail that belongs to a row above, or the savings. */
  readonly cls?: 'grand' | 'muted' | 'saved';
}

type Totalled = Pick<PrintModel, 'totals' | 'labels'>;

export const showsIgst = ({ taxMode }: Pick<PrintTotals, 'taxMode'>): boolean =>
  taxMode === 'inter' || taxMode === 'mixed';
export const showsCgst = ({ taxMode }: Pick<PrintTotals, 'taxMode'>): boolean =>
  taxMode === 'intra' || taxMode === 'mixed';
export const hasTaxSummary = ({ taxRows, taxMode }: PrintTotals): boolean => taxRows.length > 0 && taxMode !== 'none';

const row = (label: string, value: string | null | undefined, marks?: Omit<TotalsRow, keyof PrintPair>) =>
  value == null ? null : { label, value, ...marks };

const levyRows = ({ levies = [] }: PrintTotals): TotalsRow[] => levies.map((levy) => ({ ...levy, part: 'tax' }));

export function taxTotalsRows({ totals, labels }: Totalled): TotalsRow[] {
  return present([
    showsIgst(totals) && row(labels.igst, totals.igst, { part: 'tax' }),
    showsCgst(totals) && row(labels.cgst, totals.cgst, { part: 'tax' }),
    showsCgst(totals) && row(labels.sgst, totals.sgst, { part: 'tax' }),
    row(labels.cess, totals.cess, { part: 'tax' }),
    ...levyRows(totals),
  ]);
}

interface Wording {
  /** Which taxes get a row: all, only taxes other than GST ("levies"), or none. */
  readonly taxes: 'all' | 'levies' | 'none';
  /** The sign before an amount that is deducted. */
  readonly minus: string;
  readonly money: (text: string) => string;
}

/** The rows from the subtotal down to the loyalty points, for pages and receipts. */
export function amountRows({ totals, labels }: Totalled, { taxes, minus, money }: Wording): TotalsRow[] {
  const amount: typeof row = (label, value, marks) => row(label, value && money(value), marks);
  const deduction: typeof row = (label, value, marks) => row(label, value && minus + money(value), marks);
  const { reverseCharge, loyalty, docDiscountPct } = totals;
  const receivedRows = totals.received === null ? [] : (totals.receivedRows ?? []);
  // Taxes that the subtotal includes are labelled "Incl." and indented. Otherwise they would seem to be added to the
  // subtotal.
  const taxRow = ({ label, value, ...marks }: TotalsRow) =>
    totals.taxIncluded
      ? amount(`  ${(labels.included ?? 'Incl. #').replace('#', () => label)}`, value, { ...marks, cls: 'muted' })
      : amount(label, value, marks);
  return present([
    amount(labels.subtotal, totals.subtotal, { part: 'subtotal' }),
    ...{ all: taxTotalsRows, levies: () => levyRows(totals), none: () => [] }[taxes]({ totals, labels }).map(taxRow),
    deduction(docDiscountPct ? `${labels.discount} (${docDiscountPct}%)` : labels.discount, totals.docDiscount, {
      part: 'discount',
    }),
    ...(totals.charges ?? []).map(({ label, value }) => amount(label, value)),
    amount(labels.roundOff, totals.roundOff),
    reverseCharge && amount(labels.total, reverseCharge.total, { bold: true, part: 'withTax' }),
    reverseCharge && deduction(labels.reverseChargeTax, reverseCharge.tax),
    amount(reverseCharge ? labels.payable : labels.total, totals.grandTotal, { bold: true, cls: 'grand' }),
    loyalty && row(labels.loyaltyRedeemed, `${money(loyalty.value)} (${loyalty.points})`),
    amount(labels.received, totals.received),
    ...receivedRows.map(({ label, value }) => amount(`  ${label}`, value, { cls: 'muted' })),
    amount(labels.balance, totals.balance, { bold: true }),
    amount(labels.previousBalance, totals.previousBalance || null),
    amount(labels.partyBalance, totals.partyBalance),
    amount(labels.youSaved, totals.youSaved, { cls: 'saved', part: 'saved' }),
    row(labels.earnedPoints, totals.pointsEarned || null, { part: 'points' }),
    row(labels.availablePoints, totals.pointsAvailable || null, { part: 'points' }),
  ]);
}

/** The totals of a page. If the subtotal includes GST, the GST gets rows here only when no tax summary is printed. */
export function totalsRows(model: Totalled): TotalsRow[] {
  const { hidden, taxIncluded, taxRows } = model.totals;
  const taxes = taxIncluded && taxRows.length > 0 ? 'levies' : 'all';
  return hidden ? [] : amountRows(model, { taxes, minus: '− ', money: (text) => text });
}
