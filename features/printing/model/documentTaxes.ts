import type { T } from '@/core/messages/useT';
import type { Invoice, InvoiceTax } from '@/data/documents/invoice';
import type { InvoiceLine, TaxComponent } from '@/data/documents/invoiceLine';
import { supplierIssued } from '@/domain/gst/gstSides';
import { type Decimal, sum } from '@/domain/money/decimal';
import { groupedBy } from '@/domain/shared/groupedBy';
import type { PrintTaxMode, PrintTaxRow } from '@/printing/model/printModel';
import { taxInPaise } from '../../shared/documents/documentTotals';
import { leviesOf, levyText } from '../../shared/documents/levies';
import { printRate } from './printFormats';

const amountNames = ['taxable', 'cgst', 'sgst', 'igst', 'cess', 'other'] as const;
type Amounts = Readonly<Record<(typeof amountNames)[number], Decimal>>;

const amountsBy = (amount: (name: keyof Amounts) => Decimal) =>
  Object.fromEntries(amountNames.map((name) => [name, amount(name)])) as Amounts;

const bearsTax = ({ cgst, sgst, igst, cess, other }: Amounts) => !sum([cgst, sgst, igst, cess, other]).isZero();

type Some<Entry> = readonly [Entry, ...Entry[]];
const isSome = <Entry>(entries: readonly Entry[]): entries is Some<Entry> => entries.length > 0;

const rateOf = (components: readonly TaxComponent[] | null | undefined, wanted: TaxComponent['kind']) =>
  sum((components ?? []).filter(({ kind }) => kind === wanted).map(({ rate }) => rate));

/** GST with its cess. Other levies make no tax invoice. */
export const documentTaxMinor = ({ cgstMinor, sgstMinor, igstMinor, cessMinor }: Invoice): bigint =>
  cgstMinor + sgstMinor + igstMinor + cessMinor;

/** By the taxes that a document carries; one without any, by those that it would have carried. */
export function printTaxMode(invoice: Invoice, registration: string): PrintTaxMode {
  const within = invoice.cgstMinor > 0n || invoice.sgstMinor > 0n;
  if (invoice.igstMinor > 0n) return within ? 'mixed' : 'inter';
  if (within) return 'intra';
  const fromComposition = supplierIssued(invoice.docType) && invoice.supplierGstType === 'composition';
  // A firm that may charge no GST charges no levies either: the bill is from before it changed its scheme.
  if ((registration !== 'regular' || fromComposition) && invoice.otherMinor === 0n) return 'none';
  return invoice.placeOfSupply === invoice.sellerStateCode ? 'intra' : 'inter';
}

/** Without the tax code, a charge would be taken off every row of its rate. */
const matches = (line: InvoiceLine, row: InvoiceTax) =>
  line.taxCode === row.taxCode &&
  line.gstRate.plus(rateOf(line.components, 'other')).eq(row.gstRate) &&
  line.cessRate.eq(row.cessRate);

function kindOf(line: InvoiceLine, { igst }: Amounts, mode: PrintTaxMode): PrintTaxRow['kind'] {
  if (line.taxCode === 'exempt') return 'exempt';
  if (line.gstRate.isZero() && !line.other.isZero()) return 'levy';
  return line.taxCode === 'igst' || !igst.isZero() || (line.taxCode === '' && mode === 'inter') ? 'igst' : 'gst';
}

/** CGST and SGST are half of the GST each, unless the company made them uneven. */
function unevenRates({ components }: InvoiceLine): Pick<PrintTaxRow, 'cgstRate' | 'sgstRate'> {
  const [cgst, sgst] = [rateOf(components, 'cgst'), rateOf(components, 'sgst')];
  return cgst.eq(sgst) ? {} : { cgstRate: printRate(cgst), sgstRate: printRate(sgst) };
}

/** 12% GST with a levy of 1% and 13% GST are stored as one row, and are two on paper. */
const taxesOf = (line: InvoiceLine) =>
  JSON.stringify([line.gstRate, unevenRates(line), leviesOf([line]).map(({ name, rate }) => [name, rate])]);

/** A row for each rate that the document bears; the share of taxed charges gets one of its own, behind the items'. */
export function printTaxRows(
  taxes: readonly InvoiceTax[],
  lines: readonly InvoiceLine[],
  mode: PrintTaxMode,
  figure: (amount: Decimal) => string,
  t: T,
): PrintTaxRow[] {
  const items = lines.filter(({ kind }) => kind !== 'charge');
  // The phone's engine has no toSorted.
  const main = [...items].sort((a, b) => b.taxable.cmp(a.taxable))[0];
  // A charge without a code belongs to the main supply, and the return files it there.
  const codeOf = ({ kind, hsnSac }: InvoiceLine) => hsnSac || (kind === 'charge' ? main?.hsnSac : '');

  const taxRow = (of: Some<InvoiceLine>, coded: readonly InvoiceLine[]): PrintTaxRow => {
    const amounts = amountsBy((name) => sum(of.map((line) => line[name])));
    const [line] = of;
    return {
      kind: kindOf(line, amounts, mode),
      hsn: [...new Set(coded.map(codeOf).filter(Boolean))].join(', '),
      rate: printRate(line.gstRate),
      taxable: figure(amounts.taxable),
      cgst: figure(amounts.cgst),
      sgst: figure(amounts.sgst),
      igst: figure(amounts.igst),
      cess: figure(amounts.cess),
      total: figure(taxInPaise(amounts)),
      ...unevenRates(line),
      levies: leviesOf(of).map((levy) => ({ label: levyText(levy, t('print_otherTax')), value: figure(levy.amount) })),
    };
  };

  const rated = lines.filter((line) => line.taxCode !== 'none' || !line.other.isZero());
  return taxes
    .flatMap((row) =>
      groupedBy(
        rated.filter((line) => matches(line, row)),
        taxesOf,
      ),
    )
    .flatMap((own) => {
      const isTaxedCharge = (line: InvoiceLine) => line.kind === 'charge' && bearsTax(line);
      const [charges, rest] = [own.filter(isTaxedCharge), own.filter((line) => !isTaxedCharge(line))];
      const untaxed = charges.length > 0 && sum(rest.map(({ taxable }) => taxable)).isZero();
      const sold = rest.filter(({ kind }) => kind !== 'charge');
      return [
        ...(isSome(rest) && !untaxed ? [taxRow(rest, sold)] : []),
        ...(isSome(charges) ? [taxRow(charges, charges)] : []),
      ];
    });
}
