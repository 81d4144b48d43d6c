import { ADVANCE_MODE } from '@/domain/ledger/posting';
import { accountOfMode, type ReceiptMode, receiptModeTable } from '@/domain/payments/receiptModes';
import type { Row } from '../../store/database';
import { minor, str, text } from '../../store/rowReaders';
import { sqlInt } from '../../store/sql';
import type { DocumentInput } from '../documents/documentInput';
import type { SplitRow, StoredSplitRow } from '../records';
import type { PaymentInput } from './paymentInput';

/** The modes in which money is received or paid. */
export const receiptModes: readonly ReceiptMode[] = receiptModeTable.map(({ id }) => id);

export const modeTakesBank = (mode: string): boolean => mode !== ADVANCE_MODE && accountOfMode(mode) === 'bank';

const bankOf = (mode: string, bankAccountId: string | null | undefined) =>
  modeTakesBank(mode) ? (bankAccountId ?? null) : null;

/** Converts a money row for `Ledger.post`. */
export const postedRow = ({ mode, amountMinor, bankAccountId }: SplitRow) => ({
  mode,
  amountMinor,
  bankAccountId: bankOf(mode, bankAccountId) ?? '',
});

export function splitJson(rows: readonly SplitRow[] | null | undefined, uuid: () => string): string {
  if (!rows?.length) return '';
  return JSON.stringify(
    rows.map((row) => ({
      id: row.id || uuid(),
      mode: row.mode,
      amount_minor: sqlInt(row.amountMinor),
      bank_account_id: bankOf(row.mode, row.bankAccountId) ?? '',
      reference: row.reference?.trim() ?? '',
      cheque_date: row.mode === 'cheque' ? (row.chequeDate ?? '') : '',
    })),
  );
}

/** Invalid JSON gives no rows, so that one damaged record does not break a whole list. */
export function parseReceivedSplit(json: string | null | undefined): StoredSplitRow[] {
  try {
    const rows: unknown = JSON.parse(json || '[]');
    return Array.isArray(rows) ? rows.map(storedRow) : [];
  } catch {
    return [];
  }
}

/**
 * Table expression for the rows of a split column, to use after FROM. Invalid JSON gives no rows, or the whole query
 * would fail.
 */
export const splitRowsSql = (column: string) =>
  `json_each(CASE WHEN json_valid(${column}) AND ${column} LIKE '[%' THEN ${column} ELSE '[]' END)`;

function storedRow(value: Record<string, unknown>): StoredSplitRow {
  const string = (key: string) => (typeof value[key] === 'string' ? value[key] : '');
  return {
    id: string('id'),
    mode: typeof value.mode === 'string' ? value.mode : 'cash',
    amountMinor: typeof value.amount_minor === 'number' ? BigInt(value.amount_minor) : 0n,
    bankAccountId: string('bank_account_id') || null,
    reference: string('reference'),
    chequeDate: string('cheque_date'),
  };
}

export function sumOf(rows: readonly Pick<SplitRow, 'amountMinor'>[]): bigint {
  return rows.reduce((sum, row) => sum + row.amountMinor, 0n);
}

/** The part of a bill's money that was already paid as an advance on its order. */
export function advanceOf(rows: readonly SplitRow[] | null | undefined): bigint {
  return sumOf(rows?.filter((row) => row.mode === ADVANCE_MODE) ?? []);
}

export function receivedOf({ receivedRows, received }: DocumentInput): bigint {
  return receivedRows?.length ? sumOf(receivedRows) : (received?.amountMinor ?? 0n);
}

export function receivedMode({ receivedRows, received }: DocumentInput): string {
  return receivedRows?.[0]?.mode ?? received?.mode ?? 'cash';
}

export function receivedBank(input: DocumentInput): string | null {
  return bankOf(receivedMode(input), (input.receivedRows?.[0] ?? input.received)?.bankAccountId);
}

type PaymentMoney = Pick<PaymentInput, 'mode' | 'bankAccountId' | 'rows'>;

export function paymentMode(input: PaymentMoney): string {
  return input.rows?.[0]?.mode ?? input.mode;
}

export function paymentBank(input: PaymentMoney): string | null {
  return bankOf(paymentMode(input), (input.rows?.[0] ?? input).bankAccountId);
}

// The functions below list the money rows of a bill or payment. An amount that is not split becomes one row with an
// empty id.

export function storedBillRows(row: Row): SplitRow[] {
  const rows = parseReceivedSplit(str(row, 'received_split'));
  if (rows.length > 0) return rows;
  return [
    { id: '', mode: str(row, 'received_mode') ?? 'cash', amountMinor: minor(row, 'received_minor'), reference: '' },
  ];
}

export function inputBillRows({ receivedRows, received }: DocumentInput): readonly SplitRow[] {
  if (receivedRows?.length) return receivedRows;
  return [{ id: '', mode: received?.mode ?? 'cash', amountMinor: received?.amountMinor ?? 0n, reference: '' }];
}

export function storedPaymentRows(row: Row): SplitRow[] {
  const rows = parseReceivedSplit(str(row, 'amount_split'));
  if (rows.length > 0) return rows;
  const reference = text(row, 'reference');
  return [{ id: '', mode: str(row, 'mode') ?? 'cash', amountMinor: minor(row, 'amount_minor'), reference }];
}

export function inputPaymentRows({ rows, mode, amountMinor, reference = '' }: PaymentInput): readonly SplitRow[] {
  return rows?.length ? rows : [{ id: '', mode, amountMinor, reference }];
}
