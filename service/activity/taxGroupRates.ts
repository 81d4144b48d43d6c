/*
 * Rebuilds the rate names that each touched tax group had before an upload and compares them with
 * the names stored now, so that added, removed or altered members show as one change of the group.
 */
import { type RowData, readRow, readRowsWith } from '../store/companyRows';
import type { Store } from '../store/store';
import type { AppliedChange } from '../sync/upload';
import { changeOf, type FieldChanges } from './recordChanges';

/**
 * The changed rates of each tax group, by the group's id. They are compared here because a group's rates are rows of
 * another table.
 */
export function taxGroupRates(store: Store, companyId: string, changes: readonly AppliedChange[]) {
  const touched = changes.filter(({ table }) => table === 'tax_group_members');
  const names = (members: readonly (RowData | null)[]) =>
    members
      .flatMap((member) => (member && !member.deleted_at ? [member] : []))
      .map(({ rate_id: rateId }) => `${readRow(store, companyId, 'tax_rates', `${rateId}`)?.name ?? ''}`)
      .sort()
      .join(' + ');

  const rates = new Map<string, FieldChanges>();
  for (const [groupId, moved] of Map.groupBy(touched, ({ before, after }) => `${(after ?? before)?.group_id}`)) {
    const now = readRowsWith(store, companyId, 'tax_group_members', 'group_id', groupId);
    const movedIds = new Set(moved.map(({ id }) => id));
    const kept = now.filter(({ id }) => !movedIds.has(id)).map(({ data }) => data);
    // The members as they were: rows that the upload left alone, plus the earlier state of those
    // it moved. If C joins A and B, its earlier state is null and dropped, giving "A + B" against
    // "A + B + C".
    const former = [...kept, ...moved.map(({ before }) => before)];
    rates.set(groupId, changeOf('rates', names(former), names(now.map(({ data }) => data))));
  }
  return rates;
}
