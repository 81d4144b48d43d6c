/** Prepares a text for a comparison. Leaves out the nukta (the dot in मिज़ोरम), since many people do not type it. */
const normalized = (text: string) => text.normalize('NFD').replaceAll('\u093c', '').trim().toLowerCase();

/** Whether a search text occurs in the given words. For lists that are completely on the device. */
export const finds = (search: string, words: readonly string[]): boolean =>
  normalized(words.join(' ')).includes(normalized(search));
