import { appearanceDefs } from './appearance';
import { barcodeDefs } from './barcode';
import { generalDefs } from './general';
import { godownDefs } from './godown';
import { itemDefs } from './item';
import { itemFieldsDefs } from './itemFields';
import { loyaltyDefs } from './loyalty';
import { partyDefs } from './party';
import { printDefs } from './print';
import { productSettingDefs, productSettingGroups } from './product';
import { purchaseDefs } from './purchase';
import { saleDefs } from './sale';
import type { SettingDef } from './settingDef';
import { type SettingGroup, settingGroups } from './settingGroups';
import { tallyDefs } from './tally';
import { taxDefs } from './tax';
import { thermalDefs } from './thermal';
import { txnDefs } from './txn';

export type SettingValue = boolean | number | string | null;

/** The stored settings of a company, by key. A missing key and null both mean "not set". */
export type SettingValues = Readonly<Record<string, SettingValue>>;

const groups: readonly SettingGroup[] = [...settingGroups, ...productSettingGroups];

/** All settings. Screens list the settings of each group in this order. */
const defs: readonly SettingDef[] = [
  ...appearanceDefs,
  ...generalDefs,
  ...itemDefs,
  ...itemFieldsDefs,
  ...taxDefs,
  ...partyDefs,
  ...loyaltyDefs,
  ...txnDefs,
  ...godownDefs,
  ...saleDefs,
  ...purchaseDefs,
  ...printDefs,
  ...thermalDefs,
  ...barcodeDefs,
  ...tallyDefs,
  ...productSettingDefs,
];

const byKey: ReadonlyMap<string, SettingDef> = new Map(defs.map((def) => [def.key, def]));

const lookup = (key: string): SettingDef | null => byKey.get(key) ?? null;

const forGroup = (group: string): SettingDef[] => defs.filter((def) => def.group === group);

/** Whether a switch is on. It counts as off while a setting that it requires is off, whatever is stored for it. */
function enabled(values: SettingValues, key: string): boolean {
  const def = byKey.get(key);
  if (!def || (def.requires && !enabled(values, def.requires))) return false;
  return (values[key] ?? def.defaultValue) === true;
}

/** The stored value, or the default if none is stored. Its type and range are not checked. */
function value(values: SettingValues, key: string): SettingValue {
  return values[key] ?? byKey.get(key)?.defaultValue ?? null;
}

function intValue(values: SettingValues, key: string): number {
  const inForce = value(values, key);
  // Adding 0 turns -0 into 0.
  if (typeof inForce === 'number') return Number.isFinite(inForce) ? Math.trunc(inForce) + 0 : 0;
  const [, sign, digits] = /^([+-]?)(\d+|0x[\da-f]+)$/i.exec(String(inForce).trim()) ?? [];
  if (!digits) return 0;
  return (sign === '-' ? -Number(digits) : Number(digits)) + 0;
}

const isMinor = (stored: unknown): stored is number => Number.isSafeInteger(stored) && (stored as number) >= 0;

/** An amount in paise. A stored value that cannot be an amount is ignored, and the default is used. */
function moneyValue(values: SettingValues, key: string): bigint {
  const amount = [values[key], byKey.get(key)?.defaultValue].find(isMinor);
  return BigInt(amount ?? 0);
}

const stringValue = (values: SettingValues, key: string): string => String(value(values, key) ?? '');

const defaults = (): Record<string, SettingValue> => Object.fromEntries(defs.map((def) => [def.key, def.defaultValue]));

/** All settings that a company can have, and the functions that read their stored values. */
export const SettingsRegistry = {
  groups,
  defs,
  lookup,
  forGroup,
  enabled,
  value,
  intValue,
  moneyValue,
  stringValue,
  defaults,
};
