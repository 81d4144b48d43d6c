import { SettingsRegistry, type SettingValue, type SettingValues } from '@/domain/settings/settingsRegistry';
import { ArgumentError } from '@/domain/shared/argumentError';
import type { DbTransaction, Row } from '../store/database';
import { readJson } from '../store/jsonText';
import { Repository } from '../store/repository';
import { text } from '../store/rowReaders';
import { insertStamp, type RowOwner, updateRow } from '../store/rowStamp';
import { insertRows, type SqlQuery, sql, sqlList } from '../store/sql';
import { watchQuery } from '../store/watchQuery';

// Offline, two devices may each have added a row for the same setting. Rows are read into a map, so the latest must
// come last.
const latestLast = 'ORDER BY hlc, updated_at';

/** Reads and writes the company's settings. Settings that are not stored have their default value. */
export class SettingsRepository extends Repository {
  static allQuery(companyId: string): SqlQuery {
    return { sql: `SELECT key, value FROM company_settings WHERE company_id = ? ${latestLast}`, params: [companyId] };
  }

  static mapAll(rows: readonly Row[]): SettingValues {
    const stored = rows.map((row) => [text(row, 'key'), storedValue(text(row, 'value'))] as const);
    return { ...SettingsRegistry.defaults(), ...Object.fromEntries(stored) };
  }

  watchAll(companyId: string, onData: (values: SettingValues) => void, onError?: (error: unknown) => void) {
    const query = SettingsRepository.allQuery(companyId);
    return watchQuery(this.db, query, SettingsRepository.mapAll, onData, onError);
  }

  async read(companyId: string): Promise<SettingValues> {
    const { sql, params } = SettingsRepository.allQuery(companyId);
    return SettingsRepository.mapAll(await this.db.getAll(sql, params));
  }

  set({ key, value, ...owner }: RowOwner & { key: string; value?: SettingValue }): Promise<void> {
    return this.setMany({ ...owner, values: { [key]: value } });
  }

  /** Writes all of the settings, or none if one is unknown. */
  async setMany({
    values,
    ...owner
  }: RowOwner & { values: Readonly<Record<string, SettingValue | undefined>> }): Promise<void> {
    const keys = Object.keys(values);
    const unknown = keys.find((key) => SettingsRegistry.lookup(key) === null);
    if (unknown !== undefined) throw new ArgumentError(`unknown setting: ${unknown}`);
    await this.db.writeTransaction((tx) => this.write(tx, owner, values));
  }

  /**
   * Changes a setting based on its stored value, in one transaction. `otherSettings` are saved along with it. Writes
   * nothing if `next` returns the stored value.
   */
  async change(
    { key, ...owner }: RowOwner & { key: string },
    next: (stored: SettingValue) => SettingValue,
    otherSettings: SettingValues = {},
  ): Promise<void> {
    await this.db.writeTransaction(async (tx) => {
      const { sql, params } = SettingsRepository.allQuery(owner.companyId);
      const stored = SettingsRepository.mapAll(await tx.getAll(sql, params))[key] ?? null;
      const value = next(stored);
      if (value !== stored) await this.write(tx, owner, { ...otherSettings, [key]: value });
    });
  }

  private async write(
    tx: DbTransaction,
    owner: RowOwner,
    values: Readonly<Record<string, SettingValue | undefined>>,
  ): Promise<void> {
    const stamps = this.stamps();
    const keys = Object.keys(values);
    const query = sql`SELECT id, key FROM company_settings
      WHERE company_id = ${owner.companyId} AND key IN (${sqlList(keys)}) `;
    const rows = await tx.getAll(query.sql + latestLast, query.params);
    const stored = new Map(rows.map((row) => [text(row, 'key'), text(row, 'id')]));
    for (const key of keys) {
      const value = JSON.stringify(values[key] ?? null);
      const id = stored.get(key);
      if (id) await updateRow(tx, 'company_settings', id, { value }, stamps);
      else await insertRows(tx, 'company_settings', [{ id: this.uuid(), key, value, ...insertStamp(owner, stamps) }]);
    }
  }
}

/** Parses a setting. A text that is not valid JSON is the value itself. */
function storedValue(stored: string): SettingValue {
  const value = readJson(stored);
  return value === undefined ? stored || null : (value as SettingValue);
}
