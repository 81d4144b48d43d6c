import type { Invoice, InvoiceTax } from '@/data/documents/invoice';
import type { InvoiceLine, TaxComponent } from '@/data/documents/invoiceLine';
import { supplierIssued } from '@/domain/gst/gstSides';
import { type Decimal, sum } from '@/domain/money/decimal';
import type { PrintTaxMode, PrintTaxRow } from '@/printing/model/printModel';
import { taxInPaise } from '../../shared/documents/documentTotals';
import { printRate } from './printFormats';

const amountNames = ['taxable', 'cgst', 'sgst', 'igst', 'cess', 'other'] as const;
type Amounts = Readonly<Record<(typeof amountNames)[number], Decimal>>;

const amountsBy = (amount: (name: keyof Amounts) => Decimal) =>
  Object.fromEntries(amountNames.map((name) => [name, amount(name)])) as Amounts;

const gstOf = ({ cgst, sgst, igst, cess }: Amounts) => sum([cgst, sgst, igst, cess]);

const rateOf = (components: readonly TaxComponent[] | null | undefined, wanted: TaxComponent['kind']) =>
  sum((components ?? []).filter(({ kind }) => kind === wanted).map(({ rate }) => rate));

export const documentTaxMinor = ({ cgstMinor, sgstMinor, igstMinor, cessMinor }: Invoice): bigint =>
  cgstMinor + sgstMinor + igstMinor + cessMinor;

/** By the taxes that a document carries; one without any, by those that it would have carried. */
export function printTaxMode(invoice: Invoice, registration: string): PrintTaxMode {
  const within = invoice.cgstMinor > 0n || invoice.sgstMinor > 0n;
  if (invoice.igstMinor > 0n) return within ? 'mixed' : 'inter';
  if (within) return 'intra';
  const fromComposition = supplierIssued(invoice.docType) && invoice.supplierGstType === 'composition';
  if (registration !== 'regular' || fromComposition) return 'none';
  return invoice.placeOfSupply === invoice.sellerStateCode ? 'intra' : 'inter';
}

/** Without the tax code, a charge would be taken off every row of its rate. */
const matches = (line: InvoiceLine, row: InvoiceTax) =>
  line.taxCode === row.taxCode &&
  line.gstRate.plus(rateOf(line.components, 'other')).eq(row.gstRate) &&
  line.cessRate.eq(row.cessRate);

function kindOf({ taxCode, igst }: InvoiceTax, mode: PrintTaxMode): PrintTaxRow['kind'] {
  if (taxCode === 'exempt') return 'exempt';
  return taxCode === 'igst' || !igst.isZero() || (taxCode === '' && mode === 'inter') ? 'igst' : 'gst';
}

/** A row for each stored tax row; the share of taxed charges gets one of its own, behind the items'. */
export function printTaxRows(
  taxes: readonly InvoiceTax[],
  lines: readonly InvoiceLine[],
  mode: PrintTaxMode,
  figure: (amount: Decimal) => string,
): PrintTaxRow[] {
  return taxes
    .filter(({ taxCode }) => taxCode !== 'none')
    .flatMap((row) => {
      const own = lines.filter((line) => matches(line, row));
      const components = own.find((line) => line.components?.length)?.components;
      const cgstRate = rateOf(components, 'cgst');
      const sgstRate = rateOf(components, 'sgst');
      const otherRate = rateOf(components, 'other');

      const taxRow = (amounts: Amounts, of: readonly InvoiceLine[]): PrintTaxRow => ({
        kind: kindOf(row, mode),
        hsn: [...new Set(of.map(({ hsnSac }) => hsnSac).filter(Boolean))].join(', '),
        rate: printRate(row.gstRate),
        taxable: figure(amounts.taxable),
        cgst: figure(amounts.cgst),
        sgst: figure(amounts.sgst),
        igst: figure(amounts.igst),
        cess: figure(amounts.cess),
        total: figure(taxInPaise(amounts)),
        ...(!cgstRate.isZero() && { cgstRate: printRate(cgstRate) }),
        ...(!sgstRate.isZero() && { sgstRate: printRate(sgstRate) }),
        ...(!otherRate.isZero() && { otherRate: printRate(otherRate), other: figure(amounts.other) }),
      });

      const items = own.filter(({ kind }) => kind !== 'charge');
      const charges = own.filter((line) => line.kind === 'charge' && !gstOf(line).isZero());
      if (charges.length === 0) return [taxRow(row, items)];
      const charged = amountsBy((name) => sum(charges.map((line) => line[name])));
      const rest = amountsBy((name) => row[name].minus(charged[name]));
      return [...(rest.taxable.isZero() ? [] : [taxRow(rest, items)]), taxRow(charged, charges)];
    });
}
