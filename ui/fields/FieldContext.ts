import { createContext, useContext } from 'react';

interface Field {
  readonly label: string;
  readonly required: boolean;
  /** What is wrong, or else the hint: read out after the label. */
  readonly note?: string;
  /** Where the note is drawn. */
  readonly noteId: string;
}

/** The frame of a form field tells the control inside it what to say to a screen reader. */
export const FieldContext = createContext<Field | null>(null);

export const useField = () => useContext(FieldContext);
