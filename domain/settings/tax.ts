import { settingsOf } from './settingDef';

export const taxDefs = settingsOf('tax', [
  { key: 'tax.gst_enabled', type: 'bool', defaultValue: true },
  { key: 'tax.hsn_enabled', type: 'bool', defaultValue: true, requires: 'tax.gst_enabled' },
  { key: 'tax.additional_cess', type: 'bool', defaultValue: false, requires: 'tax.gst_enabled' },
  { key: 'tax.reverse_charge', type: 'bool', defaultValue: false, requires: 'tax.gst_enabled' },
  { key: 'tax.place_of_supply', type: 'bool', defaultValue: true, requires: 'tax.gst_enabled' },
  {
    key: 'tax.composition_category',
    type: 'enum',
    defaultValue: 'trader',
    options: ['trader', 'manufacturer', 'restaurant', 'service_provider'],
    requires: 'tax.gst_enabled',
  },
  { key: 'tax.lock_before', type: 'string', defaultValue: '' },
]);
