/*
 * Adds up sale and purchase lines into the four row sets of a GSTR-3B. Each row builder filters
 * the lines by tax kind, place or credit source and passes the matches to `addTaxed`, so no state
 * is shared and the builders can run in any order. Purchase lines feed the credit and untaxed
 * inward rows, and also one outward row, for tax under reverse charge.
 */
import { compareText } from '../../shared/compareText';
import { groupedBy } from '../../shared/groupedBy';
import type { GstPaise } from '../paiseLines';
import {
  addTaxed,
  isInterState,
  type ReturnLine,
  type SupplyKind,
  supplyPlaceOf,
  type TaxedPaise,
} from './returnLines';

/** The kind of input tax credit on a line of a purchase, expense or debit note. */
export function creditSourceOf({ bill, isService }: ReturnLine): 'import_goods' | 'import_services' | 'rcm' | 'other' {
  // Tested before reverse charge, so an overseas bill with `reverseCharge` set counts as an import
  // and not as `rcm`. An overseas expense counts as a service even if the line is not marked as
  // one.
  if (bill.gstType === 'overseas') return isService || bill.type === 'expense' ? 'import_services' : 'import_goods';
  return bill.reverseCharge ? 'rcm' : 'other';
}

export const claimedOn = (lines: readonly ReturnLine[]): TaxedPaise => addTaxed(lines.map(({ credit }) => credit));

/** The lines under reverse charge, for which the firm itself owes the tax. */
export const underReverseCharge = (inward: readonly ReturnLine[]): ReturnLine[] =>
  inward.filter(({ bill, kind }) => bill.reverseCharge && kind === 'taxable');

/**
 * Tax on the lines minus the credit claimed on them: with IGST of 1800 and a claim of 1000, 800
 * remains.
 */
const notClaimedOn = (lines: readonly ReturnLine[]): GstPaise =>
  addTaxed([...lines, addTaxed([claimedOn(lines)], -1n)]);

function outwardRows(outward: readonly ReturnLine[], inward: readonly ReturnLine[]) {
  const sumOf = (...kinds: readonly SupplyKind[]) => addTaxed(outward.filter(({ kind }) => kinds.includes(kind)));
  return [
    { line: 'outward_taxable', ...sumOf('taxable') },
    { line: 'outward_zero', ...sumOf('zero_rated') },
    { line: 'outward_nil', ...sumOf('nil_rated', 'exempt') },
    { line: 'inward_rcm', ...addTaxed(underReverseCharge(inward)) },
    { line: 'outward_non_gst', ...sumOf('non_gst') },
  ];
}

function interStateRows(outward: readonly ReturnLine[]) {
  // Registered buyers outside the composition scheme are left out.
  const listed = outward.filter(
    ({ bill, kind }) =>
      kind === 'taxable' && isInterState(bill) && (bill.gstin === '' || bill.gstType === 'composition'),
  );
  return groupedBy(listed, ({ bill }) => supplyPlaceOf(bill))
    .map((lines) => {
      // The split tests only the GSTIN, so a composition buyer without one counts as unregistered,
      // and no line is counted twice.
      const unregistered = addTaxed(lines.filter(({ bill }) => bill.gstin === ''));
      const composition = addTaxed(lines.filter(({ bill }) => bill.gstin !== ''));
      return {
        pos: supplyPlaceOf(lines[0].bill),
        unreg_taxable: unregistered.taxable,
        unreg_igst: unregistered.igst,
        comp_taxable: composition.taxable,
        comp_igst: composition.igst,
        uin_taxable: 0n,
        uin_igst: 0n,
      };
    })
    .sort((a, b) => compareText(a.pos, b.pos));
}

function creditRows(inward: readonly ReturnLine[]) {
  const creditFrom = (source: string) => ({
    line: `itc_${source}`,
    ...claimedOn(inward.filter((line) => creditSourceOf(line) === source)),
  });
  const isBlocked = ({ itc }: ReturnLine) => itc === 'ineligible_17_5';
  return [
    { line: 'itc_available', heading: true },
    ...['import_goods', 'import_services', 'rcm', 'isd', 'other'].map(creditFrom),
    { line: 'itc_ineligible', heading: true },
    { line: 'itc_17_5', ...notClaimedOn(inward.filter(isBlocked)) },
    { line: 'itc_ineligible_other', ...notClaimedOn(inward.filter((line) => !isBlocked(line))) },
  ];
}

function untaxedInwardRows(inward: readonly ReturnLine[]) {
  const untaxed = inward.filter(({ kind }) => kind !== 'taxable');
  // Non-GST lines of a composition supplier go to the exempt row instead. The second row is the
  // exact complement, so each untaxed line lands in one of the two.
  const isNonGst = ({ bill, kind }: ReturnLine) => kind === 'non_gst' && bill.gstType !== 'composition';
  const row = (line: string, lines: readonly ReturnLine[]) => ({
    line,
    inter: addTaxed(lines.filter(({ bill }) => isInterState(bill))).taxable,
    intra: addTaxed(lines.filter(({ bill }) => !isInterState(bill))).taxable,
  });
  return [
    row(
      'inward_exempt',
      untaxed.filter((line) => !isNonGst(line)),
    ),
    row('inward_non_gst', untaxed.filter(isNonGst)),
  ];
}

/**
 * The rows of a GSTR-3B by section, with credit and debit notes subtracted. The form's fixed lines are listed even if
 * they are 0.
 */
export const gstr3bSections = (outward: readonly ReturnLine[], inward: readonly ReturnLine[]) => ({
  outward: outwardRows(outward, inward),
  inter_state: interStateRows(outward),
  itc: creditRows(inward),
  inward: untaxedInwardRows(inward),
});
