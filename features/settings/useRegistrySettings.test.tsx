import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import { LOCK_DAY_SETTING } from '@/core/settings/coerceSettingValue';
import { useRegistrySettings } from '@/core/settings/useRegistrySettings';
import { addRow } from '@/data/testing/company';
import type { SettingDef } from '@/domain/settings/settingDef';
import { SettingsRegistry, type SettingValue } from '@/domain/settings/settingsRegistry';

/** A valid value other than the given one. */
function otherThan(def: SettingDef, value: SettingValue): SettingValue {
  if (def.key === LOCK_DAY_SETTING) return value === '2025-04-01' ? '2025-05-01' : '2025-04-01';
  if (def.type === 'bool') return !value;
  if (def.type === 'enum') return def.options.find((option) => option !== value) ?? value;
  if (def.type === 'int') return value === def.max ? Number(value) - 1 : Number(value) + 1;
  return def.type === 'money' ? Number(value) + 100 : `${value}1`;
}

test.each(SettingsRegistry.groups.map(({ key }) => key))(
  'changing a setting of "%s" and changing it back affects no other setting',
  async (group) => {
    const { data, wrapper } = await openTestScope();
    const { repos, orgId, companyId } = data;
    const values = Object.fromEntries(SettingsRegistry.defs.map((def) => [def.key, otherThan(def, def.defaultValue)]));
    // All switches are on, so that no row is disabled.
    for (const { key, type } of SettingsRegistry.defs) if (type === 'bool') values[key] = true;
    await repos.settings.setMany({ orgId, companyId, values });
    const { result } = renderHook(() => useRegistrySettings(group, null), { wrapper });
    await waitFor(() => expect(result.current.isLoading).toBe(false));

    async function change(key: string, value: SettingValue) {
      const asked = await act(() => result.current.change(key, value));
      const ended = asked ?? (await act(async () => result.current.offConfirm?.confirm()));
      expect(ended, key).toMatchObject({ ok: true });
    }
    for (const { key } of result.current.rows) {
      const def = SettingsRegistry.lookup(key) as SettingDef;
      const before = await repos.settings.read(companyId);
      const slip = otherThan(def, before[key] ?? null);
      await change(key, slip);
      expect(await repos.settings.read(companyId)).toEqual({ ...before, [key]: slip });
      await change(key, before[key] ?? null);
      expect(await repos.settings.read(companyId)).toEqual(before);
    }
  },
);

test('settings are shown together with their help texts, which would otherwise move the rows', async () => {
  const { data, wrapper } = await openTestScope();
  await addRow(data.db, 'help_topics', {
    id: 'h',
    key: 'help.party.grouping',
    locale: 'en',
    title: '',
    body: 'Sorted.',
  });
  const getAll = data.db.getAll.bind(data.db);
  const late = Promise.withResolvers<void>();
  vi.spyOn(data.db, 'getAll').mockImplementation(async (sql, params) => {
    if (sql.includes('help_topics')) await late.promise;
    return getAll(sql, params);
  });
  const { result } = renderHook(() => useRegistrySettings('party', null), { wrapper });
  await waitFor(() => expect(result.current.rows.length).toBeGreaterThan(0));
  await act(() => data.db.getAll('SELECT 1'));
  expect(result.current.isLoading).toBe(true);
  late.resolve();
  await waitFor(() => expect(result.current.isLoading).toBe(false));
  expect(result.current.help('help.party.grouping')?.summary).toBe('Sorted.');
});
