import { type CodeId, codeId } from '../messages/codeId';
import type { PlainMessageId } from '../messages/useT';

/** Of a section or a setting. Those of the registry have their key in them. */
export type SettingsLabel = PlainMessageId | CodeId;

export const groupLabelId = (group: string) => codeId('settingsGroup', group);
export const groupDescriptionId = (group: string) => codeId('settingsGroupDesc', group);
export const settingLabelId = (key: string) => codeId('setting', key);
/** Where a setting stands alone: on its page "To" continues the row above it. */
export const settingNameId = (key: string): SettingsLabel =>
  key === 'sale.round_off_to' ? 'settingAlone_roundOffTo' : settingLabelId(key);
/** Settings that have an option in common share its label. */
export const settingOptionId = (option: string) => codeId('settingOption', option);
