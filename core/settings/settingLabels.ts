import { type CodeId, codeId } from '../messages/codeId';
import type { PlainMessageId } from '../messages/useT';

/** Label of a section or a setting. The message ids of registry settings contain the setting's key. */
export type SettingsLabel = PlainMessageId | CodeId;

export const groupLabelId = (group: string) => codeId('settingsGroup', group);
export const groupDescriptionId = (group: string) => codeId('settingsGroupDesc', group);
export const settingLabelId = (key: string) => codeId('setting', key);
/**
 * Name of a setting outside its own page, e.g. in search results. The label "To" is only clear on its page, where it
 * stands below "Round off by".
 */
export const settingNameId = (key: string): SettingsLabel =>
  key === 'sale.round_off_to' ? 'settingAlone_roundOffTo' : settingLabelId(key);
/** Settings that have an option in common share its label. */
export const settingOptionId = (option: string) => codeId('settingOption', option);
