import { settingsOf } from './settingDef';

export const purchaseDefs = settingsOf('purchase', [
  { key: 'purchase.merge_same_item', type: 'bool', defaultValue: true },
]);
