import { settingsOf } from './settingDef';

export const loyaltyDefs = settingsOf('loyalty', [
  { key: 'loyalty.enabled', type: 'bool', defaultValue: false },
  { key: 'loyalty.earn_amount_per_point', type: 'money', defaultValue: 10000, requires: 'loyalty.enabled' },
  { key: 'loyalty.min_invoice_to_earn', type: 'money', defaultValue: 0, requires: 'loyalty.enabled' },
  { key: 'loyalty.expiry_days', type: 'int', defaultValue: 0, min: 0, max: 3650, requires: 'loyalty.enabled' },
  { key: 'loyalty.redeem_value_per_point', type: 'money', defaultValue: 100, requires: 'loyalty.enabled' },
  { key: 'loyalty.max_redeem_pct', type: 'int', defaultValue: 100, min: 0, max: 100, requires: 'loyalty.enabled' },
  { key: 'loyalty.min_invoice_to_redeem', type: 'money', defaultValue: 0, requires: 'loyalty.enabled' },
]);
