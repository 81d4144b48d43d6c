import { settingsOf } from './settingDef';

export const godownDefs = settingsOf('godown', [
  { key: 'godown.enabled', type: 'bool', defaultValue: false },
  { key: 'godown.block_negative_transfer', type: 'bool', defaultValue: false, requires: 'godown.enabled' },
]);
