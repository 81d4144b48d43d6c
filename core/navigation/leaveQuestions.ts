import { createContext } from 'react';
import type { Observable } from '../device/platform';

/**
 * The questions of what is unsaved on a page, by when their forms were opened. While there is one, a changed address does
 * not start the page afresh.
 */
export type LeaveQuestions = Map<number, () => void>;

export const LeaveQuestionsContext = createContext<LeaveQuestions>(new Map());

/** A sheet with typed text lies over the form that opened it: asked about both, nobody could tell which is meant. */
export const latestQuestion = (questions: LeaveQuestions): number => Math.max(...questions.keys());

const unsaved = new Set<number>();

/** Tells the app of a form with something unsaved, on whichever page. Gives what takes that back. */
export function tellUnsaved(order: number): () => void {
  unsaved.add(order);
  return () => void unsaved.delete(order);
}

export const isAnythingUnsaved = (): boolean => unsaved.size > 0;

interface DropQuestion {
  /** How many forms would be lost. */
  readonly forms: number;
  answer(drop: boolean): void;
}

let question: DropQuestion | null = null;
const listeners = new Set<() => void>();

function ask(next: DropQuestion | null) {
  question = next;
  for (const listener of listeners) listener();
}

/** What the app asks before all of its pages close at once; null for nothing. */
export const dropQuestion: Observable<DropQuestion | null> = {
  get: () => question,
  subscribe(listener) {
    listeners.add(listener);
    return () => listeners.delete(listener);
  },
};

/**
 * Call it before whatever closes every page, such as another company: a half-typed bill may lie under the page in front,
 * where no guard of its own could ask.
 */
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
