import type { SettingDef } from './settingDef';
import type { SettingGroup } from './settingGroups';

/** Settings that an edition of the product adds to those of all editions. */
export const productSettingGroups: readonly SettingGroup[] = [];
export const productSettingDefs: readonly SettingDef[] = [];
