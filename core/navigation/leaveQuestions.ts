import { createContext } from 'react';

/** The questions of what is unsaved on a page. While there is one, a changed address does not start the page afresh. */
export const LeaveQuestionsContext = createContext<Set<() => void>>(new Set());
