import type { SettingDef } from './settingDef';
import type { SettingGroup } from './settingGroups';

/** Settings that an edition of the app adds, and their groups. The main edition adds none. */
export const productSettingGroups: readonly SettingGroup[] = [];
export const productSettingDefs: readonly SettingDef[] = [];
