import { Allocation } from '@/domain/documents/allocation';
import { smaller } from '@/domain/money/smaller';
import { advanceLeft, mapOldBalance, oldBalanceQuery } from '../../payments/oldBalance';
import type { DbTransaction } from '../../store/database';
import { readQuery } from '../../store/readQuery';
import { minor, text } from '../../store/rowReaders';
import { updateRow } from '../../store/rowStamp';
import { type ColumnRecord, sqlInt } from '../../store/sql';
import { type FinalizerContext, liveInvoice } from '../context';
import { FinalizeException } from '../failures';
import { paymentKinds } from '../kinds';
import { billStates } from './billState';
import { amountText, isOnCredit, writeLinks } from './links';

const kindBySettledType = new Map(
  (['in', 'out'] as const).flatMap((kind) => paymentKinds[kind].billTypes.map((docType) => [`${docType}`, kind])),
);

/**
 * Spends the party's unused payments on a credit bill, the oldest first, and gives what they settled. What the party owes
 * from before comes first: money that covers it settles no new bill.
 */
export async function applyAdvance(tx: DbTransaction, ctx: FinalizerContext, billId: string): Promise<bigint> {
  const bill = await liveInvoice(tx, billId);
  const kind = kindBySettledType.get(text(bill, 'doc_type'));
  const partyId = text(bill, 'party_id');
  if (!kind || !isOnCredit(bill) || !partyId) return 0n;
  const open = (await billStates(tx, [billId])).get(billId)?.openMinor ?? 0n;
  if (open <= 0n) return 0n;

  const payments = await tx.getAll(
    `SELECT p.*, COALESCE((SELECT SUM(a.amount_minor) FROM payment_allocations a
        WHERE a.payment_id = p.id AND a.deleted_at IS NULL), 0) AS used_minor
     FROM payments p
     WHERE p.party_id = ? AND p.kind = ? AND p.firm_id = ? AND p.status = 'finalized' AND p.deleted_at IS NULL
     ORDER BY p.pay_date, p.id`,
    [partyId, kind, text(bill, 'firm_id')],
  );
  const old = await readQuery(tx, oldBalanceQuery(partyId, kind), mapOldBalance);
  const offered = smaller(open, advanceLeft(old));
  let left = offered;
  for (const payment of payments) {
    const unused = minor(payment, 'amount_minor') + minor(payment, 'discount_minor') - minor(payment, 'used_minor');
    const take = smaller(unused, left);
    if (take <= 0n) continue;
    // Two phones may each have allocated the payment to one bill: only their sum keeps what it settles there.
    const links = await tx.getAll(
      `SELECT invoice_id, SUM(amount_minor) AS amount_minor FROM payment_allocations
       WHERE payment_id = ? AND deleted_at IS NULL GROUP BY invoice_id`,
      [text(payment, 'id')],
    );
    const settled = new Map(links.map((link) => [text(link, 'invoice_id'), minor(link, 'amount_minor')]));
    settled.set(billId, (settled.get(billId) ?? 0n) + take);
    const rows = [...settled].map(([invoiceId, amountMinor]) => ({ invoiceId, amountMinor }));
    await writeLinks(tx, ctx, payment, rows);
    left -= take;
  }
  return offered - left;
}

/** Cuts what a bill can no longer carry out of its payments, the latest first; gives how many were cut. */
async function applyTrim(
  tx: DbTransaction,
  ctx: FinalizerContext,
  billId: string,
  companyId: string,
  room: bigint,
): Promise<number> {
  const rows = await tx.getAll(
    `SELECT a.id, a.payment_id, a.amount_minor, p.pay_date FROM payment_allocations a
     LEFT JOIN payments p ON p.id = a.payment_id WHERE a.invoice_id = ? AND a.deleted_at IS NULL`,
    [billId],
  );
  const stored = rows.map((row) => ({
    id: text(row, 'id'),
    // Two phones may each have allocated one payment to the bill: the two are cut apart.
    paymentId: `${text(row, 'payment_id')} ${text(row, 'id')}`,
    payDate: text(row, 'pay_date'),
    amountMinor: minor(row, 'amount_minor'),
  }));
  const { links } = Allocation.trim(room, 0n, stored);
  const cut = links.filter((link, index) => link.amountMinor !== stored[index]?.amountMinor);
  if (cut.length === 0) return 0;
  const fx = await amountText(tx, companyId);
  for (const { id, amountMinor } of cut) {
    const change: ColumnRecord =
      amountMinor > 0n ? { amount_minor: sqlInt(amountMinor), amount_fx: fx(amountMinor) } : { deleted_at: ctx.now };
    await updateRow(tx, 'payment_allocations', id, change, ctx);
  }
  return cut.length;
}

/** Sets free what payments hold on a bill beyond what it owes. */
export async function moveExtraToAdvance(tx: DbTransaction, ctx: FinalizerContext, billId: string): Promise<void> {
  const bill = await liveInvoice(tx, billId);
  const state = (await billStates(tx, [billId])).get(billId);
  const room = state ? state.valueMinor - state.receivedMinor - state.setOffMinor : 0n;
  const cut = await applyTrim(tx, ctx, billId, text(bill, 'company_id'), room);
  if (cut === 0) throw new FinalizeException('nothing_to_move');
}
