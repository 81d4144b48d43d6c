import { useState } from 'react';
import { useOnlyReads } from '@/core/app/accessors';
import { useLeaveGuard } from './useLeaveGuard';

interface TypedSheet {
  /** Whether something would be lost if the sheet closed now. */
  readonly typed: boolean;
  readonly save: () => void;
  readonly close: () => void;
}

/** Asks before a sheet with unsaved input is closed. A tap beside the sheet must not discard 50 scanned numbers. */
export function useDropQuestion({ typed, save, close }: TypedSheet) {
  const [asking, setAsking] = useState(false);
  const onlyReads = useOnlyReads();
  const mustAsk = typed && !onlyReads;
  useLeaveGuard(typed, () => setAsking(true));
  const closingQuestion = (end: () => void) => () => {
    setAsking(false);
    end();
  };
  return {
    /** Call it from each control that closes the sheet without saving. */
    close: () => (mustAsk ? setAsking(true) : close()),
    /** The state of the `UnsavedSheet` that asks the question. */
    question: {
      open: asking,
      onSave: closingQuestion(save),
      onDiscard: closingQuestion(close),
      onKeepEditing: () => setAsking(false),
    },
  };
}
