/*
 * Pins the name matching from its lowest layer up: folding first, then trigram scores, then the
 * outcome of resolveName and the caching in searchNames. The later tables rely on the earlier
 * ones, since names are compared only in folded form. Expected scores are exact, so a change to a
 * folding rule, a threshold or the tie order shows up here as a changed candidate list.
 */
import { expect, test, vi } from 'vitest';
import { foldName } from './foldName';
import { resolveName } from './resolveName';
import { searchNames } from './searchNames';
import { trigramSimilarity } from './trigramSimilarity';

/**
 * Ids follow the position, so "r0" is the first name given. The tests for aliases and searches
 * rely on this.
 */
const listOf = (...names: string[]) => names.map((name, at) => ({ id: `r${at}`, name }));

// The order of the replacements decides several rows. "5 point 5" first becomes "5.5", and the dot
// then turns into a space. "11/2" has no fraction word, so only its slash is lost. The "one" in
// "one_two" stays a word, because an underscore is no word boundary.
test.each([
  ['Two and a half inch PVC pipe', '2 half inch pvc pipe'],
  ['PVC Pipe 2-1/2"', 'pvc pipe 2 half inch'],
  ["6'' pipe", '6 inch pipe'],
  ['5 point 5 kg', '5 5 kg'],
  ['3/4 inch', '3 quarter inch'],
  ['mukkal inch', '3 quarter inch'],
  ['11/2 aadha', '11 2 half'],
  ['2 by 4, 2x4', '2 x 4 2 x 4'],
  ['M5 bolt 10mm', 'm 5 bolt 10 mm'],
  ['Café ＮＯＩＲ', 'cafe noir'],
  ['Ten Millimetres', '10 mm'],
  ['twenty five', '20 5'],
  ['someone one_two ½', 'someone one two 1 2'],
  ['constructor', 'constructor'],
  ['किराना \u095Eर्म', 'किराना फ\u093Cर्म'],
  ['?! –', ''],
])('%s folds to %s', (text, folded) => {
  expect(foldName(text)).toBe(folded);
});

// A repeated trigram counts only as often as both texts have it: "aaaa" has 5 and "aaa" has 4, so
// 4 shared give 8 / 9. The last row needs whole code points, since surrogate halves would give
// 0.5.
test.each([
  ['rice', 'rise', 0.4],
  ['', '', 0],
  ['aaaa', 'aaa', 8 / 9],
  ['𝒜b', '𝒜c', 1 / 3],
])('%s and %s are alike by %d', (a, b, score) => {
  expect([trigramSimilarity(a, b), trigramSimilarity(b, a)]).toEqual([score, score]);
});

const parties = ['Muthu Traders', 'Muthu Stores', 'Nithara & Sons'];

// "nitara sons" shares 10 trigrams with "nithara sons", and 20 / (12 + 13) = 0.8 just reaches the
// threshold. In the last row the lead of 0.9 over 0.8 is slightly below 0.1 in floating point, so
// the user is asked.
test.each([
  ['stores muthu', parties, 'picked', ['Muthu Stores 1 fuzzy']],
  ['muthu', parties, 'choose', ['Muthu Stores 0.9 fuzzy', 'Muthu Traders 0.9 fuzzy']],
  ['nitara sons', parties, 'picked', ['Nithara & Sons 0.8 fuzzy']],
  ['nitara', parties, 'choose', ['Nithara & Sons 0.5 fuzzy']],
  ['zebra', parties, 'none', []],
  ['...', ['!!!'], 'none', []],
  ['two and a half inch pvc pipe', ['PVC Pipe 2"', 'PVC Pipe 2 1/2"'], 'picked', ['PVC Pipe 2 1/2" 1 fuzzy']],
  ['asha', ['Asha Stores', 'ASHA.'], 'picked', ['ASHA. 1 exact']],
  ['asha', ['Asha.', 'Asha'], 'choose', ['Asha 1 exact', 'Asha. 1 exact']],
  ['rice red', ['Red rice', 'Red rice.'], 'choose', ['Red rice 1 fuzzy', 'Red rice. 1 fuzzy']],
  ['bas ri', ['Basmati Rice', 'Brown Rice'], 'picked', ['Basmati Rice 0.9 fuzzy']],
  ['pen', ['Pen d', 'Pen b', 'Pen c', 'Pen a'], 'choose', ['Pen a 0.9 fuzzy', 'Pen b 0.9 fuzzy', 'Pen c 0.9 fuzzy']],
  [
    'nitara sons',
    ['Nithara Sons', 'Nitara Sons and Daughters'],
    'choose',
    ['Nitara Sons and Daughters 0.9 fuzzy', 'Nithara Sons 0.8 fuzzy'],
  ],
])('"%s" among %j is %s', (spokenName, names, status, candidates) => {
  const found = resolveName(spokenName, listOf(...names));
  expect([found.status, found.candidates.map(({ name, score, via }) => `${name} ${score} ${via}`)]).toEqual([
    status,
    candidates,
  ]);
  expect(found.pick).toBe(status === 'picked' ? found.candidates[0]?.id : null);
});

test('a learned name beats an exact one, unless its record is gone', () => {
  const list = listOf('Muthu', 'Muthu Traders');
  const deletedRecord = { phrase: 'muthu', targetId: 'deleted' };
  expect(resolveName('Muthu', list, [deletedRecord, { phrase: 'MUTHU!', targetId: 'r1' }]).candidates).toEqual([
    { id: 'r1', name: 'Muthu Traders', score: 1, via: 'alias' },
  ]);
  // With only the stale alias, the search falls through to the exact name.
  expect(resolveName('Muthu', list, [deletedRecord]).pick).toBe('r0');
});

test('typing in a search does not normalize the whole list again', () => {
  const list = listOf(...Array.from({ length: 10_000 }, (_, n) => `Bolt M${n}`));
  expect(searchNames(list, '')).toHaveLength(8);
  // Installed after the first search, which has already stored the folded list.
  const normalize = vi.spyOn(String.prototype, 'normalize');
  const found = searchNames(list, 'm 9999');
  const folded = new Set(normalize.mock.contexts.map(String));
  // Restored before the assertion, so that a failure does not leave the prototype patched for
  // other tests.
  normalize.mockRestore();
  expect([found, [...folded]]).toEqual([[{ id: 'r9999', name: 'Bolt M9999' }], ['m 9999']]);
});
