import { createContext } from 'react';
import type { Observable } from '../device/platform';

/**
 * The forms of a page that have unsaved changes. Each value is the function that asks the user about them. Forms that
 * were opened later have higher keys.
 */
export type LeaveQuestions = Map<number, () => void>;

export const LeaveQuestionsContext = createContext<LeaveQuestions>(new Map());

/** Returns the key of the form that was opened last. If several forms have unsaved changes, only this one asks. */
export const latestQuestion = (questions: LeaveQuestions): number => Math.max(...questions.keys());

const unsaved = new Set<number>();

/** Registers a form with unsaved changes, on any page. Returns a function that removes it. */
export function registerUnsaved(order: number): () => void {
  unsaved.add(order);
  return () => void unsaved.delete(order);
}

export const isAnythingUnsaved = (): boolean => unsaved.size > 0;

interface DropQuestion {
  /** How many forms would lose their changes. */
  readonly forms: number;
  answer(drop: boolean): void;
}

let question: DropQuestion | null = null;
const listeners = new Set<() => void>();

function ask(next: DropQuestion | null) {
  question = next;
  for (const listener of listeners) listener();
}

/** The question that `mayDropUnsaved` is asking the user. Null while it asks nothing. */
export const dropQuestion: Observable<DropQuestion | null> = {
  get: () => question,
  subscribe(listener) {
    listeners.add(listener);
    return () => listeners.delete(listener);
  },
};

/** Asks about unsaved changes on all pages. Call it before closing all pages, e.g. to switch the company. */
export function mayDropUnsaved(): Promise<boolean> {
  if (!isAnythingUnsaved()) return Promise.resolve(true);
  question?.answer(false);
  return new Promise((resolve) => {
    const answer = (drop: boolean) => {
      ask(null);
      resolve(drop);
    };
    ask({ forms: unsaved.size, answer });
  });
}
