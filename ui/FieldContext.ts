import { createContext, useContext } from 'react';

interface Field {
  readonly label: string;
  /** What is wrong, or else the hint: read out after the label. */
  readonly note?: string;
}

/** The frame of a form field tells the control inside it what to say to a screen reader. */
export const FieldContext = createContext<Field | null>(null);

export const useField = () => useContext(FieldContext);
