import { expect, test } from 'vitest';
import { fold } from './fold';

test.each([
  ['letter case and outer blanks are ignored', ' \u0085AB 12\u3000', 'ab 12'],
  ['control characters are removed everywhere', '\tA\tB\n', 'ab'],
  ['a blank next to an outer control character is removed', '\u0001 AB', 'ab'],
  ['inner blanks stay', 'a  b', 'a  b'],
  ['capital I with a dot', '\u0130', 'i'],
  ['sharp s stays one letter, small or capital', '\u00df\u1e9e', '\u00df\u00df'],
  ['every sigma is one letter', '\u03a3\u03c2\u03c3', '\u03c3\u03c3\u03c3'],
  ['long s, Kelvin sign', '\u017f\u212a', 'sk'],
  ['a title-case digraph', '\u01c5', '\u01c6'],
  ['a ligature stays', '\ufb01', '\ufb01'],
  ['an accent typed apart', 'E\u0301', '\u00e9'],
  ['marks typed in another order', 'q\u0307\u0323', 'q\u0323\u0307'],
  ['a Devanagari letter with its dot', '\u0958', '\u0915\u093c'],
  ['half a surrogate pair stays', 'A\ud800', 'a\ud800'],
  ['letters beyond the basic plane', '\u{10400}', '\u{10428}'],
])('%s', (_, text, folded) => {
  expect(fold(text)).toBe(folded);
});

test('characters that only newer engines compose stay as they are', () => {
  // Unicode 16 joins these two vowel signs into one character, but older devices do not. The id of a batch is made from
  // its folded number, so all devices must fold it in the same way.
  expect(fold('\u{113c2}\u{113b8}')).toBe('\u{113c2}\u{113b8}');
});
