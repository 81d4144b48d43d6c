/*
 * Checks that the accounts for cash and bank corrections count as equity in a new company, and
 * that an older company gets the same arrangement when the app starts.
 */
import { expect, test } from 'vitest';
import { AdjustmentAccounts } from '@/domain/ledger/transfer';
import { createApp } from '../../app';
import { readRows, replaceRow, writeRows } from '../../store/companyRows';
import { openTestCompany } from '../../testing/testCompany';

test('cash and bank corrections belong to the capital, also in older companies where they counted as profit', async () => {
  const { store, companyId } = await openTestCompany();
  const codes: unknown[] = ['G_ADJUSTMENTS', ...Object.values(AdjustmentAccounts)];
  const rows = () => readRows(store, companyId, 'accounts').filter(({ data }) => codes.includes(data.code));
  const places = () => rows().map(({ data }) => [data.code, data.type, data.group_code, data.name]);
  const fresh = places();
  expect(fresh.map((place) => place.slice(1, 3))).toEqual([
    ['equity', 'G_CAPITAL'],
    ...Array(4).fill(['equity', 'G_ADJUSTMENTS']),
  ]);

  // Imitates an older company: the group is gone and its accounts count as income.
  for (const row of rows()) {
    if (row.data.kind === 'group') replaceRow(store, companyId, 'accounts', row.id, null);
    else writeRows(store, companyId, [{ ...row, data: { type: 'income', group_code: 'G_INDIRECT_INCOMES' } }]);
  }
  createApp({ store });
  expect(places()).toEqual(fresh);

  // Compares whole rows, ids included, so a second start may neither add another group nor rewrite
  // an account.
  const moved = rows();
  createApp({ store });
  expect(rows()).toEqual(moved);
});
