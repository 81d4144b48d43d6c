import { Allocation, type AllocationRow } from '@/domain/documents/allocation';
import { changedLinks } from '@/domain/documents/changedLinks';
import { settledByBill } from '@/domain/documents/settledByBill';
import { Ledger } from '@/domain/ledger/ledger';
import { type PostingResult, parsePostingDocType } from '@/domain/ledger/posting';
import { mostMinor } from '@/domain/money/mostMinor';
import { accountOfMode, isReceiptMode } from '@/domain/payments/receiptModes';
import { COMPANY_WITH_DEFAULT_FIRM_SQL } from '../../company/companyRepository';
import type { DbTransaction, Row } from '../../store/database';
import { int, minor, text } from '../../store/rowReaders';
import { insertStamp, updateRow } from '../../store/rowStamp';
import { type ColumnRecord, insertRows, sqlInt } from '../../store/sql';
import { type FinalizerContext, firmOf } from '../context';
import { checkMoneyTexts } from '../documents/documentChecks';
import { FinalizeException } from '../failures';
import { assertVersion, type FilledFrom, storedVersion } from '../filledFrom';
import { kindOf, paymentKinds } from '../kinds';
import { amountText, checkLinkTargets, paymentLinks, writeLinks } from '../links/links';
import { fiscalYearOf, numberedAt, takeNumber } from '../numbering/numbers';
import { reversePostings, writePosting } from '../posting';
import type { PaymentResult } from '../records';
import { assertUnlocked } from '../settings';
import { assertChequesKept } from './cheques';
import type { PaymentInput } from './paymentInput';
import { inputPaymentRows, paymentBank, paymentMode, postedRow, splitJson, storedPaymentRows, sumOf } from './splits';

function checkPaymentInput(input: PaymentInput): void {
  const { partyId, rows, amountMinor, discountMinor = 0n, links } = input;
  if (partyId === '') throw new FinalizeException('payment_needs_party');
  assertReceiptMode(paymentMode(input));
  for (const row of rows ?? []) {
    assertReceiptMode(row.mode);
    if (row.amountMinor <= 0n) throw new FinalizeException('received_negative');
    checkMoneyTexts(row);
  }
  if (rows?.length && sumOf(rows) !== amountMinor) throw new FinalizeException('received_split_mismatch');
  if (amountMinor > mostMinor || discountMinor > mostMinor) throw new FinalizeException('amount_too_large');
  if (discountMinor < 0n) throw new FinalizeException('discount_negative');
  checkAllocation(amountMinor + discountMinor, links);
}

function assertReceiptMode(mode: string) {
  if (!isReceiptMode(mode)) throw new FinalizeException({ code: 'payment_mode_unknown', mode });
}

function checkAllocation(amount: bigint, links: readonly AllocationRow[]) {
  const problem = Allocation.check(amount, links);
  if (problem) throw new FinalizeException(problem);
}

/** The columns whose values come from the input, for new and for amended payments. */
async function paymentHeader(tx: DbTransaction, { uuid }: FinalizerContext, input: PaymentInput, companyId: string) {
  const fx = await amountText(tx, companyId);
  return {
    pay_date: input.payDate,
    party_id: input.partyId ?? null,
    mode: paymentMode(input),
    bank_account_id: paymentBank(input),
    amount_split: splitJson(input.rows, uuid),
    amount_minor: sqlInt(input.amountMinor),
    amount_fx: fx(input.amountMinor),
    reference: input.reference ?? '',
    notes: input.notes ?? '',
    discount_minor: sqlInt(input.discountMinor ?? 0n),
  };
}

export async function finalizePayment(
  tx: DbTransaction,
  ctx: FinalizerContext,
  input: PaymentInput,
  id: string,
): Promise<PaymentResult> {
  checkPaymentInput(input);
  const { kind = 'in', orgId, companyId, firmId, partyId, links } = input;
  const { docType } = paymentKinds[kind];
  const company = await tx.get(COMPANY_WITH_DEFAULT_FIRM_SQL, [companyId]);
  await assertUnlocked(tx, companyId, [input.payDate]);
  await firmOf(tx, companyId, firmId);
  await checkLinkTargets(tx, paymentKinds[kind], { partyId, firmId, links }, id);
  const fy = fiscalYearOf(company, input.payDate);
  const { number, seriesId } = await takeNumber(tx, ctx, { orgId, companyId, firmId, docType }, fy, input.issue);
  const row = {
    id,
    branch_id: input.branchId,
    firm_id: firmId,
    kind,
    status: 'finalized',
    number,
    series_id: seriesId,
    fy,
    ...(await paymentHeader(tx, ctx, input, companyId)),
    currency: text(company, 'base_currency'),
    exchange_rate: '1',
    fx_diff_minor: 0,
    finalized_at: ctx.now,
    device_id: ctx.deviceId,
    created_by: ctx.userId,
    revision: 1,
    print_count: 0,
    ...insertStamp(input, ctx),
  };
  await insertRows(tx, 'payments', [row]);
  await postPayment(tx, ctx, row, input);
  await writeLinks(tx, ctx, row, links);
  return { paymentId: id, number, amountMinor: input.amountMinor, version: storedVersion(row) };
}

type PostedPayment = Pick<PaymentInput, 'partyId' | 'branchId' | 'mode' | 'bankAccountId' | 'amountMinor'> &
  Pick<PaymentInput, 'discountMinor' | 'rows'>;

/** The journal lines of a payment. `docType` is "payment_in" or "payment_out". */
export function paymentPosting(docType: string, input: PostedPayment): PostingResult {
  const rows = input.rows?.length ? input.rows : [input];
  return Ledger.post({
    docType: parsePostingDocType(docType),
    paymentMode: accountOfMode(paymentMode(input)) === 'cash' ? 'cash' : 'bank',
    partyId: input.partyId ?? '',
    branchId: input.branchId,
    totals: {
      amountMinor: input.amountMinor,
      discountMinor: input.discountMinor ?? 0n,
      bankAccountId: paymentBank(input) ?? '',
      receipts: rows.map(postedRow),
    },
  });
}

async function postPayment(tx: DbTransaction, ctx: FinalizerContext, payment: Row, input: PaymentInput) {
  const kind = kindOf(payment);
  const posting = paymentPosting(kind.docType, input);
  const narration = `${kind.title} ${text(payment, 'number')}`;
  await writePosting(tx, ctx, payment, posting, 'payment', narration, input.payDate);
}

async function livePayment(tx: DbTransaction, id: string): Promise<Row> {
  const row = await tx.getOptional('SELECT * FROM payments WHERE id = ?', [id]);
  if (!row) throw new FinalizeException('payment_not_found');
  if (row.deleted_at) throw new FinalizeException('payment_deleted');
  if (row.status !== 'finalized') throw new FinalizeException('payment_not_finalized');
  return row;
}

const storedMoney = (payment: Row) => ({ date: text(payment, 'pay_date'), rows: storedPaymentRows(payment) });

/**
 * Reverses the payment's journal entries on their own date, so that they add up to zero in the fiscal year in which
 * they were booked.
 */
function reversePayment(tx: DbTransaction, ctx: FinalizerContext, payment: Row, verb: 'Edit' | 'Cancel' | 'Delete') {
  const narration = `${verb} ${kindOf(payment).title.toLowerCase()} ${text(payment, 'number')}`;
  return reversePostings(tx, ctx, payment, narration, text(payment, 'pay_date'));
}

/** The links of a payment after a save. Links that other devices have stored since the form was filled are kept. */
async function linksToSave(
  tx: DbTransaction,
  id: string,
  typed: readonly AllocationRow[],
  { links: shown }: FilledFrom = {},
): Promise<readonly AllocationRow[]> {
  if (!shown) return typed;
  const stored = await paymentLinks(tx, id);
  return changedLinks(shown, typed, stored) ?? settledByBill(stored);
}

export async function amendPayment(
  tx: DbTransaction,
  ctx: FinalizerContext,
  id: string,
  typed: PaymentInput,
  filledFrom?: FilledFrom,
): Promise<PaymentResult> {
  const stored = await livePayment(tx, id);
  assertVersion(stored, filledFrom);
  const input = { ...typed, links: await linksToSave(tx, id, typed.links, filledFrom) };
  checkPaymentInput(input);
  if (input.firmId !== stored.firm_id) throw new FinalizeException('payment_firm_locked');
  const companyId = text(stored, 'company_id');
  await assertUnlocked(tx, companyId, [text(stored, 'pay_date'), input.payDate]);
  await assertChequesKept(tx, id, storedMoney(stored), { date: input.payDate, rows: inputPaymentRows(input) });
  await checkLinkTargets(tx, kindOf(stored), input, id);

  await reversePayment(tx, ctx, stored, 'Edit');
  const company = await tx.get(COMPANY_WITH_DEFAULT_FIRM_SQL, [companyId]);
  const place = { ...input, docType: kindOf(stored).docType, day: input.payDate };
  const changes = {
    ...(await paymentHeader(tx, ctx, input, companyId)),
    ...(await numberedAt(tx, ctx, stored, place, company)),
    revision: (int(stored, 'revision') ?? 1) + 1,
    amended_at: ctx.now,
  };
  await updateRow(tx, 'payments', id, changes, ctx);
  const amended = { ...stored, ...changes };
  await postPayment(tx, ctx, amended, input);
  await writeLinks(tx, ctx, stored, input.links);
  const { amountMinor } = input;
  return { paymentId: id, number: text(amended, 'number'), amountMinor, version: storedVersion(amended) };
}

async function endPayment(
  tx: DbTransaction,
  ctx: FinalizerContext,
  id: string,
  verb: 'Cancel' | 'Delete',
  endColumns: ColumnRecord,
): Promise<void> {
  const stored = await livePayment(tx, id);
  await assertUnlocked(tx, text(stored, 'company_id'), [text(stored, 'pay_date')]);
  await assertChequesKept(tx, id, storedMoney(stored));
  await writeLinks(tx, ctx, stored, []);
  await reversePayment(tx, ctx, stored, verb);
  await updateRow(tx, 'payments', id, endColumns, ctx);
}

export function cancelPayment(tx: DbTransaction, ctx: FinalizerContext, id: string, reason: string): Promise<void> {
  const endColumns = { status: 'cancelled', cancel_reason: reason, cancelled_at: ctx.now };
  return endPayment(tx, ctx, id, 'Cancel', endColumns);
}

export function deletePayment(tx: DbTransaction, ctx: FinalizerContext, id: string): Promise<void> {
  return endPayment(tx, ctx, id, 'Delete', { deleted_at: ctx.now });
}

/** Changes which bills a stored payment settles. */
export async function setPaymentLinks(
  tx: DbTransaction,
  ctx: FinalizerContext,
  id: string,
  typed: readonly AllocationRow[],
  filledFrom?: FilledFrom,
): Promise<void> {
  const stored = await livePayment(tx, id);
  const links = await linksToSave(tx, id, typed, filledFrom);
  checkAllocation(minor(stored, 'amount_minor') + minor(stored, 'discount_minor'), links);
  const owner = { partyId: text(stored, 'party_id'), firmId: text(stored, 'firm_id') };
  await checkLinkTargets(tx, kindOf(stored), { ...owner, links }, id);
  await writeLinks(tx, ctx, stored, links);
}
