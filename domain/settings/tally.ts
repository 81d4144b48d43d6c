import { settingsOf } from './settingDef';

export const tallyDefs = settingsOf('tally', [
  { key: 'tally.enabled', type: 'bool', defaultValue: false },
  { key: 'tally.url', type: 'string', defaultValue: '', requires: 'tally.enabled' },
  { key: 'tally.company', type: 'string', defaultValue: '', requires: 'tally.enabled' },
  { key: 'tally.sales_ledger', type: 'string', defaultValue: 'Sales', requires: 'tally.enabled' },
  { key: 'tally.voucher_type', type: 'string', defaultValue: 'Sales', requires: 'tally.enabled' },
  { key: 'tally.with_items', type: 'bool', defaultValue: true, requires: 'tally.enabled' },
]);
