import * as v from 'valibot';

/** Maximum length of a name in an intent. */
export const SPOKEN_NAME_MAX = 80;

export const trimmedText = (maxLength: number) => v.pipe(v.string(), v.trim(), v.minLength(1), v.maxLength(maxLength));

/** A name in the user's words. The device finds the record that it means. */
export const spokenNameSchema = v.strictObject({ text: trimmedText(SPOKEN_NAME_MAX) });

/** Removes repeated words from the list of values that a schema accepts. Throws if the list is empty. */
export function vocabularyOf<Word extends string>(words: readonly Word[], whenEmpty: string): readonly Word[] {
  if (words.length === 0) throw new Error(whenEmpty);
  return [...new Set(words)];
}
