import { expect, test } from 'vitest';
import type { ColumnForm } from '@/data/schema/columns';
import { mostMinor } from '@/domain/money/mostMinor';
import { fitsForm, readableSql } from './readable';
import { Store } from './store';

const odd = [
  ...[null, '', ' ', 'x', '0', '-0', '-1', '1', '2.5', ' 7 ', '.5', '1e-7', '1e15', '1e300', '1e-300000000', '0x10'],
  ...['NaN', 'Infinity', '२', '2025-02-28', '2025-02-30', '25-12-2026', '9999-12-31', '2025-06-15T10:00:00.000Z'],
  ...['179837969352z-0000-counter', '1798379693520-0000-counter', 'draft', 'gone', '[]', '{}', '[null]', '[{}]'],
  ...['{"batch_no":"B1"}', '["S1"]', '[{"kind":"cess","rate":"1"}]', '[{"kind":"cess","rate":"much"}]'],
  ...['[{"amount_minor":5}]', '[{"amount_minor":-5}]', '[{"amount_minor":0.5}]', '[{"amount_minor":"5"}]'],
  ...[0, 1, 2, -1, 0.5, mostMinor, -mostMinor, mostMinor + 1, Number.MAX_SAFE_INTEGER, 2 ** 53],
];

const [none, empty] = [null, ''];
const numbers = ['0', '-0', '-1', '1', '2.5', ' 7 ', '.5', '1e-7'];
const wholes = [0, 1, 2, -1, mostMinor, -mostMinor, mostMinor + 1, Number.MAX_SAFE_INTEGER];

test.each<[ColumnForm, unknown[]]>([
  ['decimal', [none, ...numbers]],
  ['rate', [none, '1', '2.5', ' 7 ', '.5', '1e-7']],
  ['day', [none, '2025-02-28', '9999-12-31']],
  ['bookedDay', [none, '2025-02-28', '9999-12-31']],
  ['bookedTime', [none, '2025-02-28', '9999-12-31', '2025-06-15T10:00:00.000Z']],
  ['stamp', [none, '0', '1', '1798379693520-0000-counter']],
  ['record', [none, '{}', '{"batch_no":"B1"}']],
  ['list', [none, ...odd.filter((value) => `${value}`.startsWith('['))]],
  ['taxParts', [none, '[]', '[{"kind":"cess","rate":"1"}]']],
  ['moneyRows', [none, empty, '[]', '[{"amount_minor":5}]']],
  ['integer', [none, ...wholes]],
  ['flag', [none, 0, 1]],
  ['piece', [none, 1, -1]],
  ['count', [none, ...wholes.filter((value) => value >= 0)]],
  ['balance', [none, 0, 1, 2, -1, mostMinor, -mostMinor]],
  ['amount', [none, 0, 1, 2, mostMinor]],
  [['draft', 'finalized'], ['draft']],
])('a column of the form %s accepts only these values, and reports can read them', (form, taken) => {
  const isWhole = wholes.some((value) => taken.includes(value));
  // Uploaded values are converted before the check: integer columns get numbers, all others text.
  const sent = odd.filter((value) => value === null || (typeof value === 'number') === isWhole);
  const fitting = sent.filter((value) => fitsForm(form, value));
  expect(fitting).toEqual(taken);

  const condition = readableSql('value', form);
  if (!condition || isWhole) return;
  const store = new Store(':memory:');
  store.run('CREATE TABLE sent (value TEXT)');
  for (const value of fitting) if (value !== null) store.run('INSERT INTO sent VALUES (?)', value);
  expect(store.all(`SELECT value FROM sent WHERE NOT (${condition})`)).toEqual([]);
});
