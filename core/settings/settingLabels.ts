import { type CodeId, codeId } from '../messages/codeId';
import type { PlainMessageId } from '../messages/useT';

/** Of a section or a setting. Those of the registry have their key in them. */
export type SettingsLabel = PlainMessageId | CodeId;

export const groupLabelId = (group: string) => codeId('settingsGroup', group);
export const groupDescriptionId = (group: string) => codeId('settingsGroupDesc', group);
export const settingLabelId = (key: string) => codeId('setting', key);
/** Settings that have an option in common share its label. */
export const settingOptionId = (option: string) => codeId('settingOption', option);
