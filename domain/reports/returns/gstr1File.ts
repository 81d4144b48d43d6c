import type { Decimal } from '../../money/decimal';
import { Rounding } from '../../money/rounding';
import { groupedBy } from '../../shared/groupedBy';
import { rupeesNumber } from '../rupees';
import {
  type Gstr1Section,
  gstr1HsnLists,
  gstr1Records,
  type HsnRecord,
  hsnRecords,
  type IssuedSeries,
  nilSupplyType,
} from './gstr1';
import {
  addTaxed,
  isExportBill,
  isInterState,
  isReturnNote,
  type ReturnBill,
  type ReturnLine,
  type SupplyKind,
  supplyPlaceOf,
  type TaxedPaise,
} from './returnLines';

const fileVersion = 'GST3.2.4';
/** First month in which the file has two HSN summaries instead of one. */
const twoHsnListsFrom = '2025-05';
const maxDescription = 30;

type Lines = readonly [ReturnLine, ...ReturnLine[]];

const fileDate = (date: string) => date.split('-').reverse().join('-');

/** Lists IGST, or CGST and SGST, whichever was charged. Without tax, lists the kind that would apply, as 0. */
function taxes({ taxable, igst, cgst, sgst, cess }: TaxedPaise, interState: boolean) {
  const halves = cgst !== 0n || sgst !== 0n;
  return {
    txval: rupeesNumber(taxable),
    ...((igst !== 0n || (interState && !halves)) && { iamt: rupeesNumber(igst) }),
    ...((halves || (!interState && igst === 0n)) && { camt: rupeesNumber(cgst), samt: rupeesNumber(sgst) }),
    csamt: rupeesNumber(cess),
  };
}

/**
 * One entry for each tax rate. The amounts of a credit note are negative in a `ReturnLine`, but positive in the file.
 */
function byRate(lines: Lines) {
  const [{ bill }] = lines;
  return groupedBy(lines, ({ rate }) => rate)
    .sort(([a], [b]) => a.rate - b.rate)
    .map((same) => ({ rt: same[0].rate, ...taxes(addTaxed(same, isReturnNote(bill) ? -1n : 1n), isInterState(bill)) }));
}

const items = (lines: Lines) => byRate(lines).map((itm_det, index) => ({ num: index + 1, itm_det }));

const invoice = ([{ bill }]: Lines) => ({
  inum: bill.number,
  idt: fileDate(bill.date),
  val: rupeesNumber(bill.totalMinor),
});

const note = ([{ bill }]: Lines) => ({
  ntty: 'C',
  nt_num: bill.number,
  nt_dt: fileDate(bill.date),
  val: rupeesNumber(bill.totalMinor),
});

const invoiceTypes: Partial<Record<ReturnBill['supplyType'], string>> = {
  sez_igst: 'SEWP',
  sez_lut: 'SEWOP',
  deemed: 'DE',
};

const toRegistered = (lines: Lines) => {
  const [{ bill }] = lines;
  return { pos: supplyPlaceOf(bill), rchrg: 'N', inv_typ: invoiceTypes[bill.supplyType] ?? 'R', itms: items(lines) };
};

const paysTax = (bill: ReturnBill) => bill.supplyType === 'export_igst';

const listKeys = {
  ctin: (bill: ReturnBill) => bill.gstin,
  pos: supplyPlaceOf,
  exp_typ: (bill: ReturnBill) => (paysTax(bill) ? 'WPAY' : 'WOPAY'),
};

function toConsumers(lines: Lines) {
  const [{ bill, rate }] = lines;
  const inter = isInterState(bill);
  const supply = { sply_ty: inter ? 'INTER' : 'INTRA', typ: 'OE', pos: supplyPlaceOf(bill), rt: rate };
  return { ...supply, ...taxes(addTaxed(lines), inter) };
}

function noteToOthers(lines: Lines) {
  const [{ bill }] = lines;
  if (isExportBill(bill)) return { typ: paysTax(bill) ? 'EXPWP' : 'EXPWOP', ...note(lines), itms: items(lines) };
  return { typ: 'B2CL', ...note(lines), pos: supplyPlaceOf(bill), itms: items(lines) };
}

function untaxed(lines: Lines) {
  const amount = (kind: SupplyKind) => rupeesNumber(addTaxed(lines.filter((line) => line.kind === kind)).taxable);
  const sply_ty = nilSupplyType(lines[0].bill);
  return { sply_ty, nil_amt: amount('nil_rated'), expt_amt: amount('exempt'), ngsup_amt: amount('non_gst') };
}

/**
 * Quantities are rounded to this number of decimals before they are compared with 0. If a box of 12 is sold and then
 * returned piece by piece, the rounded twelfths may not add up to exactly one box.
 */
const ROUNDING_PLACES = 6;

/** The portal accepts two decimals. A smaller quantity, e.g. a litre of a large drum, is filed as 0.01 and not as 0. */
function filedQty(qty: Decimal): number {
  const filed = Rounding.round(qty, Rounding.minor).toNumber();
  return filed || Math.sign(Rounding.round(qty, ROUNDING_PLACES).toNumber()) / 100;
}

const shortName = ({ name }: HsnRecord) => [...name].slice(0, maxDescription).join('');

/** Rows of an HSN summary. By default, `desc` is empty: it is for the portal's own description of the code. */
const hsnRows = (records: readonly HsnRecord[], describe = (name: string): object => ({ desc: '', user_desc: name })) =>
  records.map((record, index) => ({
    num: index + 1,
    hsn_sc: record.code,
    ...describe(shortName(record)),
    uqc: record.uqc,
    qty: filedQty(record.qty),
    rt: record.rate,
    txval: rupeesNumber(record.taxable),
    iamt: rupeesNumber(record.igst),
    camt: rupeesNumber(record.cgst),
    samt: rupeesNumber(record.sgst),
    csamt: rupeesNumber(record.cess),
  }));

const issued = (series: readonly IssuedSeries[]) =>
  groupedBy(series, ({ type }) => type).map((same) => ({
    doc_num: same[0].type === 'sale' ? 1 : 5,
    docs: same.map(({ from, to, count, cancelled }, index) => ({
      num: index + 1,
      from,
      to,
      totnum: count,
      cancel: cancelled,
      net_issue: count - cancelled,
    })),
  }));

/**
 * The sections of a GSTR-1, except those for advances. Empty sections are included. The entries have the field names of
 * the portal's file. `withNames` adds the buyer's `name`, for which the file has no field.
 */
export function gstr1Tables(
  outward: readonly ReturnLine[],
  series: readonly IssuedSeries[],
  { withNames = false } = {},
) {
  const records = (section: Gstr1Section) => gstr1Records(outward, section);
  const withName = (entry: (lines: Lines) => object) => (lines: Lines) =>
    withNames ? { ...entry(lines), name: lines[0].bill.partyName } : { ...entry(lines) };
  /**
   * Groups the documents of a section by the field `key`. Each group has its documents in a list with the name `list`.
   */
  const listed = (section: Gstr1Section, key: keyof typeof listKeys, list: string, entry: (lines: Lines) => object) =>
    groupedBy(records(section), ([{ bill }]) => listKeys[key](bill)).map((same) => ({
      [key]: listKeys[key](same[0][0].bill),
      [list]: same.map(withName(entry)),
    }));
  const { hsn_b2b, hsn_b2c } = gstr1HsnLists(outward);
  return {
    b2b: listed('b2b', 'ctin', 'inv', (lines) => ({ ...invoice(lines), ...toRegistered(lines) })),
    b2cl: listed('b2cl', 'pos', 'inv', (lines) => ({ ...invoice(lines), itms: items(lines) })),
    b2cs: records('b2cs').map(toConsumers),
    cdnr: listed('cdnr', 'ctin', 'nt', (lines) => ({ ...note(lines), ...toRegistered(lines) })),
    cdnur: records('cdnur').map(withName(noteToOthers)),
    exp: listed('exp', 'exp_typ', 'inv', (lines) => ({ ...invoice(lines), itms: byRate(lines) })),
    nil: records('nil').map(untaxed),
    hsn_b2b: hsnRows(hsn_b2b),
    hsn_b2c: hsnRows(hsn_b2c),
    docs: issued(series),
  };
}

const withoutEmpty = (sections: Readonly<Record<string, object>>) =>
  Object.fromEntries(Object.entries(sections).filter(([, section]) => Object.keys(section).length > 0));

/** The content of the JSON file for the portal, for one GSTIN and one month (YYYY-MM). */
export function gstr1File(
  gstin: string,
  month: string,
  outward: readonly ReturnLine[],
  series: readonly IssuedSeries[],
) {
  const { nil, hsn_b2b, hsn_b2c, docs, ...bills } = gstr1Tables(outward, series);
  return {
    gstin,
    fp: month.split('-').reverse().join(''),
    version: fileVersion,
    hash: 'hash',
    ...withoutEmpty({
      ...bills,
      nil: withoutEmpty({ inv: nil }),
      hsn: withoutEmpty(
        month < twoHsnListsFrom ? { data: hsnRows(hsnRecords(outward), (desc) => ({ desc })) } : { hsn_b2b, hsn_b2c },
      ),
      doc_issue: withoutEmpty({ doc_det: docs }),
    }),
  };
}
