import { readdirSync } from 'node:fs';
import { expect, test } from 'vitest';
import { codeId } from './codeId';
import { faults } from './faults';
import { createFormatter } from './formatter';
import { isLocale } from './locales';
import { messages, missingKeys } from './messages';

const en = createFormatter('en', messages.en);
const hi = createFormatter('hi', messages.hi);

test('every text is written, and the Hindi one asks for the same values', () => {
  expect(Object.fromEntries(faults())).toEqual({});
});

test.each(['en', 'hi'])(
  'a text stands in the file of its area, where no other takes its place: %s',
  async (language) => {
    for (const file of readdirSync(new URL(language, import.meta.url))) {
      const name = file.replace('.ts', '');
      const { default: texts } = await import(`./${language}/${name}.ts`);
      const areas = Object.keys(texts).map((id) => (id.includes('_') ? id.split('_')[0] : 'general'));
      expect([...new Set(areas)]).toEqual([name]);
    }
  },
);

test('every text comes in both languages', () => {
  expect(missingKeys('hi')).toEqual([]);
  expect(missingKeys('en')).toEqual([]);
});

test.each([en, hi])('the lists of weekdays and months have a name for each', ({ t }) => {
  const lists = [t('dp_weekdays'), t('report_monthNames'), t('dp_monthsShort')];
  expect(lists.map((names) => names.split(',').length)).toEqual([7, 12, 12]);
});

test.each([en, hi])('the help on terms and conditions names the field that puts them on a bill', ({ t }) => {
  expect(t('docTerms_appliesToHelp')).toContain(`“${t('sales_termsPick')}”`);
});

test('a count decides between singular and plural', () => {
  expect([0, 1, 7].map((count) => en.t('syncPending', { count }))).toEqual([
    'All changes synced',
    '1 change pending',
    '7 changes pending',
  ]);
  expect([0, 1, 123456].map((count) => en.t('items_itemCount', { count }))).toEqual([
    'No items',
    '1 item',
    '1,23,456 items',
  ]);
});

test('Hindi uses the singular for 0', () => {
  const { t } = createFormatter('hi', { users_count: '{count, plural, one {# व्यक्ति} other {# लोग}}' });
  expect([0, 1, 2].map((count) => t('users_count', { count }))).toEqual(['0 व्यक्ति', '1 व्यक्ति', '2 लोग']);
});

test('months and choices are formatted as words', () => {
  const month = new Date(2026, 3, 1);
  expect(en.t('stb_vsMonth', { month })).toBe('vs April');
  expect(createFormatter('hi', messages.en).t('stb_vsMonth', { month })).toBe('vs अप्रैल');
  const values = { label: 'Sales', values: '₹5, ₹8', older: 'May', newer: 'June', amount: '₹3' };
  expect(en.t('assistant_compareMany', { ...values, dir: 'up' })).toBe('Sales: ₹5, ₹8. From May to June, ₹3 more.');
  expect(en.t('assistant_compareMany', { ...values, dir: 'same' })).toBe('Sales: ₹5, ₹8. From May to June, no change.');
});

test('an apostrophe before a value is only an apostrophe', () => {
  const { t } = createFormatter('en', { note_kept: "'{name}' can't be saved" });
  expect(t(codeId('note', 'kept'), { name: 'Atta' })).toBe("'Atta' can't be saved");
});

test('an id without a text is returned as it is, so that callers can show a general text', () => {
  const id = codeId('setting', 'sale.no_such');
  expect(en.t(id)).toBe('setting_sale_no_such');
  expect(en.t(codeId('perm', 'sales.invoice'))).toBe('Make sale invoices');
});

test('a missing value is a compile error, and shows the id at run time', () => {
  // @ts-expect-error
  expect(en.t('items_itemCount')).toBe('items_itemCount');
  const either = 'upd_available' as 'upd_available' | 'items_itemCount' | 'save';
  // @ts-expect-error
  expect(en.t(either, { count: 1 })).toBe('upd_available');
});

test('only the two languages, written exactly, are locales', () => {
  expect(['en', 'hi', 'HI', 'hi-IN', null].filter(isLocale)).toEqual(['en', 'hi']);
});
