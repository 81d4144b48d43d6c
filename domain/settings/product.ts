import type { SettingDef } from './settingDef';
import type { SettingGroup } from './settingGroups';

/** What an edition of the product adds to the settings that all editions share. */
export const productSettingGroups: readonly SettingGroup[] = [];
export const productSettingDefs: readonly SettingDef[] = [];
