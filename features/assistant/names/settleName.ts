import type { AliasPick } from '@/data/assistant/aiRepository';
import type { NameField } from '../report/nameFields';
import { foldName } from './foldName';
import { type LearnedName, type NameCandidate, type NameTarget, resolveName } from './resolveName';

/** The record that a name stands for. */
export interface ChosenName extends NameTarget {
  /** As it was said; the record's own name where nobody said one. */
  readonly text: string;
}

/** A name that the user has to settle. */
export interface NameChoice<Field extends NameField = NameField> {
  readonly field: Field;
  /** As it was said. */
  readonly text: string;
  /** "none" when nothing came close. */
  readonly status: 'choose' | 'none';
  readonly candidates: readonly NameCandidate[];
}

export const chosenName = ({ id, name }: NameTarget, text = name): ChosenName => ({ text, id, name });

/** The record that was meant, or else what to ask. */
export function settleName<Field extends NameField>(
  field: Field,
  text: string,
  list: readonly NameTarget[] = [],
  aliases: readonly LearnedName[] = [],
): { name: ChosenName; choice?: undefined } | { name?: undefined; choice: NameChoice<Field> } {
  const { status, pick, candidates } = resolveName(text, list, aliases);
  const meant = candidates.find(({ id }) => id === pick);
  if (meant) return { name: chosenName(meant, text) };
  return { choice: { field, text, status: status === 'choose' ? status : 'none', candidates } };
}

/** What the pick of a candidate teaches. Any other record teaches nothing: it was not found by these words. */
export const aliasOfPick = (choice: NameChoice | null | undefined, targetId: string): AliasPick | null =>
  choice?.candidates.some(({ id }) => id === targetId)
    ? { kind: choice.field, phrase: choice.text, phraseFolded: foldName(choice.text), targetId }
    : null;
