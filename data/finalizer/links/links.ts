import type { AllocationRow } from '@/domain/documents/allocation';
import { BillLinks } from '@/domain/documents/billLinks';
import { changedLinks } from '@/domain/documents/changedLinks';
import { Rounding } from '@/domain/money/rounding';
import type { DbTransaction, Row } from '../../store/database';
import { int, minor, str, text } from '../../store/rowReaders';
import { deleteRow, insertStamp, ownerOf, updateRow, updateRows } from '../../store/rowStamp';
import { insertRows, sqlInt } from '../../store/sql';
import type { FinalizerContext } from '../context';
import type { BillLinkInput } from '../documents/documentInput';
import { FinalizeException } from '../failures';
import type { FilledFrom } from '../filledFrom';
import type { PaymentKindRules } from '../kinds';
import { billStates } from './billState';

/** A payment with the bills that it settles. The bills must have the same party and firm as the payment. */
export interface LinkedPayment {
  readonly partyId?: string | null;
  readonly firmId: string;
  readonly links: readonly AllocationRow[];
}

/**
 * Checks that a payment can settle the listed bills. An amount that is kept or lowered passes even if its bill was
 * cancelled, paid or switched to cash since.
 */
export async function checkLinkTargets(
  tx: DbTransaction,
  kind: PaymentKindRules,
  { partyId, firmId, links }: LinkedPayment,
  paymentId: string,
): Promise<void> {
  const bills = await billStates(
    tx,
    links.map((link) => link.invoiceId),
    { paymentId },
  );
  for (const { invoiceId, amountMinor } of links) {
    const state = bills.get(invoiceId);
    if (!state) throw new FinalizeException('link_bill_not_open');
    const { bill } = state;
    if (text(bill, 'party_id') !== (partyId ?? '')) throw new FinalizeException('link_other_party');
    if (text(bill, 'firm_id') !== firmId) throw new FinalizeException('link_other_firm');
    if (amountMinor <= state.ownMinor) continue;
    if (!isLive(bill)) throw new FinalizeException('link_bill_not_open');
    const settles = kind.billTypes.includes(text(bill, 'doc_type'));
    if (!settles || !isOnCredit(bill)) throw new FinalizeException(kind.notCredit);
    if (amountMinor > state.openMinor) throw new FinalizeException('link_exceeds_balance');
  }
}

function isLive(bill: Row): boolean {
  return bill.status === 'finalized' && bill.deleted_at === null;
}

/** A bill without a payment mode counts as on credit. */
export function isOnCredit(bill: Row): boolean {
  return (str(bill, 'payment_mode') ?? 'credit') === 'credit';
}

/** Returns a formatter for the `amount_fx` columns: decimal text in the company's currency, e.g. "350.00". */
export async function amountText(tx: DbTransaction, companyId: string): Promise<(amount: bigint) => string> {
  const row = await tx.getOptional(
    `SELECT u.minor_units FROM companies c JOIN currencies u ON u.code = c.base_currency WHERE c.id = ?`,
    [companyId],
  );
  const places = (row && int(row, 'minor_units')) ?? 2;
  return (amount) => Rounding.fixed(Rounding.fromMinor(amount, places), places);
}

/** The bills that a payment settles, as stored now. */
export async function paymentLinks(tx: DbTransaction, paymentId: string): Promise<AllocationRow[]> {
  const rows = await tx.getAll(
    'SELECT invoice_id, amount_minor FROM payment_allocations WHERE payment_id = ? AND deleted_at IS NULL ORDER BY id',
    [paymentId],
  );
  return rows.map((row) => ({ invoiceId: text(row, 'invoice_id'), amountMinor: minor(row, 'amount_minor') }));
}

/** Replaces the stored links of a payment with the given ones. An empty list leaves the whole payment unused. */
export async function writeLinks(
  tx: DbTransaction,
  ctx: FinalizerContext,
  payment: Row,
  links: readonly AllocationRow[],
): Promise<void> {
  const paymentId = text(payment, 'id');
  const wanted = new Map(
    links.filter((link) => link.amountMinor > 0n).map((link) => [link.invoiceId, link.amountMinor]),
  );
  const stored = await tx.getAll(
    'SELECT id, invoice_id, amount_minor FROM payment_allocations WHERE payment_id = ? AND deleted_at IS NULL ORDER BY id',
    [paymentId],
  );
  if (wanted.size === 0 && stored.length === 0) return;
  const fx = await amountText(tx, text(payment, 'company_id'));
  const columns = (amount: bigint) => ({ amount_minor: sqlInt(amount), amount_fx: fx(amount) });
  for (const row of stored) {
    const billId = text(row, 'invoice_id');
    const amount = wanted.get(billId);
    // Each amount is used once, so that a second link of the payment to the same bill is deleted.
    wanted.delete(billId);
    if (amount === undefined) await deleteRow(tx, 'payment_allocations', text(row, 'id'), ctx);
    else if (amount !== minor(row, 'amount_minor')) {
      await updateRow(tx, 'payment_allocations', text(row, 'id'), columns(amount), ctx);
    }
  }
  await insertRows(
    tx,
    'payment_allocations',
    [...wanted].map(([invoiceId, amount]) => ({
      id: ctx.uuid(),
      payment_id: paymentId,
      invoice_id: invoiceId,
      ...columns(amount),
      fx_diff_minor: 0,
      ...insertStamp(ownerOf(payment), ctx),
    })),
  );
}

/**
 * Refuses a new total of a bill if it is lower than the money received and linked. `countBillLinks` is false if the
 * stored set-offs are about to be replaced, and so do not count.
 */
export async function assertFitsTotal(
  tx: DbTransaction,
  billId: string,
  received: bigint,
  total: bigint,
  countBillLinks: boolean,
): Promise<void> {
  const state = (await billStates(tx, [billId])).get(billId);
  if (!state) return;
  const linked = state.paidMinor + (countBillLinks ? state.setOffMinor : 0n);
  if (linked > total) throw new FinalizeException('links_exceed_total');
  if (received + linked > total) throw new FinalizeException('received_exceeds_total');
}

const BILL_LINKS_SQL = `SELECT id, receivable_invoice_id, payable_invoice_id, amount_minor FROM bill_links
  WHERE (receivable_invoice_id = ? OR payable_invoice_id = ?) AND deleted_at IS NULL`;

/** Deletes a bill's payment links and set-offs, so that the payments and the other bills can be linked again. */
export async function unlinkBill(
  tx: DbTransaction,
  stamps: Pick<FinalizerContext, 'hlc' | 'now'> & { readonly at?: Date },
  billId: string,
): Promise<void> {
  const deleted = { deleted_at: stamps.now };
  const ids = (rows: readonly Row[]) => rows.map((row) => text(row, 'id'));
  const allocations = await tx.getAll(
    'SELECT id FROM payment_allocations WHERE invoice_id = ? AND deleted_at IS NULL',
    [billId],
  );
  await updateRows(tx, 'payment_allocations', ids(allocations), deleted, stamps);
  const links = await tx.getAll(BILL_LINKS_SQL, [billId, billId]);
  await updateRows(tx, 'bill_links', ids(links), deleted, stamps);
}

const otherBill = (link: Row, billId: string): string =>
  text(link, link.payable_invoice_id === billId ? 'receivable_invoice_id' : 'payable_invoice_id');

/**
 * The set-offs that a save has to write, including those that other devices have stored since the form was filled. Null
 * means that no set-offs have to be written.
 */
export async function changedBillLinks(
  tx: DbTransaction,
  billId: string,
  typed: readonly BillLinkInput[] | null | undefined,
  { links: shown }: FilledFrom = {},
): Promise<readonly BillLinkInput[] | null> {
  if (!typed || !shown) return typed ?? null;
  const stored = await tx.getAll(BILL_LINKS_SQL, [billId, billId]);
  return changedLinks(
    shown,
    typed,
    stored.map((link) => ({ invoiceId: otherBill(link, billId), amountMinor: minor(link, 'amount_minor') })),
  );
}

/**
 * Replaces the set-offs of a bill with the given ones. Only bills of opposite sides can be set off, e.g. a sale and a
 * purchase.
 */
export async function writeBillLinks(
  tx: DbTransaction,
  ctx: FinalizerContext,
  billId: string,
  links: readonly BillLinkInput[],
): Promise<void> {
  const bills = await billStates(tx, [billId, ...links.map((link) => link.invoiceId)], { billId });
  const own = bills.get(billId);
  if (!own) throw new FinalizeException('invoice_not_found');
  const { bill, valueMinor, receivedMinor, paidMinor } = own;
  const side = BillLinks.side(text(bill, 'doc_type'));
  const partyId = str(bill, 'party_id');
  // A cash bill is paid already. Setting it off as well would settle the other bill without any money.
  if (links.length > 0 && !(side && partyId && isOnCredit(bill))) throw new FinalizeException('bill_links_not_allowed');

  const rows = links.map((link) => {
    const other = bills.get(link.invoiceId);
    if (!other || !isLive(other.bill)) throw new FinalizeException('linked_bill_not_live');
    if (str(other.bill, 'party_id') !== partyId) throw new FinalizeException('linked_bill_other_party');
    if (other.bill.firm_id !== bill.firm_id) throw new FinalizeException('linked_bill_other_firm');
    if (!BillLinks.canLink(text(bill, 'doc_type'), text(other.bill, 'doc_type'))) {
      throw new FinalizeException('linked_bill_same_side');
    }
    return { ...link, availableMinor: isOnCredit(other.bill) ? other.openMinor : other.ownMinor };
  });
  // Removing all set-offs is always allowed, even if two devices together have settled more than the bill's total.
  const problem = rows.length > 0 && BillLinks.check(valueMinor, receivedMinor + paidMinor, rows);
  if (problem) throw new FinalizeException(problem);

  await putBillLinks(tx, ctx, bill, new Map(links.map((link) => [link.invoiceId, link.amountMinor])));
}

/** Adds to the set-offs of a bill. The caller has to check that the other bills are open for these amounts. */
export async function addBillLinks(
  tx: DbTransaction,
  ctx: FinalizerContext,
  bill: Row,
  added: readonly BillLinkInput[],
): Promise<void> {
  const billId = text(bill, 'id');
  const wanted = new Map<string, bigint>();
  const add = (id: string, amount: bigint) => wanted.set(id, (wanted.get(id) ?? 0n) + amount);
  for (const row of await tx.getAll(BILL_LINKS_SQL, [billId, billId]))
    add(otherBill(row, billId), minor(row, 'amount_minor'));
  for (const { invoiceId, amountMinor } of added) add(invoiceId, amountMinor);
  await putBillLinks(tx, ctx, bill, wanted);
}

async function putBillLinks(
  tx: DbTransaction,
  ctx: FinalizerContext,
  bill: Row,
  wanted: Map<string, bigint>,
): Promise<void> {
  const billId = text(bill, 'id');
  const receivable = BillLinks.side(text(bill, 'doc_type')) === 'receivable';
  for (const row of await tx.getAll(BILL_LINKS_SQL, [billId, billId])) {
    const otherId = otherBill(row, billId);
    const amount = wanted.get(otherId);
    wanted.delete(otherId);
    if (amount === undefined) await deleteRow(tx, 'bill_links', text(row, 'id'), ctx);
    else if (amount !== minor(row, 'amount_minor')) {
      await updateRow(tx, 'bill_links', text(row, 'id'), { amount_minor: sqlInt(amount) }, ctx);
    }
  }
  await insertRows(
    tx,
    'bill_links',
    [...wanted].map(([otherId, amount]) => ({
      id: ctx.uuid(),
      party_id: str(bill, 'party_id'),
      receivable_invoice_id: receivable ? billId : otherId,
      payable_invoice_id: receivable ? otherId : billId,
      amount_minor: sqlInt(amount),
      ...insertStamp(ownerOf(bill), ctx),
    })),
  );
}
