/*
 * Checks how settings are read and saved, and how help topics fall back to English. Each test
 * opens a fresh company database, writes rows directly with addRow, and then compares what the
 * repositories return.
 */
import { expect, test } from 'vitest';
import { SettingsRegistry } from '@/domain/settings/settingsRegistry';
import { Hlc } from '../store/clock';
import { addRow, openTestCompany, shop } from '../testing/company';
import { HelpRepository } from './helpRepository';
import { SettingsRepository } from './settingsRepository';

const { orgId, companyId } = shop;
const owner = { orgId, companyId };

test('stored settings override the defaults, in any stored form', async () => {
  const db = await openTestCompany();
  const settings = new SettingsRepository(db, new Hlc(shop.deviceId));
  expect(await settings.read(companyId)).toEqual(SettingsRegistry.defaults());
  // Text that is not JSON, such as abc, is kept as it is, while 12 and true are parsed. The value
  // of g is a JSON string, so it is unwrapped once and stays the text [1].
  const stored: Record<string, string | null> = { a: 'abc', b: '12', c: 'true', d: '', e: null, f: 'null', g: '"[1]"' };
  for (const [key, value] of Object.entries(stored)) await addRow(db, 'company_settings', { id: key, key, value });
  const own = { a: 'abc', b: 12, c: true, d: null, e: null, f: null, g: '[1]' };
  expect(await settings.read(companyId)).toEqual({ ...SettingsRegistry.defaults(), ...own });
});

test('settings are saved all together or not at all, and the latest row counts', async () => {
  const db = await openTestCompany();
  const settings = new SettingsRepository(db, new Hlc(shop.deviceId));
  // Two devices have each added a row for the same setting.
  const key = 'loyalty.enabled';
  // The later row is added first, so insertion order alone would let the older value false win.
  await addRow(db, 'company_settings', { id: 'late', key, value: 'true', updated_at: '2025-02-02' });
  await addRow(db, 'company_settings', { id: 'early', key, value: 'false', updated_at: '2025-02-01' });
  expect((await settings.read(companyId))[key]).toBe(true);

  // The known setting stands first, so saving key by key before checking them all would already
  // have changed it.
  const unknown = settings.setMany({ ...owner, values: { [key]: false, 'no.such': 1 } });
  await expect(unknown).rejects.toThrow('unknown setting: no.such');
  expect((await settings.read(companyId))[key]).toBe(true);

  await settings.setMany({ ...owner, values: { [key]: false, 'godown.enabled': true } });
  // Without a value, the setting is stored as the JSON text null. It updates the row that setMany
  // has just inserted, so no second row appears.
  await settings.set({ ...owner, key: 'godown.enabled' });
  expect(await settings.read(companyId)).toMatchObject({ [key]: false, 'godown.enabled': null });
  // Of the two rows for the same key, only the latest is rewritten; the row early does not become
  // pending.
  expect(await db.getAll("SELECT id, value FROM company_settings WHERE sync_status = 'pending' ORDER BY key")).toEqual([
    { id: expect.any(String), value: 'null' },
    { id: 'late', value: 'false' },
  ]);
});

test("help topics are in the user's language, or in English if not translated", async () => {
  const db = await openTestCompany();
  const help = new HelpRepository(db);
  const topic = (id: string, key: string, locale: string, video: string | null = null) =>
    addRow(db, 'help_topics', { id, key, locale, title: `${key} ${locale}`, video_url: video });
  await topic('1', 'gst', 'en');
  await topic('2', 'gst', 'hi', 'https://example.com/v');
  await topic('3', 'upi', 'en');
  // Both rows of gst match, and the Hindi one sorts first. Its video alone is enough for hasMedia.
  expect(await help.topic('gst', 'hi')).toMatchObject({ title: 'gst hi', body: '', imageUrl: '', hasMedia: true });
  expect(await help.topic('upi', 'hi')).toMatchObject({ title: 'upi en', hasMedia: false });
  expect(await help.topic('none', 'hi')).toBeNull();
});
