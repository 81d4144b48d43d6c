import type { PlainMessageId } from '@/core/messages/useT';
import type { InvoiceLine } from '@/data/documents/invoiceLine';
import { Decimal, quotient, sum, zero } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import { type AmountView, amountView } from '../values/amounts';

type LineTaxes = Pick<InvoiceLine, 'cgst' | 'sgst' | 'igst' | 'cess'>;
type PricedLine = LineTaxes & Pick<InvoiceLine, 'foreignTotal' | 'inclusive'>;
type BilledLine = LineTaxes & Pick<InvoiceLine, 'kind' | 'description' | 'taxable' | 'gstRate' | 'cessRate'>;

export interface BillTotals {
  readonly subTotal: Decimal;
  /** The discount as a part of the sub-total; null when either is zero. */
  readonly discountPct: string | null;
  readonly charges: readonly { readonly name: string; readonly rate: string | null; readonly amount: Decimal }[];
}

const one = new Decimal(1);

const taxOf = ({ cgst, sgst, igst, cess }: LineTaxes) => sum([cgst, sgst, igst, cess]);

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

/** In the document's currency, in which the taxes of a line are not kept. */
export function lineAmountWithTax(line: PricedLine, exchangeRate: Decimal = one): Decimal {
  if (line.inclusive) return line.foreignTotal;
  const tax = taxOf(line);
  return line.foreignTotal.plus(exchangeRate.eq(1) ? tax : quotient(tax, exchangeRate, Rounding.line));
}

/** The rows above a bill's total. Under reverse charge the buyer pays the tax elsewhere, and no row holds it. */
export function billTotalsRows(lines: readonly BilledLine[], discount: Decimal, reverseCharge: boolean): BillTotals {
  const rows = lines.map((line) => {
    const tax = reverseCharge ? zero : taxOf(line);
    return { line, tax, amount: line.taxable.plus(tax) };
  });
  const isCharge = ({ line }: (typeof rows)[number]) => line.kind === 'charge';
  const items = rows.filter((row) => !isCharge(row));
  const subTotal = Rounding.round(sum(items.map(({ amount }) => amount)), Rounding.minor);
  return {
    subTotal,
    discountPct:
      discount.isZero() || subTotal.isZero() ? null : discount.times(100).div(subTotal).toDecimalPlaces(3).toFixed(),
    charges: rows.filter(isCharge).flatMap(({ line, tax, amount }) => {
      const rounded = Rounding.round(amount, Rounding.minor);
      if (rounded.isZero()) return [];
      const rate = line.gstRate.plus(line.cessRate);
      return {
        name: line.description,
        rate: tax.isZero() ? null : rate.toFixed(rate.isInteger() ? 0 : 2),
        amount: rounded,
      };
    }),
  };
}
