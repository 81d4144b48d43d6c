import type { GstRegistration } from '@/domain/gst/gstTerms';
import { Accounts } from '@/domain/ledger/accounts';
import { type TableName, tableColumns } from '../schema/schema';
import type { CompanyDatabase, SqlValue } from '../store/database';
import { assertColumns } from '../store/sql';
import { openTestDatabase } from './openTestDatabase';

/**
 * The ids of the test company and its records. Most are short words, so that rows in failed assertions are easy to
 * read.
 */
export const shop = {
  orgId: 'org',
  companyId: 'shop',
  userId: 'owner',
  deviceId: '0193a5b2-0000-7000-8000-000000000001',
  /** Default firm: regular GST scheme, state 27. */
  firmId: 'firm',
  /** Regular GST scheme, state 29. */
  otherFirmId: 'firm-south',
  godownId: 'main',
  otherGodownId: 'store',
  bankId: 'bank',
  otherBankId: 'bank-2',
  /** Code of an expense category. */
  rentAccount: 'RENT',
  /** A customer in state 27 without a GSTIN. */
  customer: 'asha',
  otherCustomer: 'bina',
  /** A customer with a GSTIN in state 29. */
  farCustomer: 'kiran',
  /** A supplier with a GSTIN in state 27. */
  supplier: 'mills',
  /** Both customer and supplier, so that its bills can be set off against each other. */
  trader: 'ravi',
  /** Goods at 99.99 with 18% tax. */
  soap: 'soap',
  /** Goods at 250 with 12% tax. */
  oil: 'oil',
  /** Kept in boxes of 12 pieces. */
  cup: 'cup',
  /** Tracked by batch. */
  syrup: 'syrup',
  /** Tracked by serial number. */
  phone: 'phone',
  /** A service. */
  repair: 'repair',
} as const;

const seededAt = '2025-01-01T00:00:00.000Z';

/**
 * Inserts a row as a download would: it is not queued for upload. Owner and timestamps are added if the row lacks them.
 */
export async function addRow(db: CompanyDatabase, table: TableName, row: Record<string, SqlValue>): Promise<void> {
  const known = tableColumns[table];
  assertColumns(table, Object.keys(row), known);
  const meta = {
    org_id: shop.orgId,
    company_id: shop.companyId,
    hlc: '1735689600000-0000-service0',
    sync_status: 'synced',
    created_at: seededAt,
    updated_at: seededAt,
  };
  const { id, ...columns } = {
    ...Object.fromEntries(Object.entries(meta).filter(([name]) => known.has(name))),
    ...row,
  };
  await db.execute(`INSERT INTO ps_data__${table} (id, data) VALUES (?, ?)`, [id ?? null, JSON.stringify(columns)]);
}

/** Adds a company setting as if it was downloaded. */
export function addSetting(db: CompanyDatabase, key: string, value: unknown): Promise<void> {
  return addRow(db, 'company_settings', { id: `set-${key}`, key, value: JSON.stringify(value) });
}

/** Puts one firm, or all firms, under a GST scheme. Unregistered firms have no GSTIN. */
export async function register(db: CompanyDatabase, as: GstRegistration, firmId?: string): Promise<void> {
  for (const { id, gstin } of firms.filter((firm) => !firmId || firm.id === firmId)) {
    const columns = [as, as === 'unregistered' ? null : gstin, id];
    await db.execute('UPDATE firms SET gst_registration = ?, gstin = ? WHERE id = ?', columns);
  }
}

const systemAccounts = [...Object.values(Accounts), 'CASH_ADJ_ADD', 'CASH_ADJ_REDUCE', 'BANK_ADJ_INC', 'BANK_ADJ_DEC'];

const goods = {
  kind: 'goods',
  unit_id: 'pcs',
  price_inclusive: 0,
  track_stock: 1,
  track_batch: 0,
  track_serial: 0,
  cess_rate: '0',
  is_active: 1,
};
const party = { currency: 'INR', shipping_addresses: '[]', is_active: 1 };
const firm = { gst_registration: 'regular', business_type: 'retail' };
const firms = [
  { ...firm, id: shop.firmId, name: 'Test shop', gstin: '27ABCDE1234F1Z0', state_code: '27', is_default: 1 },
  { ...firm, id: shop.otherFirmId, name: 'South', gstin: '29ABCDE1234F1ZW', state_code: '29', is_default: 0 },
];

const rows: Partial<Record<TableName, Record<string, SqlValue>[]>> = {
  companies: [{ id: shop.companyId, name: 'Test shop', base_currency: 'INR', fy_start_month: 4 }],
  currencies: [
    { id: 'inr', code: 'INR', name: 'Indian rupee', symbol: '₹', minor_units: 2 },
    { id: 'usd', code: 'USD', name: 'US dollar', symbol: '$', minor_units: 2 },
  ],
  firms,
  branches: [
    { id: shop.godownId, name: 'Main', code: 'MAIN', is_default: 1, godown_type: 'main' },
    { id: shop.otherGodownId, name: 'Store', code: 'STORE', is_default: 0, godown_type: 'godown' },
  ],
  accounts: [
    ...systemAccounts.map((code) => ({ id: `acc-${code}`, code, name: code, kind: 'ledger', is_system: 1 })),
    { id: 'acc-RENT', code: shop.rentAccount, name: 'Rent', type: 'expense', kind: 'ledger', is_system: 0 },
  ],
  bank_accounts: [
    { id: shop.bankId, name: 'Current account' },
    { id: shop.otherBankId, name: 'Savings account' },
  ],
  units: [
    { id: 'pcs', code: 'PCS', name: 'Pieces', decimals: 0, is_system: 1, uqc: 'PCS' },
    { id: 'box', code: 'BOX', name: 'Boxes', decimals: 0, is_system: 1, uqc: 'BOX' },
  ],
  unit_conversions: [{ id: 'box-pcs', base_unit_id: 'box', secondary_unit_id: 'pcs', factor: '12' }],
  tax_rates: [
    { id: 'cgst-9', name: 'CGST@9%', component: 'cgst', percent: '9', is_system: 1 },
    { id: 'sgst-9', name: 'SGST@9%', component: 'sgst', percent: '9', is_system: 1 },
    { id: 'igst-18', name: 'IGST@18%', component: 'igst', percent: '18', is_system: 1 },
  ],
  tax_groups: [{ id: 'gst-18', name: 'GST@18%', is_system: 1, is_default: 1, exempt: 0 }],
  tax_group_members: [
    { id: 'gst-18-cgst', group_id: 'gst-18', rate_id: 'cgst-9' },
    { id: 'gst-18-sgst', group_id: 'gst-18', rate_id: 'sgst-9' },
  ],
  parties: [
    { ...party, id: shop.customer, kind: 'customer', name: 'Asha', gst_type: 'unregistered', state_code: '27' },
    { ...party, id: shop.otherCustomer, kind: 'customer', name: 'Bina', gst_type: 'unregistered', state_code: '27' },
    {
      ...party,
      id: shop.farCustomer,
      kind: 'customer',
      name: 'Kiran',
      gst_type: 'regular',
      gstin: '29ABCDE1234F1ZW',
      state_code: '29',
    },
    {
      ...party,
      id: shop.supplier,
      kind: 'supplier',
      name: 'Mills',
      gst_type: 'regular',
      gstin: '27ABCDE1234F1Z0',
      state_code: '27',
    },
    { ...party, id: shop.trader, kind: 'both', name: 'Ravi', gst_type: 'unregistered', state_code: '27' },
  ],
  items: [
    { ...goods, id: shop.soap, name: 'Soap', sale_price: '99.99', purchase_price: '60', gst_rate: '18' },
    { ...goods, id: shop.oil, name: 'Oil', sale_price: '250', purchase_price: '200', gst_rate: '12' },
    {
      ...goods,
      id: shop.cup,
      name: 'Cup',
      unit_id: 'box',
      secondary_unit_id: 'pcs',
      conversion_factor: '12',
      sale_price: '120',
      gst_rate: '18',
    },
    { ...goods, id: shop.syrup, name: 'Syrup', sale_price: '80', gst_rate: '12', track_batch: 1 },
    { ...goods, id: shop.phone, name: 'Phone', sale_price: '9000', gst_rate: '18', track_serial: 1 },
    { ...goods, id: shop.repair, name: 'Repair', kind: 'service', sale_price: '300', gst_rate: '18', track_stock: 0 },
  ],
};

async function seed(db: CompanyDatabase) {
  for (const [table, list] of Object.entries(rows)) {
    for (const row of list) await addRow(db, table as TableName, row);
  }
}

/** Opens a new database with the test company's master data and no transactions. */
export function openTestCompany() {
  return openTestDatabase(seed);
}
