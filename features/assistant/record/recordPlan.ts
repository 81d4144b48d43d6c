/*
 * Turns the arguments of an intent into a target and a list of open questions, then applies the
 * user's answers to it. `planRecord` makes the first plan, and the pick functions return a copy
 * with the answer in the target and its question removed. A plan without questions is complete,
 * and `recordIntent` can turn its target back into arguments.
 */
import type { AliasPick } from '@/data/assistant/aiRepository';
import type { LearnedName, NameTarget } from '../names/resolveName';
import { aliasOfPick, type ChosenName, chosenName, type NameChoice, settleName } from '../names/settleName';
import type { RecordDocType } from './recordDocTypes';
import {
  nameRequired,
  type RecordAsk,
  type RecordKind,
  type RecordNameField,
  type RecordOpenArgs,
  recordNameKind,
} from './recordOpenSchema';

export interface RecordTarget {
  readonly kind: RecordKind;
  readonly name: ChosenName | null;
  readonly docType: RecordDocType | null;
  readonly number: string | null;
  readonly screen: string | null;
  readonly ask: RecordAsk | null;
}

export type RecordQuestion =
  | ({ readonly kind: 'choose' } & NameChoice<RecordNameField>)
  | { readonly kind: 'name'; readonly field: RecordNameField }
  | { readonly kind: 'docType' }
  | { readonly kind: 'screen' };

export interface RecordPlan {
  readonly target: RecordTarget;
  /** Shown to the user one at a time, in this order. */
  readonly questions: readonly RecordQuestion[];
}

/** Asks for the name if this kind of record requires one. */
export function requiredName(kind: RecordKind): RecordQuestion[] {
  const field = recordNameKind[kind];
  return field && nameRequired[kind] ? [{ kind: 'name', field }] : [];
}

export function planRecord(
  args: RecordOpenArgs,
  { list, aliases }: { readonly list: readonly NameTarget[]; readonly aliases?: readonly LearnedName[] },
): RecordPlan {
  const { kind, screen = null, ask = null } = args;
  const field = recordNameKind[kind];
  // A name sent with a kind that has no name field, such as a screen, is ignored.
  const resolvedName = field && args.name ? settleName(field, args.name.text, list, aliases) : null;
  // Only documents use these two: a party intent with number "42" gets null for both.
  const { doc_type: docType = null, number = null } = kind === 'document' ? args : {};
  // The name is either missing or unclear, so at most one name question is asked, and it comes
  // first. A document without a name gets none, as its name is not required.
  const questions = resolvedName ? [] : requiredName(kind);
  if (resolvedName?.choice) questions.push({ kind: 'choose', ...resolvedName.choice });
  if (kind === 'document' && !docType) questions.push({ kind: 'docType' });
  if (kind === 'screen' && !screen) questions.push({ kind: 'screen' });
  // `screen` is kept for any kind here; `recordIntent` leaves it out unless the kind is a screen.
  return { target: { kind, name: resolvedName?.name ?? null, docType, number, screen, ask }, questions };
}

/** The unclear name that the user is being asked about. */
export const pendingChoice = ({ questions: [first] }: RecordPlan) => (first?.kind === 'choose' ? first : null);

/**
 * Removes every question of the given kinds, while the rest keep their order.
 */
const withAnswer = (
  plan: RecordPlan,
  answer: Partial<RecordTarget>,
  ...kinds: RecordQuestion['kind'][]
): RecordPlan => ({
  target: { ...plan.target, ...answer },
  questions: plan.questions.filter(({ kind }) => !kinds.includes(kind)),
});

/**
 * The spoken text is read from the old plan, since the new one no longer has the question. A null
 * pick leaves the name empty and does not ask again; the caller has to add the question if the
 * name is required.
 */
export const pickRecordName = (plan: RecordPlan, picked: NameTarget | null): RecordPlan =>
  withAnswer(plan, { name: picked && chosenName(picked, pendingChoice(plan)?.text) }, 'choose', 'name');

export const pickRecordDocType = (plan: RecordPlan, docType: RecordDocType): RecordPlan =>
  withAnswer(plan, { docType }, 'docType');

export const pickRecordScreen = (plan: RecordPlan, screen: string): RecordPlan =>
  withAnswer(plan, { screen }, 'screen');

/**
 * Needs the plan from before the pick, because the candidates are in its first question.
 */
export const recordPickAlias = (plan: RecordPlan, targetId: string): AliasPick | null =>
  aliasOfPick(pendingChoice(plan), targetId);

/**
 * Returns what the user asked to open, in the form that is reported to the assistant's gateway: as the arguments of a
 * "record.open" intent.
 */
export const recordIntent = ({ kind, name, docType, number, screen, ask }: RecordTarget): RecordOpenArgs => ({
  kind,
  ...(name && { name: { text: name.name } }),
  ...(docType && { doc_type: docType }),
  ...(number && { number }),
  ...(kind === 'screen' && screen && { screen }),
  ...(ask && { ask }),
});
