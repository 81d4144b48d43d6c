/*
 * Produces GSTR-1 in two forms from the same two readings of the books, the outward lines and the
 * numbers used: a JSON file for one month and a workbook with a sheet for each section. The
 * workbook takes the nested records of the return, flattens them to rows and picks the cells by
 * field name, so the same keys serve as column list and title lookup.
 */
import { gstr1File, gstr1Tables } from '@/domain/reports/returns/gstr1File';
import { type NamedSheet, xlsxSheetsBytes } from '@/printing/sheets/xlsx';
import { letterhead } from '../books/letterhead';
import type { Asked } from '../engine/report';
import { numbersUsed, outwardLines } from '../gst/returnBooks';
import { plainCell } from './cellWords';

export async function gstr1Json(asked: Asked) {
  const { gstin } = await letterhead(asked);
  // The return month comes from the start date alone: `2025-06-01` gives `2025-06`. The numbers
  // used still cover the period up to `to`, so that must lie in the same month.
  return gstr1File(gstin ?? '', asked.from.slice(0, 7), await outwardLines(asked), await numbersUsed(asked));
}

/**
 * The column titles of the GSTR-1 workbook. They are always in English, like the official form with which the
 * accountant compares them.
 */
const captions = {
  ctin: 'GSTIN of Recipient',
  name: 'Receiver Name',
  inum: 'Invoice Number',
  idt: 'Invoice Date',
  ntty: 'Note Type',
  nt_num: 'Note Number',
  nt_dt: 'Note Date',
  val: 'Value',
  pos: 'Place of Supply',
  rchrg: 'Reverse Charge',
  inv_typ: 'Invoice Type',
  exp_typ: 'Export Type',
  sply_ty: 'Supply Type',
  typ: 'Type',
  rt: 'Rate',
  txval: 'Taxable Value',
  iamt: 'Integrated Tax',
  camt: 'Central Tax',
  samt: 'State/UT Tax',
  csamt: 'Cess',
  nil_amt: 'Nil Rated',
  expt_amt: 'Exempted',
  ngsup_amt: 'Non-GST',
  hsn_sc: 'HSN',
  user_desc: 'Description',
  uqc: 'UQC',
  qty: 'Total Quantity',
  nature: 'Nature of Document',
  from: 'Sr. No. From',
  to: 'Sr. No. To',
  totnum: 'Total Number',
  cancel: 'Cancelled',
  net_issue: 'Net Issued',
} as const;

/**
 * Typed by the captions, so a column without a title does not compile.
 */
type Field = keyof typeof captions;
type Fields = Readonly<Record<string, unknown>>;

/**
 * Turns a nested record of the JSON file into flat rows: one for each entry of its innermost list, with the fields of
 * all levels above.
 */
function flattened({ itm_det: details, ...record }: Fields): Fields[] {
  // Each level may have one list at most, as the first one found is followed. An invoice with two
  // tax rates in `itms` gives two rows, each with the invoice's own fields; an empty list gives
  // none. On equal keys the inner level wins.
  const inner = Object.values(record).find(Array.isArray);
  return inner
    ? inner.flatMap(flattened).map((row) => ({ ...record, ...row }))
    : [{ ...record, ...(details as Fields) }];
}

const taxes: readonly Field[] = ['rt', 'txval', 'iamt', 'camt', 'samt', 'csamt'];
const invoice: readonly Field[] = ['name', 'inum', 'idt', 'val'];
const note: readonly Field[] = ['name', 'nt_num', 'nt_dt', 'ntty', 'val', 'pos'];
const code: readonly Field[] = ['hsn_sc', 'user_desc', 'uqc', 'qty', ...taxes];

/** GSTR-1 as an Excel file for the accountant, with one sheet for each section. */
export async function gstr1Workbook(asked: Asked): Promise<Uint8Array> {
  const tables = gstr1Tables(await outwardLines(asked), await numbersUsed(asked), { withNames: true });
  // Fields that a record lacks become blank cells, so an interstate invoice needs no zeros for
  // central and state tax.
  const sheet = (name: string, records: readonly Fields[], fields: readonly Field[]): NamedSheet => ({
    name,
    rows: [
      fields.map((field) => captions[field]),
      ...records.flatMap(flattened).map((row) => fields.map((field) => plainCell(row[field]))),
    ],
  });
  const docs = tables.docs.map((each) => ({
    ...each,
    nature: each.doc_num === 1 ? 'Invoices for outward supply' : 'Credit Note',
  }));
  return xlsxSheetsBytes([
    sheet('b2b', tables.b2b, ['ctin', ...invoice, 'pos', 'rchrg', 'inv_typ', ...taxes]),
    sheet('b2cl', tables.b2cl, [...invoice, 'pos', ...taxes]),
    sheet('b2cs', tables.b2cs, ['sply_ty', 'typ', 'pos', ...taxes]),
    sheet('cdnr', tables.cdnr, ['ctin', ...note, 'rchrg', 'inv_typ', ...taxes]),
    sheet('cdnur', tables.cdnur, ['typ', ...note, ...taxes]),
    sheet('exp', tables.exp, ['exp_typ', ...invoice, 'rt', 'txval', 'iamt', 'csamt']),
    sheet('exemp', tables.nil, ['sply_ty', 'nil_amt', 'expt_amt', 'ngsup_amt']),
    sheet('hsn(b2b)', tables.hsn_b2b, code),
    sheet('hsn(b2c)', tables.hsn_b2c, code),
    sheet('docs', docs, ['nature', 'from', 'to', 'totnum', 'cancel', 'net_issue']),
  ]);
}
