import { expect, test } from 'vitest';
import { openTestService } from '../../testing/testService';
import { searchCodes } from './routes';

const codesOf = (text: string, kind?: string) => searchCodes(text, kind).map(({ code }) => code);

test('codes are found by words of their description or by their first digits', () => {
  expect(codesOf('bathing soap')).toEqual(['3401']);
  expect(codesOf('34011110')).toEqual(['3401']);
  expect(codesOf(' 340 wash')).toEqual(['3401', '3402']);
  expect(codesOf('repair', 'hsn')).toEqual([]);
  expect(codesOf('repair mobile')).toEqual(['998716']);
});

test('the pages together contain all codes', async () => {
  const { call, signUp } = openTestService();
  const token = signUp('asha@example.in');
  const page = async (query: string) => (await call('GET', `/hsn-codes?${query}`, { token })).body;
  const first = await page('limit=30&offset=0');
  expect([first.items.length, first.items[0]]).toEqual([
    30,
    { kind: 'hsn', code: '0102', description: 'Live cattle and buffaloes' },
  ]);
  expect((await page(`offset=${first.total - 2}`)).items).toHaveLength(2);
});
