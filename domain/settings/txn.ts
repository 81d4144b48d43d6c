import { settingsOf } from './settingDef';

export const txnDefs = settingsOf('txn', [
  { key: 'txn.estimate', type: 'bool', defaultValue: false },
  { key: 'txn.proforma', type: 'bool', defaultValue: false },
  { key: 'txn.orders', type: 'bool', defaultValue: false },
  { key: 'txn.challan', type: 'bool', defaultValue: false },
  { key: 'txn.challan_goods_return', type: 'bool', defaultValue: true, requires: 'txn.challan' },
  { key: 'txn.challan_print_amount', type: 'bool', defaultValue: false, requires: 'txn.challan' },
]);
