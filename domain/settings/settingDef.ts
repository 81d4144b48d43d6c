import { memberOf } from '../shared/memberOf';

export const SettingType = { bool: 'bool', int: 'int', string: 'string', enum: 'enum', money: 'money' } as const;
export type SettingType = (typeof SettingType)[keyof typeof SettingType];

export function parseSettingType(text: string): SettingType {
  const type = memberOf(SettingType, text);
  if (!type) throw new Error(`unknown setting type: ${text}`);
  return type;
}

export interface SettingDef {
  readonly key: string;
  /** Key of the group in which the setting is shown. The setting's key need not begin with the group's key. */
  readonly group: string;
  readonly type: SettingType;
  /** Applies until the company changes the setting. Money is in paise. */
  readonly defaultValue: boolean | number | string;
  /** The values that an "enum" can have, in the order of its picker. */
  readonly options: readonly string[];
  /** The range of an "int", both ends included. */
  readonly min: number | null;
  readonly max: number | null;
  /** Key of the setting's help topic. */
  readonly help: string;
  /** Key of the setting that must be turned on for this one to take effect. Empty if there is none. */
  readonly requires: string;
}

type Stated = { key: string; requires?: string } & (
  | { type: 'bool'; defaultValue: boolean }
  | { type: 'int'; defaultValue: number; min: number; max: number }
  | { type: 'money'; defaultValue: number }
  | { type: 'string'; defaultValue: string }
  | { type: 'enum'; defaultValue: string; options: readonly string[] }
);

const base = { options: [], min: null, max: null, requires: '' };

/** Completes the definitions of a group. Each definition only states what differs from the defaults. */
export function settingsOf(group: string, stated: readonly Stated[]): readonly SettingDef[] {
  return stated.map((setting) => ({ ...base, group, help: `help.${setting.key}`, ...setting }));
}
