import { createContext } from 'react';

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
