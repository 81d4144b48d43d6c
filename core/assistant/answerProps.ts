import type { ComponentType } from 'react';
import type { AssistantIntent } from './turn';
import type { AssistantModel } from './useAssistant';

/** What the screen of one answer is given. */
export interface AssistantAnswerProps {
  readonly assistant: AssistantModel;
  /** As the gateway proposed it. */
  readonly intent: AssistantIntent;
  readonly index: number;
  /** How many cards the turn has, those that have ended included. */
  readonly count: number;
  /** Puts the sheet away and opens the path. The answer ends its card itself. */
  readonly navigate: (path: string) => void;
  /** Brings the user back to the question field, where the host has one that needs it. */
  readonly focusInput: () => void;
}

/** The screen for each capability that has one. */
export type AssistantAnswers = Readonly<Record<string, ComponentType<AssistantAnswerProps>>>;
