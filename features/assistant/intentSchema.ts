import * as v from 'valibot';

/** The longest name that an intent may carry. */
export const SAID_NAME_MAX = 80;

export const trimmedText = (maxLength: number) => v.pipe(v.string(), v.trim(), v.minLength(1), v.maxLength(maxLength));

/** A name as the user said it. Which record it means is settled on the device. */
export const saidNameSchema = v.strictObject({ text: trimmedText(SAID_NAME_MAX) });

/** The distinct values in the order first seen. An empty list would make a schema that nothing passes. */
export function vocabularyOf<Word extends string>(words: readonly Word[], whenEmpty: string): readonly Word[] {
  if (words.length === 0) throw new Error(whenEmpty);
  return [...new Set(words)];
}
