import { act, renderHook } from '@testing-library/react';
import { vi } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import type { PartyOpeningInput } from '@/data/parties/partyRepository';
import type { ColumnRecord } from '@/data/store/sql';
import type { SettingValues } from '@/domain/settings/settingsRegistry';
import { snackbar } from '@/ui/sheets/snackbar';

/** The example shop for tests of parties. */
export async function openPartiesShop(changes: Parameters<typeof openTestScope>[0] = {}, settings: SettingValues = {}) {
  const { data, wrapper } = await openTestScope(changes);
  const { db, repos, orgId, companyId } = data;
  const owner = { orgId, companyId };
  const set = (values: SettingValues) => repos.settings.setMany({ ...owner, values });
  await set(settings);
  snackbar.hide();
  const getAll = db.getAll.bind(db);
  const getAllSpy = vi.spyOn(db, 'getAll');
  return {
    ...data,
    owner,
    wrapper,
    set: (values: SettingValues) => act(() => set(values)),
    use: <Model>(hook: () => Model) => renderHook(hook, { wrapper }).result,
    rows: (sql: string) => getAll(sql),
    /** Adds a party with an opening balance. If it is negative, the shop owes the party. */
    addParty(fields: ColumnRecord, balanceMinor = 0) {
      const side = balanceMinor < 0 ? 'payable' : 'receivable';
      const opening: PartyOpeningInput = { side, amountMinor: Math.abs(balanceMinor), asOf: '2025-04-01' };
      return repos.parties.save({ ...owner, fields: { kind: 'both', ...fields }, opening });
    },
    /** The queries that `db.getAll` has run since the last call, with their parameters. */
    takeQueries() {
      const queries = getAllSpy.mock.calls.map((call) => JSON.stringify(call));
      getAllSpy.mockClear();
      return queries;
    },
    /** Makes `db.getAll` fail for queries that contain the text. Returns a function that lets them succeed again. */
    breakReads(text: string) {
      getAllSpy.mockImplementation((sql, params) =>
        sql.includes(text) ? Promise.reject(new Error('disk I/O error')) : getAll(sql, params),
      );
      return () => void getAllSpy.mockImplementation(getAll);
    },
  };
}

export const shownMessage = () => snackbar.current()?.message ?? null;
