import { roundOffMultiples } from '../money/roundOff';
import { settingsOf } from './settingDef';

const paymentTerms = [
  { name: 'Due on receipt', days: 0 },
  { name: 'Net 15', days: 15 },
  { name: 'Net 30', days: 30 },
  { name: 'Net 45', days: 45 },
  { name: 'Net 60', days: 60 },
];

export const saleDefs = settingsOf('sale', [
  { key: 'sale.cash_by_default', type: 'bool', defaultValue: false },
  { key: 'sale.billing_name', type: 'bool', defaultValue: false },
  { key: 'sale.po_details', type: 'bool', defaultValue: true },
  { key: 'sale.eway_bill', type: 'bool', defaultValue: false },
  { key: 'sale.time_on_txn', type: 'bool', defaultValue: false },
  { key: 'sale.due_dates', type: 'bool', defaultValue: false },
  { key: 'sale.payment_terms', type: 'string', defaultValue: JSON.stringify(paymentTerms), requires: 'sale.due_dates' },
  { key: 'sale.link_payments', type: 'bool', defaultValue: false },
  { key: 'cheque.post_dated', type: 'bool', defaultValue: false },
  { key: 'sale.terms', type: 'bool', defaultValue: true },
  { key: 'sale.transport', type: 'bool', defaultValue: false },
  { key: 'sale.additional_charges', type: 'bool', defaultValue: false },
  { key: 'sale.charges', type: 'string', defaultValue: '[]', requires: 'sale.additional_charges' },
  { key: 'sale.txn_discount', type: 'bool', defaultValue: false },
  { key: 'sale.free_qty', type: 'bool', defaultValue: false },
  { key: 'sale.count_column', type: 'bool', defaultValue: false },
  { key: 'sale.show_profit', type: 'bool', defaultValue: false },
  { key: 'sale.block_negative_stock', type: 'bool', defaultValue: false },
  { key: 'sale.round_off', type: 'bool', defaultValue: true },
  {
    key: 'sale.round_off_mode',
    type: 'enum',
    defaultValue: 'nearest',
    options: ['nearest', 'down', 'up'],
    requires: 'sale.round_off',
  },
  {
    key: 'sale.round_off_to',
    type: 'enum',
    defaultValue: '1',
    options: roundOffMultiples,
    requires: 'sale.round_off',
  },
  { key: 'sale.columns', type: 'string', defaultValue: '' },
  { key: 'sale.col_category', type: 'bool', defaultValue: false, requires: 'item.category' },
  { key: 'sale.col_item_code', type: 'bool', defaultValue: false },
  { key: 'sale.col_disc_on_mrp', type: 'bool', defaultValue: false, requires: 'item_fields.mrp' },
  { key: 'sale.merge_same_item', type: 'bool', defaultValue: true },
]);
