import { v7 } from 'uuid';
import { toDecimal } from '@/domain/money/decimal';
import type { CompanyRow } from '../../store/companyRows';

/** In percent. The slabs of today, and those of before 2025 for bills of that time. */
const gstSlabs = ['0', '0.25', '3', '5', '12', '18', '28', '40'];
/** A slab and the cess on top of it, as aerated drinks had it. The app's own settings know no cess. */
const cessSlabs = [['28', '12']] as const;

const half = (percent: string) => toDecimal(percent).div(2).toString();

/** The rates that the law knows, each alone and as the group that a bill within the state takes, and the exempt group. */
export function taxRows(): CompanyRow[] {
  const rows: CompanyRow[] = [];
  const add = (table: CompanyRow['table'], data: CompanyRow['data']) => {
    const id = v7();
    rows.push({ table, id, data });
    return id;
  };
  const rate = (component: string, percent: string) =>
    add('tax_rates', { name: `${component.toUpperCase()}@${percent}%`, component, percent, is_system: 1 });
  const group = (name: string, rateIds: readonly string[], exempt = 0) => {
    const id = add('tax_groups', { name, is_system: 1, is_default: 0, exempt });
    for (const rateId of rateIds) add('tax_group_members', { group_id: id, rate_id: rateId });
  };

  const halves = new Map<string, readonly string[]>();
  for (const percent of gstSlabs) {
    rate('igst', percent);
    halves.set(percent, [rate('sgst', half(percent)), rate('cgst', half(percent))]);
    group(`GST@${percent}%`, halves.get(percent) ?? []);
  }
  for (const [percent, cess] of cessSlabs) {
    group(`GST@${percent}% + Cess@${cess}%`, [...(halves.get(percent) ?? []), rate('cess', cess)]);
  }
  group('Exempt', [], 1);
  return rows;
}
