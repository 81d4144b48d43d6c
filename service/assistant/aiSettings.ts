/*
 * Keeps one row of assistant settings for each company, with the schema that bounds new values and
 * defaults for a company without a row.
 */
import * as v from 'valibot';
import type { Store } from '../store/store';

export const aiSettingsTables = [
  `CREATE TABLE ai_settings (
    company_id TEXT PRIMARY KEY,
    storage_enabled INTEGER NOT NULL,
    retention_days INTEGER NOT NULL
  ) STRICT, WITHOUT ROWID;`,
];

/**
 * Days must be whole: 1 and 3650 pass, while 0, 2.5 and 3651 fail.
 */
export const aiSettingsSchema = v.object({
  storage_enabled: v.boolean(),
  retention_days: v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(3650)),
});

/** Settings that the app shows. They have no effect here: this service never keeps recordings or questions. */
type WireSettings = v.InferOutput<typeof aiSettingsSchema>;

export function aiSettingsOf(store: Store, companyId: string): WireSettings {
  const sql = 'SELECT storage_enabled, retention_days FROM ai_settings WHERE company_id = ?';
  const row = store.get<{ storage_enabled: number; retention_days: number }>(sql, companyId);
  return { storage_enabled: row?.storage_enabled === 1, retention_days: row?.retention_days ?? 90 };
}

export function saveAiSettings(store: Store, companyId: string, settings: WireSettings): void {
  // The values go in by position, so they must follow the column order of the table. A second save
  // replaces the company's row.
  const sql = 'INSERT OR REPLACE INTO ai_settings VALUES (?, ?, ?)';
  store.run(sql, companyId, Number(settings.storage_enabled), settings.retention_days);
}
