const BLANK = 0x20;

/**
 * Adds two spaces in front of the text and one behind it, so that the beginning of a name has more weight than its end.
 */
function paddedCodePoints(text: string): number[] {
  const points = [BLANK, BLANK];
  for (const letter of text) points.push(letter.codePointAt(0) ?? BLANK);
  points.push(BLANK);
  return points;
}

/**
 * Compares one text with many others. It searches the trigrams in a loop, which is faster than an index for texts as
 * short as names.
 */
export function similarityTo(text: string): (other: string) => number {
  const own = paddedCodePoints(text);
  const matched = new Uint8Array(own.length - 2);
  return (other) => {
    if (other === text) return text === '' ? 0 : 1;
    const points = paddedCodePoints(other);
    const count = points.length - 2;
    let shared = 0;
    matched.fill(0);
    for (let at = 0; at < count; at += 1) {
      for (let ownAt = 0; ownAt < matched.length; ownAt += 1) {
        const same =
          own[ownAt] === points[at] && own[ownAt + 1] === points[at + 1] && own[ownAt + 2] === points[at + 2];
        if (!same || matched[ownAt]) continue;
        matched[ownAt] = 1;
        shared += 1;
        break;
      }
    }
    return (2 * shared) / (matched.length + count);
  };
}

/** The share of trigrams (sequences of three letters) that two texts have in common, from 0 to 1. */
export const trigramSimilarity = (a: string, b: string): number => similarityTo(a)(b);
