import { expect, test } from 'vitest';
import { reportCatalogue } from '@/domain/reports/reportCatalogue';
import { english } from './english';

const { groups, reports } = reportCatalogue;
const sections = reports.flatMap((report) => report.sections ?? []);

test('every title, caption and line of the reports has a text', () => {
  const named: string[] = [];
  JSON.stringify(reportCatalogue, (key, value) => {
    if (key === 'drill') return undefined;
    if (/^(title|description|label|any_label|empty_label|help)$/.test(key) && typeof value === 'string')
      named.push(value);
    if (key === 'option_labels' || key === 'view_labels') named.push(...Object.values<string>(value));
    return value;
  });
  named.push(...reports.flatMap(({ lines = [] }) => lines.map((line) => `report_${line}`)));
  named.push(...sections.flatMap(({ lines = [] }) => lines.map((line) => line.replace('g9_', 'gstr9_line_'))));
  expect(named.filter((id) => !Object.hasOwn(english, id))).toEqual([]);
});

test('no report, and no part of one, has gone missing', () => {
  const count = (part: 'params' | 'summary' | 'columns' | 'print_options') =>
    reports.reduce((sum, report) => sum + (report[part]?.length ?? 0), 0);
  expect(new Set(reports.map(({ id }) => id)).size).toBe(47);
  expect(groups.map(({ id }) => reports.filter(({ group }) => group === id).length)).toEqual([
    3, 2, 6, 7, 6, 13, 2, 3, 2, 3,
  ]);
  expect([count('params'), count('summary'), count('columns'), count('print_options')]).toEqual([177, 142, 350, 40]);
  expect([sections.length, sections.flatMap(({ columns }) => columns).length]).toEqual([18, 112]);
});
