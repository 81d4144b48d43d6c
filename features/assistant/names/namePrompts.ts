import type { T } from '@/core/messages/useT';
import type { NameField } from '../report/nameFields';
import type { NameTarget } from './resolveName';
import { searchNames } from './searchNames';
import type { NameChoice } from './settleName';

export interface AnswerOption {
  readonly id: string;
  readonly label: string;
}

/** A question to the user, with the possible answers. */
export interface AnswerPrompt {
  readonly title: string;
  readonly options: readonly AnswerOption[];
}

const nouns = {
  party: 'Party',
  godown: 'Godown',
  user: 'User',
  item: 'Item',
  category: 'Category',
  firm: 'Firm',
  party_group: 'PartyGroup',
  bank: 'Bank',
} as const satisfies Record<NameField, string>;

export const nameOptions = (names: readonly NameTarget[]): AnswerOption[] =>
  names.map(({ id, name }) => ({ id, label: name }));

/** Asks which record an unclear name means. */
export const choicePrompt = ({ field, text, status, candidates }: NameChoice, t: T): AnswerPrompt => ({
  title: t(`assistant_${status}${nouns[field]}`, { text }),
  options: nameOptions(candidates),
});

/** Asks for a required name that is still missing. The user finds the record by typing a part of its name. */
export const searchPrompt = (field: NameField, list: readonly NameTarget[], typed: string, t: T): AnswerPrompt => ({
  title: t(`assistant_which${nouns[field]}`),
  options: nameOptions(searchNames(list, typed)),
});
