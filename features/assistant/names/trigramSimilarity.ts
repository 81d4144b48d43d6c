const BLANK = 0x20;

/** With two blanks in front and one behind, so that the beginning of a name weighs more than its end. */
function paddedCodePoints(text: string): number[] {
  const points = [BLANK, BLANK];
  for (const letter of text) points.push(letter.codePointAt(0) ?? BLANK);
  points.push(BLANK);
  return points;
}

/** Compares one text with many. Names are short: looking through their trigrams is faster than indexing them. */
export function similarityTo(text: string): (other: string) => number {
  const own = paddedCodePoints(text);
  const taken = new Uint8Array(own.length - 2);
  return (other) => {
    if (other === text) return text === '' ? 0 : 1;
    const points = paddedCodePoints(other);
    const count = points.length - 2;
    let shared = 0;
    taken.fill(0);
    for (let at = 0; at < count; at += 1) {
      for (let mine = 0; mine < taken.length; mine += 1) {
        const same = own[mine] === points[at] && own[mine + 1] === points[at + 1] && own[mine + 2] === points[at + 2];
        if (!same || taken[mine]) continue;
        taken[mine] = 1;
        shared += 1;
        break;
      }
    }
    return (2 * shared) / (taken.length + count);
  };
}

/** From 0 to 1: the share of their runs of three letters that two texts have in common. */
export const trigramSimilarity = (a: string, b: string): number => similarityTo(a)(b);
