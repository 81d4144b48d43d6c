import { composedCharacters, foldedLetters } from './foldTables';

const entries = (table: string) => table.trim().split(/\s+/);

const composed = new RegExp(
  `[${entries(composedCharacters)
    .map((range) => range.replace(/[\da-f]+/g, '\\u{$&}'))
    .join('')}]+`,
  'gu',
);

function readLetters(): ReadonlyMap<string, string> {
  const letters = new Map<string, string>();
  for (const entry of entries(foldedLetters)) {
    const [, first = '', every, last = first, step = ''] =
      /^([\da-f]+)(?:([-:])([\da-f]+))?([+-][\da-f]+)$/.exec(entry) ?? [];
    const shift = Number.parseInt(step, 16);
    for (let code = Number.parseInt(first, 16); code <= Number.parseInt(last, 16); code += every === ':' ? 2 : 1) {
      letters.set(String.fromCodePoint(code), String.fromCodePoint(code + shift));
    }
  }
  return letters;
}

const letters = readLetters();

const compose = (text: string) => text.replace(composed, (run) => run.normalize('NFC'));

// Listed explicitly, since versions of JavaScript engines differ in what they treat as white space.
const blanks = '[ \\u0085\\u00a0\\u1680\\u2000-\\u200a\\u2028\\u2029\\u202f\\u205f\\u3000\\ufeff]+';
const outerBlanks = new RegExp(`^${blanks}|${blanks}$`, 'g');

/**
 * Normalizes a batch or serial number for comparing and hashing. Ignores letter case, control characters such as tabs,
 * and blanks at both ends, but not blanks inside.
 */
export function fold(text: string): string {
  // Fast path for plain ASCII text: thousands of serial numbers can be folded at once, and most of them are plain.
  if (/^[ -~]*$/.test(text)) return text.trim().toLowerCase();
  const printed = Array.from(compose(text)).filter((character) => character >= ' ');
  const trimmed = printed.join('').replace(outerBlanks, '');
  return compose(Array.from(trimmed, (character) => letters.get(character) ?? character).join(''));
}
