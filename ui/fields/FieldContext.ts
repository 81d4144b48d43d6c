import { createContext, useContext } from 'react';

interface Field {
  readonly label: string;
  readonly required: boolean;
  /** The error, or the hint if there is no error. A screen reader reads it after the label. */
  readonly note?: string;
  readonly noteId: string;
}

/** Tells the control inside a form field its label and note, for screen readers. */
export const FieldContext = createContext<Field | null>(null);

export const useField = () => useContext(FieldContext);
