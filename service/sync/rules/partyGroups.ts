import type { AppliedChange, Upload } from '../upload';

/**
 * Removes parties from deleted groups. One device may have put a party into a group while another device deleted it.
 * Gives the changed parties.
 */
export function leaveDeletedGroups(upload: Upload): AppliedChange[] {
  const deleted = upload.saved('party_groups').filter(({ after }) => after.deleted_at);
  const members = deleted.flatMap(({ id }) => upload.rowsWith('parties', 'group_id', id).map((party) => party.id));
  const joined = upload
    .saved('parties')
    .filter(({ after: { group_id: id } }) => id && upload.row('party_groups', id)?.deleted_at);
  const ids = [...new Set([...members, ...joined.map(({ id }) => id)])];
  const before = ids.map((id) => upload.row('parties', id));
  upload.write(ids.map((id) => ({ table: 'parties', id, data: { group_id: null } })));
  return ids.map((id, index) => ({
    table: 'parties',
    id,
    before: before[index] ?? null,
    after: upload.row('parties', id),
  }));
}
