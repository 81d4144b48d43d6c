import { useEffect } from 'react';
import { View } from 'react-native';
import type { AssistantAnswerProps, AssistantAnswers } from '@/core/assistant/answerProps';
import { useT } from '@/core/messages/useT';
import { AssistantAnswerList } from '@/ui/assistant/AssistantAnswer';
import { Text } from '@/ui/text/Text';

interface AnswerCardsProps extends Pick<AssistantAnswerProps, 'assistant' | 'navigate'> {
  readonly answers: AssistantAnswers;
}

function Unsupported({ assistant: { updateCard }, index }: AssistantAnswerProps) {
  // Null means that this card has nothing to read aloud. No card is read aloud until each one has a sentence or null.
  useEffect(() => updateCard(index, { sentence: null }), [updateCard, index]);
  return <Text variant="muted">{useT()('assistant_unsupported')}</Text>;
}

/**
 * Called when the user taps "Ask more". It does nothing: the text field is visible anyway, and on a phone the keyboard
 * would cover the microphone button.
 */
const focusInput = () => {};

/** The open answers to the last question. The capability of each decides which component shows it. */
export function AnswerCards({ answers, assistant, navigate }: AnswerCardsProps) {
  const { turn, cards } = assistant;
  return (
    <AssistantAnswerList label={useT()('assistant_answers')}>
      {cards.map(({ status, intent }, index) => {
        if (status !== 'open') return null;
        const Answer = (Object.hasOwn(answers, intent.capability) && answers[intent.capability]) || Unsupported;
        return (
          // biome-ignore lint/suspicious/noArrayIndexKey: a card keeps its index for as long as its turn lasts
          <View key={`${turn?.id}:${index}`} testID={`assistant-card-${index}`}>
            <Answer {...{ assistant, intent, index, navigate, focusInput }} count={cards.length} />
          </View>
        );
      })}
    </AssistantAnswerList>
  );
}
