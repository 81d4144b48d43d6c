import type { GstLineResult } from '@/domain/gst/gstDocument';
import { supplierIssued } from '@/domain/gst/gstSides';
import { UnitConversion } from '@/domain/items/unitConversion';
import { type Decimal, fixedString, sum, zero } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import { writeFields } from '../../documents/fields';
import { lineFields } from '../../documents/lineFields';
import type { ResolvedBatchSerial } from '../../stock/batches';
import { ensureBatches } from '../../stock/batchWriters';
import type { DbTransaction } from '../../store/database';
import { insertStamp } from '../../store/rowStamp';
import { insertRows } from '../../store/sql';
import type { FinalizerContext } from '../context';
import { FinalizeException } from '../failures';
import { type ComputedDocument, factorOf, lineDiscount } from './compute';
import type { DocumentInput, LineInput } from './documentInput';

const fixed = (value: Decimal) => fixedString(value, Rounding.line);

function baseQty(qty: Decimal | null | undefined, line: LineInput): string {
  const base = UnitConversion.toBase(qty ?? zero, factorOf(line));
  return base.decimalPlaces() > Rounding.line ? base.toFixed() : fixed(base);
}

/** The line's choice for input tax credit. Empty if there is none, e.g. on a sale. */
export function itcOf(docType: string, { itc }: LineInput): string {
  if (supplierIssued(docType)) return itc ?? 'input';
  return docType === 'expense' ? (itc ?? '') : '';
}

function lineRow(docType: string, line: LineInput, result: GstLineResult, bs: ResolvedBatchSerial) {
  return {
    ...writeFields(lineFields, line, docType),
    kind: line.kind ?? 'item',
    unit_factor: factorOf(line).toString(),
    base_qty: baseQty(line.qty, line),
    base_free_qty: baseQty(line.freeQty, line),
    discount: fixed(lineDiscount(line)),
    itc: itcOf(docType, line),
    tax_code: line.taxCode ?? '',
    tax_components: line.components?.length
      ? JSON.stringify(line.components.map(({ kind, rate, name }) => ({ kind, rate: rate.toString(), name })))
      : null,
    batch_id: bs.batchId,
    batch_snapshot: bs.snapshot,
    serial_nos: bs.serialNos.length > 0 ? JSON.stringify(bs.serialNos) : null,
    agreed: line.agreed ? JSON.stringify(line.agreed) : null,
    foreign_total: fixed(result.foreignTotal),
    taxable: fixed(result.taxable),
    cgst: fixed(result.cgst),
    sgst: fixed(result.sgst),
    igst: fixed(result.igst),
    cess: fixed(result.cess),
    other: fixed(result.other),
  };
}

/** The rates and the tax code by which the tax summary groups lines. Taxes other than GST are added to `gst_rate`. */
function taxKey({ gstRate, components = [], cessRate, taxCode }: LineInput) {
  const levies = components.filter(({ kind }) => kind === 'other').map(({ rate }) => rate);
  return {
    gst_rate: sum([gstRate, ...levies]).toString(),
    cess_rate: (cessRate ?? zero).toString(),
    tax_code: taxCode ?? '',
  };
}

function taxSummary(lines: readonly LineInput[], results: readonly GstLineResult[]) {
  const groups = new Map<string, { key: ReturnType<typeof taxKey>; results: GstLineResult[] }>();
  results.forEach((result, index) => {
    const key = taxKey(lines[index] as LineInput);
    const name = Object.values(key).join('|');
    const group = groups.get(name) ?? { key, results: [] };
    group.results.push(result);
    groups.set(name, group);
  });
  return [...groups.values()].map((group) => {
    const total = (part: keyof GstLineResult) => fixed(sum(group.results.map((result) => result[part])));
    return {
      ...group.key,
      taxable: total('taxable'),
      cgst: total('cgst'),
      sgst: total('sgst'),
      igst: total('igst'),
      cess: total('cess'),
      other: total('other'),
    };
  });
}

/** Writes a document's lines and tax summary, and returns the ids of the lines. */
export async function writeLines(
  tx: DbTransaction,
  ctx: FinalizerContext,
  input: DocumentInput,
  invoiceId: string,
  { calc, bs }: ComputedDocument,
): Promise<string[]> {
  const batches = bs.flatMap(({ batch, batchId }, index) =>
    batch && batchId ? [{ batch, batchId, itemId: input.lines[index]?.itemId ?? '' }] : [],
  );
  await ensureBatches(tx, ctx.writer, input.orgId, input.companyId, batches);
  const rows = input.lines.map((line, index) => {
    const [result, resolved] = [calc.lines[index], bs[index]];
    if (!result || !resolved) throw new FinalizeException('tax_result_missing');
    return {
      id: ctx.uuid(),
      invoice_id: invoiceId,
      line_no: index + 1,
      ...lineRow(input.docType, line, result, resolved),
      ...insertStamp(input, ctx),
    };
  });
  await insertRows(tx, 'invoice_lines', rows);
  const taxes = taxSummary(input.lines, calc.lines).map((group) => ({
    id: ctx.uuid(),
    invoice_id: invoiceId,
    ...group,
    ...insertStamp(input, ctx),
  }));
  await insertRows(tx, 'invoice_taxes', taxes);
  return rows.map(({ id }) => id);
}
