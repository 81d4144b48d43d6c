import { kindOf } from '@/data/finalizer/kinds';
import { isOnCredit } from '@/data/finalizer/links/links';
import { minor } from '@/data/store/rowReaders';
import { BillLinks } from '@/domain/documents/billLinks';
import type { CompanyRow, RowData } from '../../store/companyRows';
import type { Store } from '../../store/store';
import { Refusal, tellRefusal } from '../refusals';
import { isDraft, isEnded, type SavedRecord, type Sender, Upload, type Written } from '../upload';

/** For each kind of link, the columns that name the two linked records, and the tables of these records. */
const ends = {
  payment_allocations: { payment_id: 'payments', invoice_id: 'invoices' },
  bill_links: { receivable_invoice_id: 'invoices', payable_invoice_id: 'invoices' },
} as const;
type TieTable = keyof typeof ends;
const tieTables = Object.keys(ends) as TieTable[];

/**
 * After a restore: deletes links that became invalid. Passes the linked records to `checkTies` as new. For stored
 * records, `checkTies` would throw instead of deleting an invalid link.
 */
export function removeBrokenLinks(store: Store, sender: Sender, ties: readonly CompanyRow[]): void {
  const emptyUpload = new Upload(store, sender, []);
  const changeOf = ({ table, id, data }: CompanyRow) =>
    ({ table, op: 'PUT', id, data, opId: '', before: null, after: data }) as const;
  const tied = ties.filter((row) => isTie(row) && !row.data.deleted_at).map(changeOf);
  const records = tied.filter(isTie).flatMap(({ table, data }) =>
    Object.entries(ends[table]).map(([column, of]): Written => {
      const id = `${data[column]}`;
      return { ...changeOf({ table: of, id, data: {} }), after: emptyUpload.row(of, id) };
    }),
  );
  checkTies(new Upload(store, sender, [...records, ...tied]));
}

/** Whether a change is to a link: of a payment to a bill, or between two bills that are set off. */
export const isTie = <T extends Pick<Written, 'table'>>(change: T): change is T & { table: TieTable } =>
  change.table in ends;

const amountOf = (tie: RowData | null) => (tie && !tie.deleted_at ? minor(tie, 'amount_minor') : 0n);

/**
 * Checks links between a payment and a bill, or between two bills. Both records must exist and have the same party and
 * firm. The links must not use more than a record's amount.
 */
export function checkTies(upload: Upload): void {
  const changed = upload.written.filter(isTie);
  const raised = risesOf(changed);
  const refusedLinks: { change: (typeof changed)[number]; refusal: Refusal }[] = [];
  const tied = new Map<unknown, bigint>();
  for (const change of changed) {
    const { table, data, before, after } = change;
    if (before?.deleted_at && 'amount_minor' in data) {
      throw new Refusal('changed_elsewhere', 'The link was taken away on another device.');
    }
    // A link always keeps the two records for which it was made.
    if (before && after && Object.keys(ends[table]).some((column) => before[column] !== after[column])) {
      throw new Refusal('validation_failed', 'No edit moves a link to something else.');
    }
    if (!after || (before && amountOf(after) <= amountOf(before))) continue;
    if (!settles(upload, table, after)) {
      throw new Refusal('validation_failed', 'These two do not settle each other.');
    }
    const refusal = brokenTie(upload, table, after) ?? excessOf(upload, table, after, { raised, tied });
    if (!refusal) continue;
    const columns = Object.keys(ends[table]);
    const added = columns.map((column) => upload.record(after[column])).find((record) => record?.op === 'PUT');
    if (!added) throw refusal;
    // The refused link no longer counts in the linked amount of its records.
    for (const id of columns.map((column) => after[column])) tied.set(id, tiedTo(upload, id, tied) - amountOf(after));
    refusedLinks.push({ change, refusal: savedWithoutLink(added, refusal) });
  }
  // The new records are kept, e.g. a payment that was really made. Only the links between them are refused.
  const now = new Date().toISOString();
  upload.write(refusedLinks.map(({ change: { table, id } }) => ({ table, id, data: { deleted_at: now } })));
  const notified = new Set<unknown>();
  for (const { change, refusal } of refusedLinks) {
    // One notice for each payment is enough. The notice names the payment, and the device receives all deleted links by
    // sync.
    const about = `${refusal.reason} ${change.after?.payment_id ?? change.id}`;
    if (!notified.has(about)) tellRefusal(upload.store, refusal, { sender: upload.sender, changes: [change] });
    notified.add(about);
  }
  for (const record of upload.records) checkTiesOf(upload, record);
}

/**
 * The notice that a new record was saved without its link. Its reasons never stand for a refused edit, which the user has
 * to make again. Older versions of the app do not know them, and only show the message.
 */
function savedWithoutLink({ table, after }: SavedRecord, refusal: Refusal): Refusal {
  // The links exceed the new payment itself. The usual notice says to open the payment and link its bills again.
  if (table === 'payments' && refusal.reason === 'over_allocated') return refusal;
  const ofPayment = refusal.reason === 'over_linked' ? 'bill_marked_paid' : 'payment_not_linked';
  const message = `${after.number || 'The new entry'} is saved. Only its link is missing.`;
  return new Refusal(table === 'payments' ? ofPayment : 'bill_not_linked', message);
}

/** By how much the upload raises the linked amount of each record. */
function risesOf(changed: readonly Pick<Written, 'table' | 'before' | 'after'>[]): ReadonlyMap<unknown, bigint> {
  const rises = new Map<unknown, bigint>();
  for (const { table, before, after } of changed) {
    for (const column of after ? Object.keys(ends[table as TieTable]) : []) {
      const id = `${column} ${after?.[column]}`;
      rises.set(id, (rises.get(id) ?? 0n) + amountOf(after) - amountOf(before));
    }
  }
  return rises;
}

/** All links of a payment or bill. */
function tiesOf(upload: Upload, id: unknown) {
  return tieTables.flatMap((table) =>
    Object.keys(ends[table]).flatMap((column) => upload.rowsWith(table, column, id).map((tie) => ({ ...tie, table }))),
  );
}

function tiedTo(upload: Upload, id: unknown, known = new Map<unknown, bigint>()): bigint {
  const tied = known.get(id) ?? tiesOf(upload, id).reduce((sum, { data }) => sum + amountOf(data), 0n);
  known.set(id, tied);
  return tied;
}

/**
 * Whether the types of the two linked records allow the link, e.g. a payment received and a sale. If a record is
 * missing, returns true: `brokenTie` then refuses the link.
 */
function settles(upload: Upload, table: TieTable, tie: RowData): boolean {
  const typeOf = (id: unknown) => upload.row('invoices', id)?.doc_type;
  if (table === 'payment_allocations') {
    const [payment, type] = [upload.row('payments', tie.payment_id), typeOf(tie.invoice_id)];
    return !payment || !type || kindOf(payment).billTypes.some((one) => one === type);
  }
  const types = [tie.receivable_invoice_id, tie.payable_invoice_id].map(typeOf);
  return !types.every(Boolean) || BillLinks.canLink(`${types[0]}`, `${types[1]}`);
}

function brokenTie(upload: Upload, table: TieTable, tie: RowData): Refusal | null {
  const [one, other] = Object.entries(ends[table]).map(([column, of]) => upload.row(of, tie[column]));
  if (!one || !other || [one, other].some((row) => isEnded(row) || isDraft(row))) {
    return new Refusal('changed_elsewhere', 'A link cannot stay with what was refused, cancelled or deleted.');
  }
  if (one.firm_id !== other.firm_id) return otherFirm();
  return one.party_id === other.party_id ? null : new Refusal('changed_elsewhere', 'What is linked has another party.');
}

const settledTwice = () => new Refusal('over_linked', 'The bill was settled on another device too.');
const otherFirm = () => new Refusal('firm_mismatch', 'What is linked belongs to another firm.');

/** Returns a refusal if more is linked to a payment or bill than its amount allows. */
function overdrawn(upload: Upload, table: 'payments' | 'invoices', id: unknown, tied: bigint): Refusal | null {
  const row = upload.row(table, id) ?? {};
  if (table === 'payments') {
    const worth = minor(row, 'amount_minor') + minor(row, 'discount_minor');
    return tied > worth ? new Refusal('over_allocated', 'The payment was linked on another device too.') : null;
  }
  const owed = minor(row, 'grand_total_minor') - minor(row, 'loyalty_value_minor') - minor(row, 'received_minor');
  return tied > 0n && tied > owed ? settledTwice() : null;
}

interface Sums {
  /** By how much the upload raises the linked amount of each record. */
  readonly raised: ReadonlyMap<unknown, bigint>;
  /** Total linked amount of each payment and bill, filled as needed. */
  readonly tied: Map<unknown, bigint>;
}

function excessOf(upload: Upload, table: TieTable, tie: RowData, { raised, tied }: Sums): Refusal | null {
  const bills = Object.entries(ends[table]).flatMap(([column, of]) => (of === 'invoices' ? [tie[column]] : []));
  if (!bills.every((id) => isOnCredit(upload.row('invoices', id) ?? {}))) {
    return new Refusal('over_linked', 'The bill was marked as paid on another device.');
  }
  // If this upload creates or edits the payment, its links may exceed what the bill owes: the same bill may have been
  // paid on two devices, and both payments are real. The user can move the excess to the party's advance.
  const isFreshMoney = upload.record(tie.payment_id) !== undefined;
  for (const [column, of] of Object.entries(ends[table])) {
    const id = tie[column];
    const isMore = (raised.get(`${column} ${id}`) ?? 0n) > 0n;
    const excess =
      isMore && !(isFreshMoney && of === 'invoices') && overdrawn(upload, of, id, tiedTo(upload, id, tied));
    if (excess) return excess;
  }
  return null;
}

/** Checks that a bill has the same firm as its returns, and that an edited record still fits its links. */
function checkTiesOf(upload: Upload, { table, op, id, data, before, after }: SavedRecord): void {
  if ((table !== 'invoices' && table !== 'payments') || isDraft(after)) return;
  if ('firm_id' in data || 'ref_invoice_id' in data) {
    const returns = op === 'PATCH' ? upload.rowsWith('invoices', 'ref_invoice_id', id).map((note) => note.data) : [];
    const bills = [upload.row('invoices', after.ref_invoice_id), ...returns.filter((note) => !isDraft(note))];
    if (bills.some((bill) => bill && bill.firm_id !== after.firm_id)) throw otherFirm();
  }
  if (op === 'PUT') return;
  const ties = tiesOf(upload, id);
  // If a device marks a bill as paid without knowing of its payment, the money would count twice.
  if (before && isOnCredit(before) && !isOnCredit(after) && ties.some((tie) => upload.isUnknown(tie)))
    throw settledTwice();
  const broken = ties.map((tie) => brokenTie(upload, tie.table, tie.data));
  const refusal = broken.find(Boolean) ?? overdrawn(upload, table, id, tiedTo(upload, id));
  if (refusal) throw refusal;
}
