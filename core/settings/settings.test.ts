import { expect, test } from 'vitest';
import type { Company } from '@/data/company/companyRepository';
import { memberPermissions } from '@/domain/company/roles';
import { english } from '../messages/english';
import { createFormatter } from '../messages/formatter';
import { settingsCommands } from '../shell/shellCommands';
import { coerceSettingValue } from './coerceSettingValue';
import { helpPlainText, helpSummary } from './helpText';
import { settingRows } from './settingRows';
import { searchSettings } from './settingsSearch';
import { settingsSections } from './settingsSections';
import { businessDetails } from './useBusinessSettings';

const formatter = createFormatter('en', english);
const { t } = formatter;

function sectionsOf(role: 'owner' | 'biller', platformKind = 'android') {
  const rights = memberPermissions(role, null);
  return settingsSections({ platformKind, can: (right) => rights.has(right) });
}
const ids = (sections: readonly { id: string }[]) => sections.map(({ id }) => id);

test('an owner has 27 sections on a phone, a biller 25, and only a desktop or browser has the keyboard section', () => {
  const all = [
    ...['business', 'firms', 'devices', 'txn', 'godown', 'tally'],
    ...['sale', 'prefixes', 'paymentTerms', 'charges', 'docTerms', 'invoiceFields', 'purchase'],
    ...['item', 'item_fields', 'customFields', 'party', 'partyFields', 'loyalty', 'tax'],
    ...['print', 'thermal', 'printAssets', 'appearance', 'assistant', 'import', 'about'],
  ];
  expect(ids(sectionsOf('owner'))).toEqual(all);
  expect(ids(sectionsOf('biller'))).toEqual(all.filter((id) => id !== 'assistant' && id !== 'import'));
  for (const kind of ['web', 'desktop'])
    expect(ids(sectionsOf('owner', kind)).slice(-2)).toEqual(['keyboard', 'about']);
});

test('all rows are disabled without the permission, and all labels have a text', () => {
  const groups = [
    ...ids(sectionsOf('biller').filter(({ kind }) => kind === 'registry')),
    'general',
    'print',
    'thermal',
  ];
  const rows = groups.flatMap((group) => settingRows(group, {}, { canManage: false }));
  expect(rows.filter(({ disabled }) => !disabled)).toEqual([]);
  const labels = rows.flatMap(({ label, options }) => [label, ...options.map((option) => option.label)]);
  expect(labels.filter((label) => t(label) === label)).toEqual([]);
});

test.each([
  [
    'item',
    'item.direct_barcode_scan',
    { 'item.enabled': false, 'item.barcode_scan': false },
    { depth: 2, disabledReason: 'requires', requiresLabel: 'setting_item_enabled' },
  ],
  ['item', 'item.direct_barcode_scan', { 'item.barcode_scan': false }, { requiresLabel: 'setting_item_barcode_scan' }],
  ['item', 'item.direct_barcode_scan', {}, { disabledReason: 'permission', requiresLabel: null }],
  ['item_fields', 'item_fields.expiry_format', {}, { depth: 2, requiresLabel: 'setting_item_fields_batch' }],
  ['sale', 'sale.col_category', {}, { depth: 0 }],
  ['sale', 'sale.round_off_mode', { 'sale.round_off_mode': 'sideways' }, { value: 'nearest' }],
  ['sale', 'cheque.post_dated', { 'cheque.post_dated': 'true' }, { value: false }],
])('in %s, the row of %s with %j', (group, key, values, row) => {
  expect(settingRows(group, values, { canManage: false }).find((one) => one.key === key)).toMatchObject(row);
});

test.each([
  ['item.qty_decimals', ['9', ' -3 ', 'abc', '2.9x', 1.9, Number.POSITIVE_INFINITY], [4, 0, null, 2, 1, null]],
  ['tax.lock_before', ['2026-03-31', '', '31/03/2026', '1/4/2026', '2026-02-30'], ['2026-03-31', '', null, null, null]],
  ['item.enabled', [true, 'true'], [true, false]],
  ['print.paper', ['A5', 'A3'], ['A5', null]],
  ['print.website', [' shop.in ', null], ['shop.in', '']],
  ['loyalty.min_invoice_to_earn', [0, 12.5, -1, '100'], [0, null, null, null]],
  ['no.such', [true], [null]],
])('%s stores %j as %j', (key, raws, stored) => {
  expect(raws.map((raw) => coerceSettingValue(key, raw))).toEqual(stored);
});

test.each([
  [' IMEI ', ['item_fields'], ['item_fields.serial']],
  ['Payment terms', ['sale', 'paymentTerms'], ['sale.due_dates']],
  ["don't ask again", ['appearance'], []],
  ['no such thing', [], []],
])('a search for "%s"', (search, sections, settings) => {
  const found = searchSettings(sectionsOf('owner'), search, t);
  expect([ids(found?.sections ?? []), found?.settings.map(({ key }) => key)]).toEqual([sections, settings]);
});

test('the commands name every section, then every setting with the section that it is found in', () => {
  const commands = settingsCommands(sectionsOf('owner'));
  expect(commands[0]).toMatchObject({ id: 'settings.business', setting: { section: 'business' }, hint: 'settings' });
  expect(commands[27]).toMatchObject({
    id: 'settings.txn.txn.estimate',
    setting: { section: 'txn', key: 'txn.estimate' },
    hint: 'settingsGroup_txn',
    href: '/settings?section=txn',
  });
  expect(ids(commands)).toContain('settings.sale.sale.charges');
  expect(ids(commands)).not.toContain('settings.item.item.manufacturing');
});

test.each([
  ['# Units\r\n\r\nCount **in** *kilos*.', 'Units\n\nCount in kilos.', 'Units'],
  ['Two ways:\n\n- [one](http://a)\n* __two__', 'Two ways:\n• one\n• two', 'Two ways: • one • two'],
  ['2 * 3 * 4![a](b)\n\n\n\n\nMore', '2 * 3 * 4\n\nMore', '2 * 3 * 4'],
  ['', '', ''],
])('the help %j', (markdown, plain, summary) => {
  expect([helpPlainText(markdown), helpSummary(markdown)]).toEqual([plain, summary]);
});

test.each([
  [
    { fyStartMonth: 4, stateCode: '27' },
    { financialYear: { start: 'April', end: 'March' }, state: '27 · Maharashtra' },
  ],
  [
    { fyStartMonth: 1, stateCode: '98' },
    { financialYear: { start: 'January', end: 'December' }, state: '98' },
  ],
  [
    { fyStartMonth: 4, gstRegistration: 'unregistered', gstin: '' },
    { registration: 'gstReg_unregistered', gstin: null, state: null },
  ],
])('the facts of a company with %j', (company, facts) => {
  expect(businessDetails(company as Company, formatter)).toMatchObject(facts);
});
