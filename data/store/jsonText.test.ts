/*
 * Runs each stored text through all three readers, so that a row of the table shows where their
 * results part.
 */
import { expect, test } from 'vitest';
import { jsonList, jsonTexts, readJson } from './jsonText';

// An object with a `length` and a plain string both parse, but neither is an array, so both lists
// stay empty.
test.each<[json: string | null, value: unknown, list: unknown[], texts: string[]]>([
  [null, undefined, [], []],
  ['', undefined, [], []],
  ['[1,', undefined, [], []],
  ['null', null, [], []],
  ['{"length":1}', { length: 1 }, [], []],
  ['"ab"', 'ab', [], []],
  ['["a",1,null,"b"]', ['a', 1, null, 'b'], ['a', 1, null, 'b'], ['a', 'b']],
])('reads %s, and skips what does not fit', (json, value, list, texts) => {
  expect([readJson(json), jsonList(json), jsonTexts(json)]).toEqual([value, list, texts]);
});
