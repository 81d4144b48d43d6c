/*
 * Turns the first open question of a plan into a title and options to show. Document types and
 * screens come from the member's reach, so nothing outside it is offered. Once the plan has no
 * questions, the only thing left to ask is which of several documents was meant.
 */
import type { T } from '@/core/messages/useT';
import { type AnswerOption, type AnswerPrompt, choicePrompt, searchPrompt } from '../names/namePrompts';
import type { NameTarget } from '../names/resolveName';
import { recordDocLabel } from './recordDocTypes';
import type { RecordPlan } from './recordPlan';
import type { RecordReach } from './recordReach';

export interface RecordQuestionView extends AnswerPrompt {
  readonly kind: 'choose' | 'pick' | 'search';
  /** Whether the user can skip the question without picking an option. */
  readonly optional: boolean;
}

interface Answers {
  readonly list: readonly NameTarget[];
  readonly search: string;
  readonly reach: RecordReach;
  /** The documents to choose from if several have the requested number. */
  readonly documents: readonly AnswerOption[] | null;
}

const pick = (title: string, options: readonly AnswerOption[]) =>
  ({ kind: 'pick', title, options, optional: false }) as const;

export function recordQuestionView(
  { target, questions: [question] }: RecordPlan,
  { list, search, reach, documents }: Answers,
  t: T,
): RecordQuestionView | null {
  switch (question?.kind) {
    case 'choose':
      // Only an unclear name can be skipped; the other questions need an answer before a record
      // can be shown.
      return { kind: 'choose', ...choicePrompt(question, t), optional: true };
    case 'name':
      return { kind: 'search', ...searchPrompt(question.field, list, search, t), optional: false };
    case 'docType':
      return pick(
        t('record_whichDocType'),
        reach.docTypes.map((id) => ({ id, label: t(recordDocLabel(id)) })),
      );
    case 'screen':
      return pick(
        t('record_whichScreen'),
        reach.screens.map(({ id, label }) => ({ id, label: t(label) })),
      );
    // The plan is complete here. The documents come from loading the record, not from the plan,
    // which is why they are passed in separately. Null means that there is nothing to ask.
    default:
      return documents && target.docType
        ? pick(t('record_chooseDocument', { type: t(recordDocLabel(target.docType)) }), documents)
        : null;
  }
}
