/*
 * Renders the state of useRecordAnswer for one card: a hint, a question, the record's figures or
 * an error. Picks, skips and search text go back into the model, which then supplies the next
 * state. Questions and errors get a separate "Not this" button, because a card with figures
 * already has one among its actions.
 */
import type { AssistantAnswerProps } from '@/core/assistant/answerProps';
import { useT } from '@/core/messages/useT';
import { useRecordAnswer } from '@/features/assistant/record/useRecordAnswer';
import { AssistantAnswer } from '@/ui/assistant/AssistantAnswer';
import { Text } from '@/ui/text/Text';
import { AnswerColumn, AnswerError, NotThis, useAnswerActions } from './AnswerParts';
import { AnswerQuestion } from './AnswerQuestion';

/** Answers with a record or a screen: shows its current figures and a button that opens it. */
export function RecordOpenAnswer({ assistant, intent, index, navigate, focusInput }: AssistantAnswerProps) {
  const t = useT();
  const model = useRecordAnswer(assistant, { intent, index }, { navigate });
  // "Ask more" also moves the focus to the input, which is why `focusInput` is passed along with
  // the model.
  const actions = useAnswerActions(model, focusInput);
  // While loading, `card` may still be missing; the frame is then drawn busy with empty texts. A
  // question can be skipped just if it is optional, and skipping picks the name null.
  const { question, card, loading, error } = model;
  return (
    <AnswerColumn index={index} heard={model.heard}>
      {model.unsupported && <Text variant="muted">{t('assistant_unsupported')}</Text>}
      {question && (
        <AnswerQuestion
          prompt={question}
          onPick={model.answer}
          onSkip={question.optional ? () => model.pickName(null) : undefined}
          search={question.kind === 'search' ? { text: model.search, onChange: model.setSearch } : undefined}
        />
      )}
      {(card || loading) && (
        <AssistantAnswer
          title={card?.title ?? ''}
          period={card?.subtitle ?? ''}
          main={card?.main ?? null}
          others={card?.others ?? []}
          busy={loading}
          primary={{ label: t('record_open'), icon: 'eye', onPress: model.open }}
          actions={actions}
        />
      )}
      {error && <AnswerError>{error}</AnswerError>}
      {(question || error) && <NotThis onPress={model.notThis} />}
    </AnswerColumn>
  );
}
