import { settingsOf } from './settingDef';

export const itemDefs = settingsOf('item', [
  { key: 'item.enabled', type: 'bool', defaultValue: true },
  {
    key: 'item.sell_kind',
    type: 'enum',
    defaultValue: 'both',
    options: ['product', 'service', 'both'],
    requires: 'item.enabled',
  },
  { key: 'item.barcode_scan', type: 'bool', defaultValue: true, requires: 'item.enabled' },
  { key: 'item.direct_barcode_scan', type: 'bool', defaultValue: false, requires: 'item.barcode_scan' },
  { key: 'item.stock_maintenance', type: 'bool', defaultValue: true, requires: 'item.enabled' },
  { key: 'item.low_stock_dialog', type: 'bool', defaultValue: true, requires: 'item.stock_maintenance' },
  { key: 'item.manufacturing', type: 'bool', defaultValue: false, requires: 'item.stock_maintenance' },
  { key: 'item.units', type: 'bool', defaultValue: true, requires: 'item.enabled' },
  { key: 'item.default_unit', type: 'string', defaultValue: '', requires: 'item.units' },
  { key: 'item.category', type: 'bool', defaultValue: true, requires: 'item.enabled' },
  { key: 'item.description', type: 'bool', defaultValue: true, requires: 'item.enabled' },
  { key: 'item.description_label', type: 'string', defaultValue: 'Description', requires: 'item.description' },
  { key: 'item.image', type: 'bool', defaultValue: true, requires: 'item.enabled' },
  { key: 'item.item_wise_tax', type: 'bool', defaultValue: true, requires: 'item.enabled' },
  { key: 'item.item_wise_discount', type: 'bool', defaultValue: true, requires: 'item.enabled' },
  { key: 'item.wholesale_price', type: 'bool', defaultValue: false, requires: 'item.enabled' },
  { key: 'item.party_wise_rate', type: 'bool', defaultValue: false, requires: 'item.enabled' },
  { key: 'item.update_sale_price_from_txn', type: 'bool', defaultValue: false, requires: 'item.enabled' },
  { key: 'item.qty_decimals', type: 'int', defaultValue: 2, min: 0, max: 4, requires: 'item.enabled' },
]);
