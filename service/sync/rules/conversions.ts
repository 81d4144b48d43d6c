import { inUnit, lineUnitOf } from '@/data/documents/conversionSource';
import { advanceOf, storedBillRows } from '@/data/finalizer/payments/splits';
import { minor, num } from '@/data/store/rowReaders';
import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { sum } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import { type CompanyRow, type RowData, replaceRow } from '../../store/companyRows';
import type { Store } from '../../store/store';
import { Refusal } from '../refusals';
import { isEnded, type Sender, Upload } from '../upload';
import { checkChanges } from './changes';
import { linesOf } from './returnsOf';

export const converted = () => new Refusal('source_converted', 'A bill was made from it on another device.');
const advanceOn = (source: RowData) =>
  DocTypeSets.orders.has(`${source.doc_type}`) ? minor(source, 'received_minor') : 0n;

/**
 * Refuses a bill that is made from another document, e.g. an order, if another device has billed, changed or cancelled
 * that document in the meantime.
 */
export function checkConversions(upload: Upload): void {
  const links = upload.saved('document_links');
  // The bills whose source lines, e.g. the lines of the billed order, all still exist.
  const asKnown = new Set(
    [...new Set(links.map(({ after }) => after.bill_id))].filter((id) => knowsSources(upload, id)),
  );
  const linked = new Set<unknown>();
  for (const { id, after: link } of links) {
    if (linked.has(link.source_id)) throw converted();
    linked.add(link.source_id);
    const source = upload.row('invoices', link.source_id);
    const bill = upload.row('invoices', link.bill_id) ?? {};
    const others = upload.rowsWith('document_links', 'source_id', link.source_id).filter((other) => other.id !== id);
    if (isTaken(upload, link, others)) throw converted();
    const isAsKnown =
      source &&
      !isEnded(source) &&
      (source.party_id ?? '') === (bill.party_id ?? '') &&
      advanceOn(source) === advanceOf(storedBillRows(bill)) &&
      asKnown.has(link.bill_id);
    if (!isAsKnown) {
      throw new Refusal('changed_elsewhere', 'What it was made from was changed or cancelled on another device.');
    }
  }
}

const knowsSources = (upload: Upload, billId: unknown) =>
  linesOf(upload, billId).every((line) => !line.source_line_id || upload.row('invoice_lines', line.source_line_id));

function liveBills(upload: Upload, links: readonly CompanyRow[]): CompanyRow[] {
  return links.flatMap(({ data: { bill_id: id } }) => {
    const data = upload.row('invoices', id);
    return data && !isEnded(data) ? [{ table: 'invoices', id: `${id}`, data } as const] : [];
  });
}

/**
 * Whether another bill has closed the source document of this link, or the document was billed twice (see
 * `isBilledTwice`).
 */
const isTaken = (upload: Upload, link: RowData, others: readonly CompanyRow[]) =>
  others.some(({ data }) => data.closes === 1) || isBilledTwice(upload, link, others);

/**
 * Whether the bills of a document, e.g. an order, exceed its quantities because the device did not know of all bills.
 */
function isBilledTwice(upload: Upload, link: RowData, others: readonly CompanyRow[]): boolean {
  const unknownLinks = others.filter((other) => upload.isUnknown(other));
  if (liveBills(upload, unknownLinks).length === 0) return false;
  const billIds = [link.bill_id, ...liveBills(upload, others).map(({ id }) => id)];
  const billed = Map.groupBy(
    billIds.flatMap((id) => linesOf(upload, id)),
    (line) => line.source_line_id,
  );
  return linesOf(upload, link.source_id).some((ordered) => {
    const parts = (billed.get(ordered.id) ?? []).map((line) =>
      inUnit(num(line, 'qty'), lineUnitOf(line), lineUnitOf(ordered)),
    );
    return parts.length > 1 && Rounding.round(sum(parts), Rounding.line).gt(num(ordered, 'qty'));
  });
}

function isRefused(upload: Upload, row: CompanyRow): boolean {
  const made = { ...row, op: 'PUT', opId: '', before: null, after: row.data } as const;
  try {
    checkChanges(new Upload(upload.store, upload.sender, [made]));
    return false;
  } catch (error) {
    if (error instanceof Refusal) return true;
    throw error;
  }
}

/**
 * After a restore: returns the ids of accepted documents that came too late, e.g. a bill of an order that other devices
 * had already billed. `earlierUses` are the links and returns of these devices.
 */
export function madeLate(
  upload: Upload,
  accepted: readonly CompanyRow[],
  earlierUses: readonly CompanyRow[],
): ReadonlySet<unknown> {
  const links = Map.groupBy(earlierUses, ({ table, data }) => table === 'document_links' && data.source_id);
  const returned = new Set(earlierUses.map(({ data }) => data.ref_invoice_id));
  const late = new Set<unknown>();
  for (const row of accepted) {
    const { source_id: source, bill_id: bill, ref_invoice_id: returnedBill } = row.data;
    if (row.table === 'document_links') {
      if (late.has(source) || isTaken(upload, row.data, links.get(`${source}`) ?? [])) late.add(bill);
    } else if (returnedBill && (late.has(returnedBill) || (returned.has(returnedBill) && isRefused(upload, row)))) {
      late.add(row.id);
    }
  }
  return late;
}

/**
 * After a restore, an order's advance may have been reversed by several devices. Keeps one reversal, or none if the
 * order has a valid bill.
 */
export function reverseAdvancesOnce(store: Store, sender: Sender, rows: readonly CompanyRow[]): void {
  const upload = new Upload(store, sender, []);
  const posted = rows.filter(({ table }) => table === 'journal_entries');
  for (const id of new Set(posted.map(({ data }) => `${data.source_id}`))) {
    if (advanceOn(upload.row('invoices', id) ?? {}) === 0n) continue;
    const isBilled = liveBills(upload, upload.rowsWith('document_links', 'source_id', id)).length > 0;
    const entries = upload
      .rowsWith('journal_entries', 'source_id', id)
      .toSorted((a, b) => (`${a.data.hlc}` < `${b.data.hlc}` ? -1 : 1));
    const reversals = entries.slice(entries.findLastIndex(({ data }) => data.source_type === 'invoice') + 1);
    for (const entry of reversals.slice(isBilled ? 0 : 1)) {
      for (const row of [entry, ...upload.rowsWith('journal_lines', 'entry_id', entry.id)]) {
        replaceRow(store, sender.companyId, row.table, row.id, null);
      }
    }
  }
}
