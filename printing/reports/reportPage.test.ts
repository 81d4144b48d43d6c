import { expect, test } from 'vitest';
import { type ReportPage, renderReportHtml } from './reportPage';

const columns = [
  { label: 'Account', align: 'start' },
  { label: 'Amount', align: 'end' },
] as const;
const plain: ReportPage = {
  company: { name: 'A & B', gstin: '' },
  title: 'Profit',
  generated: 'Today',
  summary: [],
  columns,
  rows: [],
};

test('rows are indented by their level, and totals are bold', () => {
  const html = renderReportHtml({
    ...plain,
    rows: [
      ['Rent', '5.00'],
      ['Total', '5.00'],
      ['Plain', '1.00', 'beyond'],
    ],
    rowStyles: [
      { kind: 'line', level: 2 },
      { kind: 'total', level: 0 },
    ],
  });
  expect(html.split('\n').filter((line) => line.startsWith('<tr'))).toEqual([
    '<tr class=""><td class="" style="padding-left:33px">Rent</td><td class="num">5.00</td></tr>',
    '<tr class="bold total"><td class="">Total</td><td class="num">5.00</td></tr>',
    '<tr><td class="">Plain</td><td class="num">1.00</td><td class="">beyond</td></tr>',
  ]);
  expect(html).not.toMatch(/GSTIN|class="summary"/);
  expect(html).toContain('@page{size:210mm 297mm}');
});

test('without columns only the sections print, and no text becomes markup', () => {
  const text = `<i>'"`;
  const pair = { label: text, value: text };
  const table = { title: text, columns: [{ label: text, align: 'start' as const }], rows: [[text]] };
  const html = renderReportHtml({
    ...{ company: { name: text, gstin: text }, title: text, subtitle: text, generated: text, note: text },
    ...{ head: [pair], summary: [pair], columns: [], rows: [['lost']], sections: [table], extra: table },
    landscape: true,
  });
  expect(html).not.toMatch(/<i>|lost/);
  expect(html.split('&lt;i&gt;&#39;&quot;')).toHaveLength(18);
  expect(html).toContain('@page{size:297mm 210mm}');
});
