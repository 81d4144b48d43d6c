import { v7 } from 'uuid';
import type { Hlc } from '../clock';
import type { CompanyDatabase, DbTransaction, Row } from '../database';
import { int, str, text } from '../rowReaders';
import type { DocumentInput } from './documentInput';
import { FinalizeException } from './failures';
import type { RowWriter } from './records';

/** What a company's write path is built from. */
export interface FinalizerParts {
  readonly db: CompanyDatabase;
  readonly hlc: Hlc;
  readonly deviceId: string;
  readonly userId?: string | null;
  readonly uuid?: () => string;
}

export interface OperationOptions {
  /** The time of everything that the operation writes. */
  readonly now?: Date;
}

export interface CreateOptions extends OperationOptions {
  /** The id of the new record. */
  readonly id?: string;
}

/** What the steps of one operation share. It also serves the journal writer and the stamping of rows. */
export interface FinalizerContext {
  readonly hlc: Hlc;
  readonly deviceId: string;
  readonly userId: string | null;
  readonly uuid: () => string;
  readonly at: Date;
  /** `at` as it is written into rows. */
  readonly now: string;
  readonly writer: RowWriter;
}

export function operationContext(
  { hlc, deviceId, userId = null, uuid = v7 }: Omit<FinalizerParts, 'db'>,
  at = new Date(),
): FinalizerContext {
  const now = at.toISOString();
  return { hlc, deviceId, userId, uuid, at, now, writer: { uuid, hlc: () => hlc.next(at), deviceId, now } };
}

export async function firmOf(tx: DbTransaction, companyId: string, firmId: string | null | undefined): Promise<Row> {
  const firm = firmId
    ? await tx.getOptional('SELECT * FROM firms WHERE id = ? AND company_id = ?', [firmId, companyId])
    : null;
  if (!firm) throw new FinalizeException('firm_not_found');
  return firm;
}

/** Why a record is cancelled. It is asked for before anything is opened or read. */
export function cancelReason(reason: string): string {
  const given = reason.trim();
  if (!given) throw new FinalizeException('cancel_reason is required');
  return given;
}

/** The selling side of a document, or the buying one of a purchase. */
export interface Seller {
  readonly stateCode: string;
  readonly gstin: string;
  readonly registration: string;
}

export function sellerOf(firm: Row): Seller {
  return {
    stateCode: text(firm, 'state_code'),
    gstin: text(firm, 'gstin'),
    registration: text(firm, 'gst_registration') || 'regular',
  };
}

export async function minorUnits(tx: DbTransaction, currency: string): Promise<number> {
  const row = await tx.getOptional('SELECT minor_units FROM currencies WHERE code = ?', [currency]);
  const units = row && int(row, 'minor_units');
  return Number.isInteger(units) ? Number(units) : 2;
}

/** An expense's own number, which no series gives. */
export function expenseNumberOf(input: DocumentInput): string | null {
  return (input.docType === 'expense' && input.expenseNumber?.trim()) || null;
}

const settingKeys = [
  'tax.lock_before',
  'sale.round_off',
  'sale.round_off_mode',
  'sale.round_off_to',
  'loyalty.enabled',
  'loyalty.earn_amount_per_point',
  'loyalty.min_invoice_to_earn',
  'loyalty.expiry_days',
  'loyalty.redeem_value_per_point',
  'loyalty.max_redeem_pct',
  'loyalty.min_invoice_to_redeem',
  'godown.enabled',
  'godown.block_negative_transfer',
  'item.qty_decimals',
] as const;
type SettingKey = (typeof settingKeys)[number];

export type Settings = ReadonlyMap<string, unknown>;

const SETTINGS_SQL = `SELECT key, value FROM company_settings
  WHERE company_id = ? AND key IN (${settingKeys.map((key) => `'${key}'`).join(', ')})
  ORDER BY updated_at, hlc`;

/** All settings that the write path knows, in one statement: in a browser each one is a message to a worker. */
export async function readSettings(tx: DbTransaction, companyId: string): Promise<Settings> {
  const rows = await tx.getAll(SETTINGS_SQL, [companyId]);
  // Two devices may have made a row each for one key: the later one wins.
  return new Map(rows.map((row) => [text(row, 'key'), parsed(text(row, 'value'))]));
}

function parsed(json: string): unknown {
  try {
    return JSON.parse(json);
  } catch {
    return undefined;
  }
}

export function settingValue(settings: Settings, key: SettingKey): unknown {
  return settings.get(key);
}

export function settingBool(settings: Settings, key: SettingKey, fallback: boolean): boolean {
  const value = settings.get(key);
  return typeof value === 'boolean' ? value : fallback;
}

export function settingString(settings: Settings, key: SettingKey): string {
  const value = settings.get(key);
  return typeof value === 'string' ? value : '';
}

export function settingMinor(settings: Settings, key: SettingKey, fallback: bigint): bigint {
  const value = settings.get(key);
  return Number.isInteger(value) ? BigInt(value as number) : fallback;
}

/** Refuses the first of the dates that lies in the locked past. */
export function assertOpenDates(settings: Settings, dates: readonly string[]) {
  const lockDate = settingString(settings, 'tax.lock_before');
  const locked = dates.find((date) => date < lockDate);
  if (locked !== undefined) {
    throw new FinalizeException(`period_locked: ${locked} is before the lock date ${lockDate}`);
  }
}

/** `assertOpenDates` for operations that need no other setting. */
export async function assertUnlocked(tx: DbTransaction, companyId: string, dates: readonly string[]) {
  assertOpenDates(await readSettings(tx, companyId), dates);
}

/** A stored document that may still change. */
export async function liveInvoice(tx: DbTransaction, id: string): Promise<Row> {
  const row = await tx.getOptional('SELECT * FROM invoices WHERE id = ?', [id]);
  if (!row) throw new FinalizeException('invoice not found');
  if (row.deleted_at) throw new FinalizeException('invoice was deleted');
  if (row.status !== 'finalized') throw new FinalizeException('only finalized documents can change');
  const reason = str(row, 'locked_reason');
  if (reason) throw new FinalizeException(`invoice is locked (${reason})`);
  return row;
}
