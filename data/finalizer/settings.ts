import type { DbTransaction } from '../store/database';
import { readJson } from '../store/jsonText';
import { text } from '../store/rowReaders';
import { FinalizeException } from './failures';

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
  ORDER BY hlc, updated_at`;

/** Reads all settings that the `Finalizer` uses, in one query: in a browser, each query is a message to a worker. */
export async function readSettings(tx: DbTransaction, companyId: string): Promise<Settings> {
  const rows = await tx.getAll(SETTINGS_SQL, [companyId]);
  // The latest row of a setting comes last, so it wins in the map. Two offline devices may each have added a row for
  // the same setting.
  return new Map(rows.map((row) => [text(row, 'key'), readJson(text(row, 'value'))]));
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

/** Refuses dates before the company's lock date, and names the first one. */
export function assertOpenDates(settings: Settings, dates: readonly string[]) {
  const lockDate = settingString(settings, 'tax.lock_before');
  const locked = dates.find((date) => date < lockDate);
  if (locked !== undefined) {
    throw new FinalizeException({ code: 'period_locked', date: locked, lockDate });
  }
}

/** Like `assertOpenDates`, but reads the settings itself. */
export async function assertUnlocked(tx: DbTransaction, companyId: string, dates: readonly string[]) {
  assertOpenDates(await readSettings(tx, companyId), dates);
}
