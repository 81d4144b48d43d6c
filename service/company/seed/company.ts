/*
 * Builds in memory the rows that a new company starts with and returns them as one list. It stores
 * nothing itself. The accounts, taxes and help topics come from their own modules, and the details
 * of the company fill its own row, its owner, firm and branch.
 */
import { v7 } from 'uuid';
import type { TableName } from '@/data/schema/schema';
import { gstUnits } from '@/domain/gst/gstUnits';
import type { CompanyRow, RowData } from '../../store/companyRows';
import { helpTopicRows } from '../help/helpTopics';
import { accountRows } from './accounts';
import { taxRows } from './taxes';

export interface NewCompany {
  readonly id: string;
  readonly orgId: string;
  readonly ownerId: string;
  readonly name: string;
  readonly stateCode: string;
  readonly gstRegistration: string;
  /** Empty when there is none. */
  readonly gstin: string;
  readonly baseCurrency: string;
}

/**
 * Takes the table first so that the result can be passed to `map`. The id is made at each call, so
 * each row gets its own.
 */
const newRow = (table: TableName) => (data: RowData) => ({ table, id: v7(), data });

/**
 * Computed once when the module loads. These entries have no ids yet, so each company gets its own
 * unit rows from them.
 */
const unitRows = gstUnits.map(([code, name, , decimals]) => ({ code, name, decimals, uqc: code, is_system: 1 }));

/**
 * The rows with which a company begins, e.g. its owner, firm, accounts and units. No device creates them. The company's
 * own row comes first.
 */
export function companyRows(company: NewCompany): CompanyRow[] {
  const { id, orgId, ownerId, name, stateCode, gstRegistration, gstin, baseCurrency } = company;
  const firm = { name, gstin, gst_registration: gstRegistration, state_code: stateCode, business_type: 'none' };
  const godown = { name: 'Main Godown', code: 'MAIN', godown_type: 'main', state_code: stateCode };
  // Only the company's row uses the given id.
  return [
    {
      table: 'companies',
      id,
      data: { org_id: orgId, name, base_currency: baseCurrency, fy_start_month: 4, settings: '{}' },
    },
    newRow('company_members')({ user_id: ownerId, role: 'owner', custom_role_id: null }),
    newRow('firms')({ ...firm, phone: '', email: '', address: '', pincode: '', is_default: 1 }),
    newRow('branches')({ ...godown, address: '{}', phone: '', email: '', gstin: '', is_default: 1 }),
    newRow('currencies')({ code: 'INR', name: 'Indian Rupee', symbol: '₹', minor_units: 2 }),
    newRow('item_code_series')({ prefix: 'ITM', next_number: 1 }),
    ...accountRows().map(newRow('accounts')),
    ...unitRows.map(newRow('units')),
    ...taxRows(),
    ...helpTopicRows,
  ];
}
