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

/** The GST and cess of a document. Other taxes do not count here: they do not make a bill a tax invoice. */
export const documentTaxMinor = ({ cgstMinor, sgstMinor, igstMinor, cessMinor }: Invoice): bigint =>
  cgstMinor + sgstMinor + igstMinor + cessMinor;

/**
 * The kind of GST that a document prints: within the state (CGST and SGST), between states (IGST), both, or none. If no
 * GST was charged although the GST scheme allows it, the place of supply decides.
 */
export function printTaxMode(invoice: Invoice, registration: string): PrintTaxMode {
  const withinState = invoice.cgstMinor > 0n || invoice.sgstMinor > 0n;
  if (invoice.igstMinor > 0n) return withinState ? 'mixed' : 'inter';
  if (withinState) return 'intra';
  const fromComposition = supplierIssued(invoice.docType) && invoice.supplierGstType === 'composition';
  // No GST is printed if the firm may not charge it or, on a supplier's bill, if the supplier may not. A bill with
  // other taxes is an exception: firms that may not charge GST charge no other taxes either, so this bill is probably
  // from before the GST scheme was changed.
  if ((registration !== 'regular' || fromComposition) && invoice.otherMinor === 0n) return 'none';
  return invoice.placeOfSupply === invoice.sellerStateCode ? 'intra' : 'inter';
}

/**
 * Whether a line belongs to a stored tax row. Equal rates are not enough: rows with different tax codes can have the
 * same rates, and the line would then count in each of them.
 */
const matches = (line: InvoiceLine, row: InvoiceTax) =>
  line.taxCode === row.taxCode &&
  line.gstRate.plus(rateOf(line.components, 'other')).eq(row.gstRate) &&
  line.cessRate.eq(row.cessRate);

function kindOf(line: InvoiceLine, { igst }: Amounts, mode: PrintTaxMode): PrintTaxRow['kind'] {
  if (line.taxCode === 'exempt') return 'exempt';
  if (line.gstRate.isZero() && !line.other.isZero()) return 'levy';
  return line.taxCode === 'igst' || !igst.isZero() || (line.taxCode === '' && mode === 'inter') ? 'igst' : 'gst';
}

/** The rates of CGST and SGST if they differ. Usually they are the same, and the result is empty. */
function unevenRates({ components }: InvoiceLine): Pick<PrintTaxRow, 'cgstRate' | 'sgstRate'> {
  const [cgst, sgst] = [rateOf(components, 'cgst'), rateOf(components, 'sgst')];
  return cgst.eq(sgst) ? {} : { cgstRate: printRate(cgst), sgstRate: printRate(sgst) };
}

/**
 * Key for grouping lines by their exact taxes. 13% GST, and 12% GST with another tax of 1%, are stored as one row but
 * printed as two.
 */
const taxesOf = (line: InvoiceLine) =>
  JSON.stringify([line.gstRate, unevenRates(line), leviesOf([line]).map(({ name, rate }) => [name, rate])]);

/**
 * The rows of the tax summary, one for each kind and rate of tax. Charges with tax, such as freight, get a row of their
 * own after the items with the same rate.
 */
export function printTaxRows(
  taxes: readonly InvoiceTax[],
  lines: readonly InvoiceLine[],
  mode: PrintTaxMode,
  figure: (amount: Decimal) => string,
  t: T,
): PrintTaxRow[] {
  const items = lines.filter(({ kind }) => kind !== 'charge');
  // `toSorted` does not exist in the JavaScript engine on phones.
  const mainItem = [...items].sort((a, b) => b.taxable.cmp(a.taxable))[0];
  // A charge without an HSN code gets the code of the item with the highest taxable amount, as in the GST returns.
  const codeOf = ({ kind, hsnSac }: InvoiceLine) => hsnSac || (kind === 'charge' ? mainItem?.hsnSac : '');

  const taxRow = (rowLines: Some<InvoiceLine>, hsnLines: readonly InvoiceLine[]): PrintTaxRow => {
    const amounts = amountsBy((name) => sum(rowLines.map((line) => line[name])));
    const [line] = rowLines;
    return {
      kind: kindOf(line, amounts, mode),
      hsn: [...new Set(hsnLines.map(codeOf).filter(Boolean))].join(', '),
      rate: printRate(line.gstRate),
      taxable: figure(amounts.taxable),
      cgst: figure(amounts.cgst),
      sgst: figure(amounts.sgst),
      igst: figure(amounts.igst),
      cess: figure(amounts.cess),
      total: figure(taxInPaise(amounts)),
      ...unevenRates(line),
      levies: leviesOf(rowLines).map((levy) => ({
        label: levyText(levy, t('print_otherTax')),
        value: figure(levy.amount),
      })),
    };
  };

  const taxedLines = lines.filter((line) => line.taxCode !== 'none' || !line.other.isZero());
  return taxes
    .flatMap((row) =>
      groupedBy(
        taxedLines.filter((line) => matches(line, row)),
        taxesOf,
      ),
    )
    .flatMap((group) => {
      const isTaxedCharge = (line: InvoiceLine) => line.kind === 'charge' && bearsTax(line);
      const [charges, others] = [group.filter(isTaxedCharge), group.filter((line) => !isTaxedCharge(line))];
      const othersAreEmpty = charges.length > 0 && sum(others.map(({ taxable }) => taxable)).isZero();
      const otherItems = others.filter(({ kind }) => kind !== 'charge');
      return [
        ...(isSome(others) && !othersAreEmpty ? [taxRow(others, otherItems)] : []),
        ...(isSome(charges) ? [taxRow(charges, charges)] : []),
      ];
    });
}
