import type { ComponentType } from 'react';
import type { AssistantIntent } from './turn';
import type { AssistantModel } from './useAssistant';

/** Props of a component that shows one answer of the assistant. */
export interface AssistantAnswerProps {
  readonly assistant: AssistantModel;
  /** The intent as the gateway proposed it, before the user's changes. */
  readonly intent: AssistantIntent;
  readonly index: number;
  /** Number of cards in the turn, including the finished ones. */
  readonly count: number;
  /** Closes the assistant and opens the path. This does not end the answer's card: call `endCard` for that. */
  readonly navigate: (path: string) => void;
  /** Call it when the user wants to ask another question, so that the question field can get the focus. */
  readonly focusInput: () => void;
}

/**
 * The component that shows the answer, by capability id. For any other capability, the app says that it is not
 * supported.
 */
export type AssistantAnswers = Readonly<Record<string, ComponentType<AssistantAnswerProps>>>;
