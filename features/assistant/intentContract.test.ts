/*
 * Checks that the schemas, the guides and the fitting of intents agree with each other and with
 * the report catalogue. The schemas reject malformed arguments outright, while fitReportIntent
 * keeps what the chosen report can use and names the rest as dropped.
 */
import * as v from 'valibot';
import { expect, test } from 'vitest';
import { reportDefs } from '../reports/model/reportDefs';
import { recordOpenGuide } from './record/recordOpenGuide';
import { recordAsks, recordOpenSchema, recordScreens } from './record/recordOpenSchema';
import { fitReportIntent } from './report/fitReportIntent';
import { reportRunGuide } from './report/reportRunGuide';
import * as run from './report/reportRunSchema';

const month = { period: 'month' } as const;
const ravi = { text: 'Ravi' };

test('the schemas accept all reports of the catalogue and all screens of the app', () => {
  // The order counts too: the ids must be listed as in the catalogue.
  expect(run.reportRunReportIds).toEqual(reportDefs.map(({ id }) => id));
  expect(run.reportRunPeriods).not.toContain('custom');
  expect(recordScreens.filter((id) => ['sales', 'sales.invoices', 'settings'].includes(id))).toEqual([
    'sales',
    'settings',
  ]);
});

test.each([
  ['a range backwards', { period: { from: '2026-02-02', to: '2026-02-01' } }],
  ['a day that is none', { period: { from: '2026-02-01', to: '2026-02-30' } }],
  ['a name of blanks', { party: { text: '  ' } }],
  ['a name too long', { party: { text: 'a'.repeat(81) } }],
  ['a name with an id', { party: { text: 'a', id: 'p1' } }],
  ['an unknown toggle', { toggles: { free: true } }],
  ['an unknown field', { limit: 5 }],
])('a report is not run with %s', (_, args) => {
  // The plain report must pass first, so that a rejection below can only come from the added
  // arguments. These are spread last, so a case's own period replaces the month.
  expect(v.is(run.reportRunSchema, { report: 'sale', ...month })).toBe(true);
  expect(v.is(run.reportRunSchema, { report: 'sale', ...month, ...args })).toBe(false);
});

test('a range that ends before it starts has its own error, and texts are trimmed before their length is checked', () => {
  const period = { from: '2026-02-02', to: '2026-02-01' };
  expect(() => v.parse(run.reportRunSchema, { report: 'sale', period })).toThrow('from after to');
  // 82 characters with the blanks but 80 without them, so this passes only if trimming comes
  // before the length check.
  const name = { text: ` ${'a'.repeat(80)} ` };
  expect(v.parse(recordOpenSchema, { kind: 'item', name, number: ' INV 7 ', doc_type: 'sale' })).toEqual({
    kind: 'item',
    name: { text: 'a'.repeat(80) },
    number: 'INV 7',
    doc_type: 'sale',
  });
  expect(v.is(recordOpenSchema, { kind: 'screen', screen: 'sales.invoices' })).toBe(false);
  expect(v.is(recordOpenSchema, { kind: 'item', id: 'i1' })).toBe(false);
});

// For item_by_party a user is taken as the party if none is given; if both are, the party stays
// and the user is dropped.
test.each([
  ['item_by_party', { user: ravi }, { party: ravi }, []],
  ['item_by_party', { user: { text: 'Oviyan' }, party: ravi }, { party: ravi }, ['user']],
  ['sale', { user: ravi, status: 'unpaid', ask: 'total' }, { user: ravi, status: 'unpaid', ask: 'total' }, []],
  [
    'sale',
    { top: { by: 'closing' }, ask: 'net_profit', status: 'used', bank: ravi },
    {},
    ['bank', 'status', 'ask', 'top'],
  ],
  [
    'stock_summary',
    { toggles: { in_stock: false, remove_einvoice: true } },
    { toggles: { in_stock: false } },
    ['toggles'],
  ],
])('%s takes of %j', (report, args, kept, dropped) => {
  // The order of the dropped names is fixed by the function, not by the arguments: the second sale
  // case passes top first, yet it is listed last. One unusable toggle is reported as toggles
  // although the other one is kept.
  expect(fitReportIntent({ report, ...month, ...args })).toEqual({ intent: { report, ...month, ...kept }, dropped });
});

test('the guides list the values that the schemas accept', () => {
  const lines = reportRunGuide().split('\n');
  // Lines without an ask part give an empty array, which flatMap removes, so only the reports' ids
  // remain.
  expect(lines.flatMap((line) => line.match(/^(\w+): .*; ask=/)?.[1] ?? [])).toEqual(reportDefs.map(({ id }) => id));
  expect(lines).toEqual(
    expect.arrayContaining([
      'bank_statement: bank (required); ask=withdrawal|deposit|balance; top=withdrawal|deposit|balance',
      'loyalty: -; ask=earned|redeemed|closing; top=opening|earned|redeemed|expired|adjusted|closing',
      'gstr3b: firm, toggles.non_tax_exempt; ask=-',
    ]),
  );
  for (const word of [...recordAsks, ...recordScreens]) expect(recordOpenGuide()).toContain(word);
});
