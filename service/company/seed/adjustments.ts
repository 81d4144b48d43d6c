import { v7 } from 'uuid';
import { allCompanyIds, type CompanyRow, readRows, writeRows } from '../../store/companyRows';
import type { Store } from '../../store/store';
import { accountRows } from './accounts';

const GROUP = 'G_ADJUSTMENTS';

/**
 * Adds the group "Adjustments" to companies that are older than this group, and moves their adjustment accounts into
 * it. Otherwise corrections of cash and bank balances would count as profit or loss in these companies.
 */
export function moveAdjustmentsToCapital(store: Store): void {
  const seeded = accountRows().filter(({ code, group_code }) => code === GROUP || group_code === GROUP);
  for (const companyId of allCompanyIds(store)) {
    const accounts = readRows(store, companyId, 'accounts');
    if (accounts.some(({ data }) => data.code === GROUP)) continue;
    const rows = seeded.flatMap((account): CompanyRow[] => {
      const { code, type, group_code, tally_group } = account;
      if (code === GROUP) return [{ table: 'accounts', id: v7(), data: account }];
      const stored = accounts.filter(({ data }) => data.code === code);
      return stored.map((row) => ({ ...row, data: { type, group_code, tally_group } }));
    });
    writeRows(store, companyId, rows);
  }
}
