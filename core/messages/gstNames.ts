import { gstUnits } from '@/domain/gst/gstUnits';
import { gstStates } from '@/domain/gst/stateCodes';
import type { T } from './useT';

// Names of states and units in the user's language, for use on screens. Printed pages and files contain the English
// names.

function nameFor(t: T, english: string, hindi?: string): string {
  const [name = english] = t('lang_code') === 'hi' && hindi ? hindi.split(',') : [];
  return name;
}

export function stateName(code: string, t: T): string | null {
  const state = gstStates.find(([each]) => each === code);
  return state ? nameFor(t, state[1], state[2]) : null;
}

/** Options for an `OptionSheet`, whose search finds the English and the Hindi name. */
export const stateOptions = (t: T, states: readonly (typeof gstStates)[number][] = gstStates) =>
  states.map(([code, name, hindi]) => ({
    value: code,
    label: nameFor(t, name, hindi),
    subtitle: code,
    foundBy: [name, hindi],
  }));

interface NamedUnit {
  readonly code: string;
  readonly name: string;
}

/**
 * The Hindi name of a standard unit. A unit that the shop has renamed has none: its own name is shown in both
 * languages.
 */
const hindiOf = ({ code, name }: NamedUnit) => gstUnits.find((unit) => unit[0] === code && unit[1] === name)?.[2];

export const unitName = (unit: NamedUnit, t: T): string => nameFor(t, unit.name, hindiOf(unit));

/** All words that find the unit in a search. */
export const unitWords = (unit: NamedUnit): string[] => [unit.code, unit.name, hindiOf(unit) ?? ''];

/** An option for an `OptionSheet`, whose search finds the English and the Hindi name. */
export const unitOption = (unit: NamedUnit, t: T) => ({
  label: unit.code,
  subtitle: unitName(unit, t),
  foundBy: unitWords(unit),
});
