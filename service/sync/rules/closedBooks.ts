import { BankOpeningSource } from '@/data/cashbank/bankRepository';
import { indiaTime } from '@/data/store/indiaTime';
import { Perm } from '@/domain/company/permissions';
import { AccountOpeningSource, PartyOpeningSource } from '@/domain/ledger/openingBalance';
import type { RowData } from '../../store/companyRows';
import { Refusal } from '../refusals';
import type { Upload } from '../upload';
import { settingOf } from './settings';

const lockDate = 'tax.lock_before';

const balances: ReadonlySet<unknown> = new Set(
  [AccountOpeningSource, BankOpeningSource, PartyOpeningSource].flatMap((source) => Object.values(source)),
);

/**
 * Whether a posting belongs to an opening balance, the opening stock of an item, or a stock adjustment. These have no
 * dated record of their own.
 */
function standsAlone(upload: Upload, { source_type: type, source_id: id }: RowData): boolean {
  if (balances.has(type) || type === 'opening' || type === 'adjustment') return true;
  return type === 'reversal' && upload.row('items', id) !== null;
}

/**
 * Refuses changes to opening balances, opening stock and stock adjustments that are dated before the lock date, unless
 * the user may lock periods and the device knew of the lock. Other fields of parties and items can still be changed.
 */
export function checkClosedBooks(upload: Upload): void {
  const lock = settingOf(upload, lockDate);
  const knowsLock = upload.rowsWith('company_settings', 'key', lockDate).every((setting) => !upload.isUnknown(setting));
  if (typeof lock !== 'string' || (knowsLock && upload.sender.permissions.has(Perm.periodsLock))) return;
  const posted = [
    ...upload.saved('journal_entries').map(({ after }) => ({ after, day: `${after.entry_date}` })),
    ...upload.saved('stock_movements').map(({ after }) => ({ after, day: indiaTime(`${after.moved_at}`).date })),
  ];
  const closed = posted.find(({ after, day }) => day < lock && standsAlone(upload, after));
  if (closed) throw new Refusal('period_locked', `${closed.day} is before the lock date ${lock}.`);
}
