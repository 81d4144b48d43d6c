/*
 * Draws one report answer in the state that `useReportAnswer` gives it. An error comes first, then
 * choices, then questions, and only when none of these is left do the figures appear. What the
 * user picks or skips goes back to the model, which moves the answer on to its next state.
 */
import type { AssistantAnswerProps } from '@/core/assistant/answerProps';
import { useT } from '@/core/messages/useT';
import { useReportAnswer } from '@/features/assistant/report/useReportAnswer';
import { AssistantAnswer } from '@/ui/assistant/AssistantAnswer';
import { AssistantCompare } from '@/ui/assistant/AssistantCompare';
import { Text } from '@/ui/text/Text';
import { AnswerColumn, AnswerError, NotThis, useAnswerActions } from './AnswerParts';
import { AnswerQuestion } from './AnswerQuestion';
import { ReportChips } from './ReportChips';

/**
 * Answers with figures of a report, e.g. its total or its top rows. If the question was unclear, asks the user first.
 */
export function ReportRunAnswer({ assistant, intent, index, navigate, focusInput }: AssistantAnswerProps) {
  const t = useT();
  const model = useReportAnswer(assistant, { intent, index }, { navigate });
  // This hook must run before the early returns below, so that the order of hooks stays the same
  // in every state.
  const actions = useAnswerActions(model, focusInput);
  const { heard, error, choices, questions, card, compare } = model;

  if (error) {
    return (
      <AnswerColumn index={index} heard={heard}>
        <AnswerError>{error}</AnswerError>
        <NotThis onPress={model.notThis} />
      </AnswerColumn>
    );
  }
  // Unlike the questions further down, a choice can be skipped, which the model receives as null.
  if (choices.length > 0) {
    return (
      <AnswerColumn index={index} heard={heard} testID="assistant-choices">
        {choices.map(({ field, ...prompt }) => (
          <AnswerQuestion
            key={field}
            prompt={prompt}
            onPick={(id) => model.pickChoice(field, id)}
            onSkip={() => model.pickChoice(field, null)}
          />
        ))}
      </AnswerColumn>
    );
  }
  // There is one search text for the whole answer, and only questions of the kind `name` get the
  // search field.
  if (questions.length > 0) {
    const search = { text: model.questionSearch, onChange: model.setQuestionSearch };
    return (
      <AnswerColumn index={index} heard={heard} testID="assistant-questions">
        {questions.map(({ key, kind, ...prompt }) => (
          <AnswerQuestion
            key={key}
            prompt={prompt}
            search={kind === 'name' ? search : undefined}
            onPick={(id) => model.answerQuestion(key, id)}
          />
        ))}
        <NotThis onPress={model.notThis} />
      </AnswerColumn>
    );
  }
  // An error of the card is shown below it and leaves its chips usable, whereas `model.error`
  // above replaces the whole answer. The period line joins just the parts that exist, so without a
  // copy note there is no stray dot.
  return (
    <AnswerColumn index={index} heard={heard}>
      {model.unsupported && <Text variant="muted">{t('assistant_unsupported')}</Text>}
      {compare && <AssistantCompare {...compare} />}
      {card && (
        <AssistantAnswer
          title={card.title}
          period={[card.period, card.copyNote].filter(Boolean).join(' · ')}
          main={card.main}
          others={card.others}
          note={card.note}
          busy={card.loading}
          chips={<ReportChips model={model} card={card} />}
          primary={{ label: t('assistant_viewDetails'), onPress: model.viewDetails }}
          actions={actions}
        />
      )}
      {card?.error && <AnswerError>{card.error}</AnswerError>}
    </AnswerColumn>
  );
}
