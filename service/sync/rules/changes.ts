import { documentFactsOf } from '@/data/documents/documentTies';
import type { RefusalReason } from '@/data/rejections/reasons';
import type { Row } from '@/data/store/database';
import { minor } from '@/data/store/rowReaders';
import { Conversion } from '@/domain/documents/conversion';
import { DocTypeSets } from '@/domain/documents/docTypeSets';
import {
  type ChangeRefusal,
  changeRefusal,
  type DocumentFacts,
  type DocumentTies,
  noTies,
} from '@/domain/documents/documentChange';
import type { CompanyRow, RowData } from '../../store/companyRows';
import { Refusal } from '../refusals';
import { isDraft, isEnded, type SavedRecord, type Upload } from '../upload';
import { linesOf, returnsOf } from './returnsOf';

const billed = ['source_converted', 'A bill was made from it on another device.'] as const;
const returned = ['already_returned', 'Goods of this bill came back already.'] as const;
const changed = ['changed_elsewhere', 'What it belongs to was changed on another device.'] as const;

/**
 * The reason and text of the refusal for each broken rule. The app checks the same rules, so the device usually just
 * did not know of another device's change.
 */
const reasons: Readonly<Record<ChangeRefusal, readonly [RefusalReason, string]>> = {
  doc_type_change: ['validation_failed', 'A document stays of its type.'],
  doc_converted: billed,
  order_partial_locked: billed,
  order_advance_billed: billed,
  advance_mismatch: changed,
  cheque_closed: ['cheque_closed', 'The cheque was deposited or withdrawn on another device.'],
  party_locked_by_links: changed,
  source_other_party: changed,
  ref_invoice_other_party: changed,
  returned_other_party: returned,
  firm_linked: ['firm_mismatch', 'What is linked belongs to another firm.'],
  bill_returned: returned,
  billed_below_returned: returned,
  returned_terms: returned,
  return_above_billed: returned,
  return_other_serial: ['already_returned', 'The bill has no such serial number to return.'],
  return_above_bill_total: ['changed_elsewhere', 'The bill has not so much money left to give back.'],
};

type BillRecord = SavedRecord & { readonly table: 'invoices' };

const isReturn = (row: RowData) => DocTypeSets.returns.has(`${row.doc_type}`) && Boolean(row.ref_invoice_id);

/**
 * Computes the `DocumentFacts` that `changeRefusal` compares, for the documents in an upload and for those to which
 * they refer. Caches the current facts of each document.
 */
class Documents {
  private readonly upload: Upload;
  private readonly known = new Map<string, DocumentFacts>();
  private readonly formerLines: ReadonlyMap<unknown, readonly Row[]>;

  constructor(upload: Upload) {
    this.upload = upload;
    const replaced = upload.written.flatMap(({ table, id, before }): Row[] =>
      table === 'invoice_lines' && before ? [{ id, ...before }] : [],
    );
    this.formerLines = Map.groupBy(replaced, (line) => line.invoice_id);
  }

  /** The document as the upload leaves it. */
  now(id: string, row: RowData): DocumentFacts {
    const facts = this.known.get(id) ?? documentFactsOf({ id, ...row }, linesOf(this.upload, id));
    this.known.set(id, facts);
    return facts;
  }

  /** The document before the upload. Returns null for a new document or a draft. */
  former({ id, before }: BillRecord): DocumentFacts | null {
    if (!before || isDraft(before)) return null;
    return documentFactsOf({ id, ...before }, this.formerLines.get(id) ?? linesOf(this.upload, id));
  }
}

function tiesOfDocument(upload: Upload, documents: Documents, { id, after }: BillRecord): DocumentTies {
  const links = upload.rowsWith('document_links', 'source_id', id);
  const sources = upload.rowsWith('document_links', 'bill_id', id).map(({ data }) => data.source_id);
  const chequesOf = (source: unknown) => upload.rowsWith('cash_transfers', 'cheque_source_id', source);
  const hasAdvance = DocTypeSets.orders.has(`${after.doc_type}`) && minor(after, 'received_minor') > 0n;
  // A billed document without an advance may still be cancelled if the device knew of the bill, or if it does not say
  // what it knew (`seenOp` is null).
  const mayEnd = (link: CompanyRow) => !hasAdvance && (upload.sender.seenOp === null || !upload.isUnknown(link));
  const isHeldBy = (link: CompanyRow) => {
    const bill = upload.row('invoices', link.data.bill_id);
    return bill !== null && !isEnded(bill) && !mayEnd(link);
  };
  return {
    // Links are checked by `checkTies`, which compares the party and firm of both sides.
    settledBy: [],
    converted: sources.length > 0,
    advanceBanked: sources.some((source) => chequesOf(source).length > 0),
    billed: Conversion.state(
      `${after.doc_type}`,
      links.map(({ data }) => ({ closes: data.closes === 1 })),
    ),
    advanceBilled: links.some(isHeldBy),
    closedCheques: chequesOf(id).map(({ data }) => `${data.cheque_row_id ?? ''}`),
    returns: isReturn(after) ? [] : returnsOf(upload, id).map((note) => documents.now(note.id, note.data)),
    // Returns are checked in `checkReturns`, together with the other returns of the same bill.
    returned: null,
  };
}

function refuseIfForbidden(...[before, after, ties]: Parameters<typeof changeRefusal>): void {
  const refusal = changeRefusal(before, after, ties);
  if (refusal) throw new Refusal(...reasons[refusal]);
}

/**
 * Combines several returns of one bill into one, since together they may exceed the bill even if each alone does not.
 */
function joined(notes: readonly DocumentFacts[], like: DocumentFacts): DocumentFacts {
  return {
    ...like,
    goods: notes.flatMap(({ goods }) => goods),
    charges: notes.flatMap(({ charges }) => charges),
    sumMinor: notes.reduce((all, { sumMinor }) => all + sumMinor, 0n),
  };
}

const isOfOther = (bill: RowData, note: RowData) => (bill.party_id || null) !== (note.party_id || null);

function checkReturns(upload: Upload, documents: Documents, billId: string, notes: readonly BillRecord[]): void {
  const bill = upload.row('invoices', billId);
  // A return stays valid without its bill, but no new return can be made of a cancelled or deleted bill.
  if (!bill) return;
  if (notes.some(({ op, after }) => op === 'PUT' && (isEnded(bill) || isOfOther(bill, after)))) {
    throw new Refusal('changed_elsewhere', 'The bill was cancelled or given to another party on another device.');
  }
  const own = new Set(notes.map(({ id }) => id));
  const others = returnsOf(upload, billId).filter(({ id }) => !own.has(id));
  const [first, ...more] = notes.map(({ id, after }) => documents.now(id, after));
  if (!first) return;
  const former = notes.flatMap((note) => documents.former(note) ?? []);
  refuseIfForbidden(former.length > 0 ? joined(former, first) : null, joined([first, ...more], first), {
    ...noTies,
    returned: {
      bill: documents.now(billId, bill),
      others: others.map((note) => documents.now(note.id, note.data)),
    },
  });
}

/**
 * Refuses changes to documents that the app itself would have refused, had it known of the changes by other devices.
 */
export function checkChanges(upload: Upload): void {
  const documents = new Documents(upload);
  const saved = upload.records.filter((one): one is BillRecord => one.table === 'invoices' && !isDraft(one.after));
  for (const record of saved) {
    const before = documents.former(record);
    if (!before) continue;
    const after = isEnded(record.after) ? null : documents.now(record.id, record.after);
    refuseIfForbidden(before, after, tiesOfDocument(upload, documents, record));
  }
  const activeReturns = saved.filter(({ after }) => !isEnded(after) && isReturn(after));
  const byBill = Map.groupBy(activeReturns, ({ after }) => `${after.ref_invoice_id}`);
  for (const [billId, notes] of byBill) checkReturns(upload, documents, billId, notes);
}
