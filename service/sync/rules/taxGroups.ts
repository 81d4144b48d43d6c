import type { CompanyRow } from '../../store/companyRows';
import type { AppliedChange, Upload } from '../upload';

const stampOf = (members: readonly CompanyRow[]) =>
  members.reduce((latest, { data }) => (`${data.hlc}` > latest ? `${data.hlc}` : latest), '');

/**
 * If two devices changed the same tax of a tax group, e.g. its GST, keeps only the later rate: both rates would
 * otherwise add up. Returns the removed rates.
 */
export function keepOneTax(upload: Upload): AppliedChange[] {
  const kindOf = ({ data: { rate_id: rateId } }: CompanyRow) => {
    const component = upload.row('tax_rates', rateId)?.component;
    if (component === 'other') return rateId;
    return component === 'cess' ? component : 'gst';
  };
  const added = new Set(upload.saved('tax_group_members').flatMap(({ id, before }) => (before ? [] : [id])));
  const groups = new Set(upload.saved('tax_group_members').map(({ after }) => after.group_id));
  const removed = [...groups].flatMap((groupId) => {
    const members = Map.groupBy(upload.rowsWith('tax_group_members', 'group_id', groupId), kindOf);
    return [...members.values()].flatMap((ofKind) => {
      const own = ofKind.filter(({ id }) => added.has(id));
      const others = ofKind.filter((member) => !added.has(member.id) && upload.isUnknown(member));
      if (own.length === 0 || others.length === 0) return [];
      return stampOf(own) > stampOf(others) ? others : own;
    });
  });
  const now = new Date().toISOString();
  upload.write(removed.map(({ table, id }) => ({ table, id, data: { deleted_at: now } })));
  return removed.map(({ table, id, data: before }) => ({ table, id, before, after: upload.row(table, id) }));
}
