import { v7 } from 'uuid';
import { toDecimal } from '@/domain/money/decimal';
import type { CompanyRow } from '../../store/companyRows';

/** GST rates in percent. 12 and 28 are former rates, for older bills. */
const gstSlabs = ['0', '0.25', '3', '5', '12', '18', '28', '40'];
/**
 * GST rates with a cess on top, as on older bills of aerated drinks. New companies get a tax group for them, since the
 * app's settings cannot create a cess.
 */
const cessSlabs = [['28', '12']] as const;

const half = (percent: string) => toDecimal(percent).div(2).toString();

/**
 * The tax rates and tax groups of a new company: for each GST rate the single taxes, and a group of CGST and SGST for
 * bills within the state. Also the groups with a cess, and the group "Exempt".
 */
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
