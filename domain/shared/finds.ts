/** Many write मिज़ोरम without its dot, and some keyboards make one letter of the two. */
const plain = (text: string) => text.normalize('NFD').replaceAll('\u093c', '').trim().toLowerCase();

/** Whether a search in a list that is all on the device finds what has these words. */
export const finds = (search: string, words: readonly string[]): boolean =>
  plain(words.join(' ')).includes(plain(search));
