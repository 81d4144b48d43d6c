import { settingsOf } from './settingDef';

export const barcodeDefs = settingsOf('barcode', [
  { key: 'barcode.printer', type: 'enum', defaultValue: 'label', options: ['label', 'regular'] },
  { key: 'barcode.size', type: 'string', defaultValue: 'label_2x50x25' },
  { key: 'barcode.custom_sizes', type: 'string', defaultValue: '[]' },
  { key: 'barcode.field_sale_price', type: 'bool', defaultValue: true },
  { key: 'barcode.field_company_name', type: 'bool', defaultValue: true },
  { key: 'barcode.field_item_name', type: 'bool', defaultValue: true },
  { key: 'barcode.field_discount', type: 'bool', defaultValue: true },
  { key: 'barcode.field_mrp', type: 'bool', defaultValue: true },
  { key: 'barcode.field_batch_no', type: 'bool', defaultValue: true },
  { key: 'barcode.field_model_no', type: 'bool', defaultValue: true },
  { key: 'barcode.field_mfg_date', type: 'bool', defaultValue: true },
  { key: 'barcode.field_exp_date', type: 'bool', defaultValue: true },
  { key: 'barcode.field_serial_no', type: 'bool', defaultValue: true },
]);
