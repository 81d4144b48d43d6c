/** A problem with one field of a form. The form shows only the first problem of each field. */
export interface FieldProblem<Code extends string = string> {
  readonly code: Code;
  readonly field: string;
}

/** Length in characters. Unlike `length`, it does not count a simple emoji or a rare letter as two. */
export const letterCount = (text: string): number => Array.from(text).length;
