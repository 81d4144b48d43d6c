import { settingsOf } from './settingDef';

export const generalDefs = settingsOf('general', [
  { key: 'general.multi_firm', type: 'bool', defaultValue: false },
  { key: 'numbering.offline_hours', type: 'int', defaultValue: 1, min: 0, max: 720 },
  { key: 'numbering.lost_device_skip', type: 'int', defaultValue: 50, min: 0, max: 10000 },
]);
