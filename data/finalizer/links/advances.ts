import { Allocation } from '@/domain/documents/allocation';
import { BillLinks } from '@/domain/documents/billLinks';
import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { smaller } from '@/domain/money/smaller';
import { usableMinor } from '@/domain/payments/partyAccount';
import { invoiceSettleSql } from '../../documents/settlement';
import { mapPartyAccount, partyAccountQuery } from '../../payments/partyAccount';
import type { DbTransaction, Row } from '../../store/database';
import { readQuery } from '../../store/readQuery';
import { minor, text } from '../../store/rowReaders';
import { updateRow } from '../../store/rowStamp';
import { type ColumnRecord, sqlCodes, sqlInt } from '../../store/sql';
import { type FinalizerContext, liveInvoice } from '../context';
import type { PaymentLinkInput } from '../documents/documentInput';
import { FinalizeException } from '../failures';
import { paymentKinds } from '../kinds';
import { billStates } from './billState';
import { addBillLinks, amountText, isOnCredit, writeLinks } from './links';

const kindBySettledType = new Map(
  (['in', 'out'] as const).flatMap((kind) => paymentKinds[kind].billTypes.map((docType) => [`${docType}`, kind])),
);

/** Reads a bill that payments can settle. Returns null if it has no party, is not on credit, or is paid already. */
async function openBill(tx: DbTransaction, billId: string) {
  const bill = await liveInvoice(tx, billId);
  const kind = kindBySettledType.get(text(bill, 'doc_type'));
  const partyId = text(bill, 'party_id');
  if (!kind || !isOnCredit(bill) || !partyId) return null;
  const open = (await billStates(tx, [billId])).get(billId)?.openMinor ?? 0n;
  return open > 0n ? { bill, kind, partyId, open } : null;
}

/** Settles a bill with the given payments, each up to its amount, as far as the payment is unused. */
export async function linkPayments(
  tx: DbTransaction,
  ctx: FinalizerContext,
  billId: string,
  payments: readonly PaymentLinkInput[],
): Promise<void> {
  const found = await openBill(tx, billId);
  const most = new Map(payments.map(({ paymentId, amountMinor }) => [paymentId, amountMinor]));
  if (found) await spendPayments(tx, ctx, found.bill, found.kind, found.open, most);
}

/**
 * Settles a credit bill with the party's unused payments, then with the party's open returns, the oldest first. Returns
 * the settled amount.
 */
export async function applyAdvance(tx: DbTransaction, ctx: FinalizerContext, billId: string): Promise<bigint> {
  const found = await openBill(tx, billId);
  if (!found) return 0n;
  const { bill, kind, partyId, open } = found;
  const account = await readQuery(tx, partyAccountQuery(partyId), mapPartyAccount);
  const offered = smaller(open, usableMinor(account, kind, text(bill, 'firm_id')));
  const remaining = await spendPayments(tx, ctx, bill, kind, offered);
  return offered - (remaining > 0n ? await spendReturns(tx, ctx, bill, remaining) : 0n);
}

/**
 * Settles `amount` of the bill with the party's unused payments. Returns the part that they could not settle. If `most`
 * is given, only these payments are used, each up to its amount.
 */
async function spendPayments(
  tx: DbTransaction,
  ctx: FinalizerContext,
  bill: Row,
  kind: 'in' | 'out',
  amount: bigint,
  most?: ReadonlyMap<string, bigint>,
): Promise<bigint> {
  const billId = text(bill, 'id');
  const payments = await tx.getAll(
    `SELECT p.*, COALESCE((SELECT SUM(a.amount_minor) FROM payment_allocations a
        WHERE a.payment_id = p.id AND a.deleted_at IS NULL), 0) AS used_minor
     FROM payments p
     WHERE p.party_id = ? AND p.kind = ? AND p.firm_id = ? AND p.status = 'finalized' AND p.deleted_at IS NULL
     ORDER BY p.pay_date, p.id`,
    [text(bill, 'party_id'), kind, text(bill, 'firm_id')],
  );
  let remaining = amount;
  for (const payment of payments) {
    const unused = minor(payment, 'amount_minor') + minor(payment, 'discount_minor') - minor(payment, 'used_minor');
    const usable = most ? smaller(unused, most.get(text(payment, 'id')) ?? 0n) : unused;
    const spent = smaller(usable, remaining);
    if (spent <= 0n) continue;
    // Added up by bill: two offline devices may each have linked this payment to the same bill, and `writeLinks` keeps
    // only one link per bill.
    const links = await tx.getAll(
      `SELECT invoice_id, SUM(amount_minor) AS amount_minor FROM payment_allocations
       WHERE payment_id = ? AND deleted_at IS NULL GROUP BY invoice_id`,
      [text(payment, 'id')],
    );
    const settled = new Map(links.map((link) => [text(link, 'invoice_id'), minor(link, 'amount_minor')]));
    settled.set(billId, (settled.get(billId) ?? 0n) + spent);
    const rows = [...settled].map(([invoiceId, amountMinor]) => ({ invoiceId, amountMinor }));
    await writeLinks(tx, ctx, payment, rows);
    remaining -= spent;
  }
  return remaining;
}

/**
 * Settles `amount` of the bill with the party's open returns, i.e. credit or debit notes. Returns the part that they
 * could not settle.
 */
async function spendReturns(tx: DbTransaction, ctx: FinalizerContext, bill: Row, amount: bigint): Promise<bigint> {
  const docTypes = [...DocTypeSets.returns].filter((docType) => BillLinks.canLink(text(bill, 'doc_type'), docType));
  const returns = await tx.getAll(
    `SELECT * FROM (SELECT i.id, i.doc_date, ${invoiceSettleSql.balance} AS open_minor FROM invoices i
       WHERE i.party_id = ? AND i.doc_type IN (${sqlCodes(docTypes)}) AND +i.firm_id = ? AND i.status = 'finalized'
         AND i.deleted_at IS NULL)
     WHERE open_minor > 0 ORDER BY doc_date, id`,
    [text(bill, 'party_id'), text(bill, 'firm_id')],
  );
  let remaining = amount;
  const links = returns.flatMap((note) => {
    const amountMinor = smaller(minor(note, 'open_minor'), remaining);
    remaining -= amountMinor;
    return amountMinor > 0n ? [{ invoiceId: text(note, 'id'), amountMinor }] : [];
  });
  await addBillLinks(tx, ctx, bill, links);
  return remaining;
}

/**
 * Reduces the links between a bill and its payments until they add up to `room` at most, starting with the latest
 * payment. Returns the number of changed links.
 * Refuses to reduce the link of a payment with a discount: its unlinked part would count as the party's advance, although
 * nobody paid the discount.
 */
export async function applyTrim(
  tx: DbTransaction,
  ctx: FinalizerContext,
  billId: string,
  companyId: string,
  room: bigint,
): Promise<number> {
  const rows = await tx.getAll(
    `SELECT a.id, a.payment_id, a.amount_minor, p.pay_date, p.discount_minor FROM payment_allocations a
     LEFT JOIN payments p ON p.id = a.payment_id WHERE a.invoice_id = ? AND a.deleted_at IS NULL`,
    [billId],
  );
  const stored = rows.map((row) => ({
    id: text(row, 'id'),
    // Includes the link's id, so that `Allocation.trim` always sorts two links of one payment in the same order. Two
    // offline devices may each have linked the payment to the bill.
    paymentId: `${text(row, 'payment_id')} ${text(row, 'id')}`,
    payDate: text(row, 'pay_date'),
    amountMinor: minor(row, 'amount_minor'),
    isDiscounted: minor(row, 'discount_minor') > 0n,
  }));
  const { links } = Allocation.trim(room, 0n, stored);
  const reducedLinks = links.filter((link, index) => link.amountMinor !== stored[index]?.amountMinor);
  if (reducedLinks.length === 0) return 0;
  if (reducedLinks.some(({ isDiscounted }) => isDiscounted)) throw new FinalizeException('payment_discounted');
  const fx = await amountText(tx, companyId);
  for (const { id, amountMinor } of reducedLinks) {
    const change: ColumnRecord =
      amountMinor > 0n ? { amount_minor: sqlInt(amountMinor), amount_fx: fx(amountMinor) } : { deleted_at: ctx.now };
    await updateRow(tx, 'payment_allocations', id, change, ctx);
  }
  return reducedLinks.length;
}

/** Unlinks the overpaid part of a bill's payments, so that this money can settle other bills. */
export async function moveExtraToAdvance(tx: DbTransaction, ctx: FinalizerContext, billId: string): Promise<void> {
  const bill = await liveInvoice(tx, billId);
  const state = (await billStates(tx, [billId])).get(billId);
  const room = state ? state.valueMinor - state.receivedMinor - state.setOffMinor : 0n;
  const reducedCount = await applyTrim(tx, ctx, billId, text(bill, 'company_id'), room);
  if (reducedCount === 0) throw new FinalizeException('nothing_to_move');
}
