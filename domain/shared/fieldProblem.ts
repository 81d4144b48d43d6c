/** What is wrong with one field of a form. A form shows the first problem of each. */
export interface FieldProblem<Code extends string = string> {
  readonly code: Code;
  readonly field: string;
}

/** Length as a person counts it: many letters and signs take two code units. */
export const letterCount = (text: string): number => Array.from(text).length;
