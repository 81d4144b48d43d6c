import { expect, test } from 'vitest';
import { SettingsRegistry } from '@/domain/settings/settingsRegistry';
import { createApp } from '../../app';
import { operationOf, readRows, replaceRow, writeRows } from '../../store/companyRows';
import { openTestCompany } from '../../testing/testCompany';

const groupsWithoutRows = ['appearance', 'loyalty', 'barcode'];
const settingsWithoutRows = [
  ...['item.manufacturing', 'sale.payment_terms', 'sale.charges'],
  ...['print.theme', 'print.accent', 'print.doc_titles', 'print.item_columns', 'thermal.item_columns'],
];

test('a new company has help in both languages for every setting that has a row, and for no other', async () => {
  const { store, companyId } = await openTestCompany();
  const topics = readRows(store, companyId, 'help_topics').map(({ data }) => data);
  const wanted = SettingsRegistry.defs.filter(
    ({ key, group }) => !groupsWithoutRows.includes(group) && !settingsWithoutRows.includes(key),
  );
  expect(topics.map(({ key, locale }) => `${key} ${locale}`).sort()).toEqual(
    wanted.flatMap(({ help }) => [`${help} en`, `${help} hi`]).sort(),
  );
  expect(topics.filter(({ locale, body }) => (locale === 'hi') !== /\p{Script=Devanagari}/u.test(`${body}`))).toEqual(
    [],
  );
});

test('each start updates the help texts of older companies, and writes nothing else', async () => {
  const { store, companyId } = await openTestCompany();
  const texts = () =>
    Object.fromEntries(readRows(store, companyId, 'help_topics').map(({ id, data }) => [id, data.body]));
  const fresh = texts();
  const [missing = '', old = '', ...others] = Object.keys(fresh);
  const operations = (ids: string[]) => ids.map((id) => operationOf(store, companyId, 'help_topics', id));
  const untouched = operations(others);
  replaceRow(store, companyId, 'help_topics', missing, null);
  writeRows(store, companyId, [{ table: 'help_topics', id: old, data: { body: 'As it was last year.' } }]);

  createApp({ store });
  expect(texts()).toEqual(fresh);
  expect(operations(others)).toEqual(untouched);
});
