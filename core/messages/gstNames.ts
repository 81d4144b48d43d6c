import { gstUnits } from '@/domain/gst/gstUnits';
import { gstStates } from '@/domain/gst/stateCodes';
import type { T } from './useT';

// What a screen calls states and units. Paper, files, returns and records have their English names.

function shown(t: T, english: string, hindi?: string): string {
  const [name = english] = t('lang_code') === 'hi' && hindi ? hindi.split(',') : [];
  return name;
}

export function stateName(code: string, t: T): string | null {
  const state = gstStates.find(([each]) => each === code);
  return state ? shown(t, state[1], state[2]) : null;
}

/** For an `OptionSheet`, whose search finds them in both languages. */
export const stateOptions = (t: T, states: readonly (typeof gstStates)[number][] = gstStates) =>
  states.map(([code, name, hindi]) => ({
    value: code,
    label: shown(t, name, hindi),
    subtitle: code,
    foundBy: [name, hindi],
  }));

interface NamedUnit {
  readonly code: string;
  readonly name: string;
}

/** A unit that the shop has named itself has that name in both languages. */
const hindiOf = ({ code, name }: NamedUnit) => gstUnits.find((unit) => unit[0] === code && unit[1] === name)?.[2];

export const unitName = (unit: NamedUnit, t: T): string => shown(t, unit.name, hindiOf(unit));

/** All that a search may ask for. */
export const unitWords = (unit: NamedUnit): string[] => [unit.code, unit.name, hindiOf(unit) ?? ''];

/** For an `OptionSheet`, whose search finds them in both languages. */
export const unitOption = (unit: NamedUnit, t: T) => ({
  label: unit.code,
  subtitle: unitName(unit, t),
  foundBy: unitWords(unit),
});
