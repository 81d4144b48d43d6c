import type { AliasPick } from '@/data/assistant/aiRepository';
import type { NameField } from '../report/nameFields';
import { foldName } from './foldName';
import { type LearnedName, type NameCandidate, type NameTarget, resolveName } from './resolveName';

/** A record that a question is about, e.g. the party in "sales of Anil". */
export interface ChosenName extends NameTarget {
  /** The name as the user said it, or the record's own name if the user said none. */
  readonly text: string;
}

/** An unclear name, for which the user is asked to choose the record. */
export interface NameChoice<Field extends NameField = NameField> {
  readonly field: Field;
  /** The name as the user said it. */
  readonly text: string;
  /** "none" if no record has a similar name. */
  readonly status: 'choose' | 'none';
  readonly candidates: readonly NameCandidate[];
}

export const chosenName = ({ id, name }: NameTarget, text = name): ChosenName => ({ text, id, name });

/**
 * Finds the record that a name means. If that is unclear, returns a `choice` with the records that the user can choose
 * from.
 */
export function settleName<Field extends NameField>(
  field: Field,
  text: string,
  list: readonly NameTarget[] = [],
  aliases: readonly LearnedName[] = [],
): { name: ChosenName; choice?: undefined } | { name?: undefined; choice: NameChoice<Field> } {
  const { status, pick, candidates } = resolveName(text, list, aliases);
  const match = candidates.find(({ id }) => id === pick);
  if (match) return { name: chosenName(match, text) };
  return { choice: { field, text, status: status === 'choose' ? status : 'none', candidates } };
}

/**
 * Returns the alias to learn when the user picks one of the candidates for an unclear name. Returns null for any other
 * record.
 */
export const aliasOfPick = (choice: NameChoice | null | undefined, targetId: string): AliasPick | null =>
  choice?.candidates.some(({ id }) => id === targetId)
    ? { kind: choice.field, phrase: choice.text, phraseFolded: foldName(choice.text), targetId }
    : null;
