import type { PlainMessageId } from '@/core/messages/useT';
import type { InvoiceLine } from '@/data/documents/invoiceLine';
import { Gst } from '@/domain/gst/gst';
import { Decimal, quotient, sum } from '@/domain/money/decimal';
import { roundToPaisa } from '@/domain/money/paise';
import { Rounding } from '@/domain/money/rounding';
import { type AmountView, amountView } from '../values/amounts';

const taxNames = ['cgst', 'sgst', 'igst', 'cess', 'other'] as const;

type LineTaxes = Pick<InvoiceLine, (typeof taxNames)[number]>;
type PricedLine = LineTaxes & Pick<InvoiceLine, 'foreignTotal' | 'inclusive' | 'taxCode'>;
type BilledLine = PricedLine & Pick<InvoiceLine, 'kind' | 'description' | 'taxable' | 'gstRate' | 'cessRate'>;

interface BillTotals {
  /** The total of the items, usually the sum of the amounts that the bill shows for them. */
  readonly subTotal: Decimal;
  /**
   * The few paise by which the total in the books differs from the displayed rows. They are shown as part of the
   * round-off.
   */
  readonly rest: Decimal;
  /** The discount in percent. Null if there is no discount, or nothing to discount. */
  readonly discountPct: string | null;
  readonly charges: readonly { readonly name: string; readonly rate: string | null; readonly amount: Decimal }[];
}

const one = new Decimal(1);

const taxOf = (line: LineTaxes) => sum(taxNames.map((name) => line[name]));

/**
 * The tax of a line, with each part rounded by itself, as in the books: two halves of 26.9973 become 27.00 each, so the
 * line must not show 53.99.
 */
export const taxInPaise = (line: LineTaxes): Decimal => sum(taxNames.map((name) => roundToPaisa(line[name])));

export function taxComponentRows({
  cgstMinor,
  sgstMinor,
  igstMinor,
  cessMinor,
}: {
  readonly cgstMinor: bigint;
  readonly sgstMinor: bigint;
  readonly igstMinor: bigint;
  readonly cessMinor: bigint;
}): { readonly label: PlainMessageId; readonly amount: AmountView }[] {
  const withinState = cgstMinor !== 0n || sgstMinor !== 0n;
  const rows = [
    { label: 'sales_cgst', minor: cgstMinor, shown: withinState },
    { label: 'sales_sgst', minor: sgstMinor, shown: withinState },
    { label: 'sales_igst', minor: igstMinor, shown: igstMinor !== 0n },
    { label: 'sales_cess', minor: cessMinor, shown: cessMinor !== 0n },
  ] as const;
  return rows.flatMap(({ label, minor, shown }) => (shown ? { label, amount: amountView(minor) } : []));
}

/** Whether the price includes the line's taxes. Without GST it never does, even if the line is marked as inclusive. */
export const holdsTaxes = ({ inclusive, taxCode }: Pick<InvoiceLine, 'inclusive' | 'taxCode'>): boolean =>
  inclusive && taxCode !== 'none' && taxCode !== 'exempt';

/**
 * The line's amount with tax, in the document's currency. The taxes are stored in the company's currency, and are
 * converted here.
 */
export function lineAmountWithTax(line: PricedLine, exchangeRate: Decimal = one): Decimal {
  if (holdsTaxes(line)) return line.foreignTotal;
  if (exchangeRate.eq(1)) return line.foreignTotal.plus(taxInPaise(line));
  return line.foreignTotal.plus(quotient(taxOf(line), exchangeRate, Rounding.line));
}

/**
 * The rows above a bill's total. Under reverse charge they contain no tax, because the buyer does not pay it to the
 * seller.
 */
export function billTotalsRows(
  lines: readonly BilledLine[],
  discount: Decimal,
  reverseCharge: boolean,
  exchangeRate: Decimal = one,
): BillTotals {
  const parts = reverseCharge ? (['taxable'] as const) : (['taxable', ...taxNames] as const);
  const amountOf = (line: BilledLine) => sum(parts.map((part) => line[part]));
  const charges = lines
    .filter(({ kind }) => kind === 'charge')
    .map((line) => {
      const rate = line.gstRate.plus(line.cessRate);
      // A charge without GST and cess gets no rate, because its caption would say "0% GST".
      const taxed = !reverseCharge && !taxOf(line).isZero() && !rate.isZero();
      return {
        name: line.description,
        rate: taxed ? rate.toFixed(rate.isInteger() ? 0 : 2) : null,
        amount: roundToPaisa(amountOf(line)),
      };
    })
    .filter(({ amount }) => !amount.isZero());
  // Each tax is rounded by itself, as in the total. If only their sum were rounded, the rows could differ from the
  // total by a paisa.
  const booked = sum(parts.map((part) => roundToPaisa(sum(lines.map((line) => line[part])))));
  const items = lines.filter(({ kind }) => kind !== 'charge');
  const discounted = roundToPaisa(sum(items.map(amountOf)));
  const bookedItems = booked.minus(sum(charges.map(({ amount }) => amount)));
  // Under reverse charge or in a foreign currency, the sub-total is not the sum of the item amounts on the bill.
  const matchesItems = !reverseCharge && exchangeRate.eq(1);
  const subTotal = matchesItems ? sum(items.map((line) => roundToPaisa(lineAmountWithTax(line)))) : bookedItems;
  return {
    subTotal,
    rest: bookedItems.minus(subTotal),
    discountPct: discount.isZero() || discounted.isZero() ? null : Gst.pctFromDiscount(discounted, discount).toFixed(),
    charges,
  };
}
