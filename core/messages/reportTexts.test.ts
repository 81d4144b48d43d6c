/*
 * Checks the report catalogue against the English texts and against itself. The first test gathers
 * the message ids that the catalogue implies and expects none to be missing from `english`; the
 * second compares groups, columns and print options.
 */
import { expect, test } from 'vitest';
import { reportCatalogue } from '@/domain/reports/reportCatalogue';
import { english } from './english';

const { groups, reports } = reportCatalogue;
const sections = reports.flatMap((report) => report.sections ?? []);

test('every title, caption and line of the reports has a text', () => {
  const named: string[] = [];
  // `JSON.stringify` serves only to walk the tree, and its result is dropped. Returning undefined
  // for `drill` keeps the walk out of that subtree.
  JSON.stringify(reportCatalogue, (key, value) => {
    if (key === 'drill') return undefined;
    if (/^(title|description|label|any_label|empty_label|help)$/.test(key) && typeof value === 'string')
      named.push(value);
    if (key === 'option_labels' || key === 'view_labels') named.push(...Object.values<string>(value));
    return value;
  });
  named.push(...reports.flatMap(({ lines = [] }) => lines.map((line) => `report_${line}`)));
  // A section line such as "g9_x" is looked up as "gstr9_line_x".
  named.push(...sections.flatMap(({ lines = [] }) => lines.map((line) => line.replace('g9_', 'gstr9_line_'))));
  expect(named.filter((id) => !Object.hasOwn(english, id))).toEqual([]);
});

test('each group has reports, and the options of a printout only name columns that the report has', () => {
  expect(new Set(reports.map(({ group }) => group))).toEqual(new Set(groups.map(({ id }) => id)));
  for (const { id, columns, print_options = [], sections = [] } of reports) {
    expect(columns.length + sections.length, id).toBeGreaterThan(0);
    const columnIds = columns.map((column) => column.id);
    for (const option of print_options)
      expect(columnIds, `${id} ${option.id}`).toEqual(expect.arrayContaining([...option.columns]));
  }
});
