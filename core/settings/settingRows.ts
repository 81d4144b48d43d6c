import type { SettingDef, SettingType } from '@/domain/settings/settingDef';
import { SettingsRegistry, type SettingValues } from '@/domain/settings/settingsRegistry';
import type { CodeId } from '../messages/codeId';
import { LOCK_DAY_SETTING } from './coerceSettingValue';
import { settingLabelId, settingOptionId } from './settingLabels';

/** Settings that hold a list, and are edited in a section of their own. */
export const ownSectionSettings: readonly string[] = ['sale.payment_terms', 'sale.charges'];

export const notBuiltSettings: readonly string[] = ['item.manufacturing'];

export interface SettingRowView {
  readonly key: string;
  readonly type: SettingType;
  readonly label: CodeId;
  readonly helpKey: string;
  readonly value: boolean | number | string;
  readonly options: readonly { readonly value: string; readonly label: CodeId }[];
  readonly min: number | null;
  readonly max: number | null;
  /**
   * How many levels the row is indented: one for each setting on the same page that this setting depends on, directly
   * or indirectly.
   */
  readonly depth: number;
  readonly disabled: boolean;
  readonly disabledReason: 'requires' | 'permission' | null;
  /** Label of the setting that must be turned on first. */
  readonly requiresLabel: CodeId | null;
}

/** All settings that this one depends on, the nearest first. */
function ancestorsOf({ requires }: SettingDef): SettingDef[] {
  const parent = SettingsRegistry.lookup(requires);
  return parent ? [parent, ...ancestorsOf(parent)] : [];
}

/** If settings that `def` depends on are turned off, returns the one that must be turned on first. */
const blockerOf = (def: SettingDef, values: SettingValues) =>
  ancestorsOf(def).findLast(({ key }) => !SettingsRegistry.enabled(values, key));

function depthOf(def: SettingDef, visible: ReadonlySet<string>): number {
  const parent = SettingsRegistry.lookup(def.requires);
  return parent?.group === def.group ? Number(visible.has(parent.key)) + depthOf(parent, visible) : 0;
}

function shownValue({ key, type, options, defaultValue }: SettingDef, values: SettingValues) {
  if (type === 'bool') return SettingsRegistry.value(values, key) === true;
  if (type === 'int') return SettingsRegistry.intValue(values, key);
  const text = SettingsRegistry.stringValue(values, key);
  return type === 'enum' && !options.includes(text) ? String(defaultValue) : text;
}

export function settingRow(
  def: SettingDef,
  values: SettingValues,
  canManage: boolean,
  visible: ReadonlySet<string>,
): SettingRowView {
  const { key, type, help, options, min, max } = def;
  const blocker = blockerOf(def, values);
  const disabledReason = blocker ? 'requires' : canManage ? null : 'permission';
  return {
    key,
    type,
    label: settingLabelId(key),
    helpKey: help,
    value: shownValue(def, values),
    options: options.map((value) => ({ value, label: settingOptionId(value) })),
    min,
    max,
    depth: depthOf(def, visible),
    disabled: disabledReason !== null,
    disabledReason,
    requiresLabel: blocker ? settingLabelId(blocker.key) : null,
  };
}

/** The settings of a group that are shown as rows. */
export const rowSettingsOf = (group: string): SettingDef[] =>
  SettingsRegistry.forGroup(group).filter(
    ({ key }) => !ownSectionSettings.includes(key) && !notBuiltSettings.includes(key),
  );

interface SettingRights {
  readonly canManage: boolean;
  /** The right to lock periods. It covers the lock date, but no other setting. */
  readonly canLock?: boolean;
}

export const mayChangeSetting = (key: string, { canManage, canLock = false }: SettingRights): boolean =>
  canManage || (canLock && key === LOCK_DAY_SETTING);

export function settingRows(group: string, values: SettingValues, rights: SettingRights): SettingRowView[] {
  const defs = rowSettingsOf(group);
  const visible = new Set(defs.map(({ key }) => key));
  return defs.map((def) => settingRow(def, values, mayChangeSetting(def.key, rights), visible));
}
