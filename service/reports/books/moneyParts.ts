import { parseReceivedSplit } from '@/data/finalizer/payments/splits';
import type { Row } from '@/data/store/database';
import { minor, str, text } from '@/data/store/rowReaders';
import { sql } from '@/data/store/sql';
import { modeOfWhole } from '@/domain/payments/receiptModes';
import { type Asked, rowsOf } from '../engine/report';

/** The part of a payment that was made in one mode, or through one bank account. */
export interface MoneyPart {
  /** Identifies the part in filters and breakups: the bank account's id, or the mode if there is no account. */
  readonly key: string;
  readonly mode: string;
  readonly bank: string | null;
  readonly reference: string | null;
  readonly amount: bigint;
}

/** Names of bank accounts by id. */
export type Banks = ReadonlyMap<string, string>;

export async function readBanks(asked: Asked): Promise<Banks> {
  const rows = await rowsOf(asked, sql`SELECT id, name FROM bank_accounts`);
  return new Map(rows.map((row) => [text(row, 'id'), text(row, 'name')]));
}

const part = (banks: Banks, mode: string, bankId: string | null, reference: string, amount: bigint): MoneyPart => ({
  key: bankId || mode,
  mode,
  bank: banks.get(bankId ?? '') ?? null,
  reference: reference || null,
  amount,
});

const splitParts = (banks: Banks, json: string | null) =>
  parseReceivedSplit(json).map((row) => part(banks, row.mode, row.bankAccountId, row.reference, row.amountMinor));

/** The money received or paid on the bill itself. Later payments are separate records. */
export function billMoney(bill: Row, banks: Banks): MoneyPart[] {
  const mode = text(bill, 'payment_mode');
  const receivedMode = text(bill, 'received_mode') || 'cash';
  const bank = str(bill, 'received_bank_account_id');
  const split = bill.received_split ? splitParts(banks, str(bill, 'received_split')) : [];
  // An expense that was paid in full at once lists its payment modes in `received_split`.
  if ((mode === 'cash' || mode === 'bank') && !(bill.doc_type === 'expense' && split.length > 0)) {
    const whole = minor(bill, 'grand_total_minor') - minor(bill, 'loyalty_value_minor');
    return [part(banks, modeOfWhole(mode, receivedMode), bank, '', whole)];
  }
  const received = minor(bill, 'received_minor');
  if (split.length > 0 || received <= 0n) return split;
  return [part(banks, receivedMode, bank, '', received)];
}

export function paymentMoney(payment: Row, banks: Banks): MoneyPart[] {
  const split = splitParts(banks, str(payment, 'amount_split'));
  if (split.length > 0) return split;
  const [mode, bankId] = [text(payment, 'mode') || 'cash', str(payment, 'bank_account_id')];
  return [part(banks, mode, bankId, text(payment, 'reference'), minor(payment, 'amount_minor'))];
}

/** Adds up the parts that have the same key. */
export function breakupOf(parts: readonly MoneyPart[]): readonly MoneyPart[] {
  if (parts.length < 2) return parts;
  const byKey = new Map<string, MoneyPart>();
  for (const each of parts) byKey.set(each.key, { ...each, amount: each.amount + (byKey.get(each.key)?.amount ?? 0n) });
  return [...byKey.values()];
}
