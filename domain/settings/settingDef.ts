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
  /** The group it is shown in, which its key need not begin with. */
  readonly group: string;
  readonly type: SettingType;
  /** In force while the company has set nothing. Money is in paise. */
  readonly defaultValue: boolean | number | string;
  /** What an "enum" may be, in the order of its picker. */
  readonly options: readonly string[];
  /** The range of an "int", both ends included. */
  readonly min: number | null;
  readonly max: number | null;
  /** Key of its help topic. */
  readonly help: string;
  /** The switch that must be on for this setting to take effect; empty when it stands alone. */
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

/** A definition states only what sets it apart. */
export function settingsOf(group: string, stated: readonly Stated[]): readonly SettingDef[] {
  return stated.map((setting) => ({ ...base, group, help: `help.${setting.key}`, ...setting }));
}
