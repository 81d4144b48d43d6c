import { settingsOf } from './settingDef';

export const appearanceDefs = settingsOf('appearance', [
  {
    key: 'appearance.accent',
    type: 'enum',
    defaultValue: 'vaanam',
    options: ['vaanam', 'vayal', 'kungumam', 'manjal', 'kari'],
  },
]);
