import { settingsOf } from './settingDef';

export const partyDefs = settingsOf('party', [
  { key: 'party.grouping', type: 'bool', defaultValue: true },
  { key: 'party.shipping_address', type: 'bool', defaultValue: true },
  { key: 'party.print_shipping_address', type: 'bool', defaultValue: true, requires: 'party.shipping_address' },
  { key: 'party.status', type: 'bool', defaultValue: true },
  { key: 'party.credit_limit', type: 'bool', defaultValue: true },
]);
