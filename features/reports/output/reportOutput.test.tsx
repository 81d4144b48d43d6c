/*
 * Runs printing, Excel export, sharing and GST files through the report hooks, against a service
 * and a printer that record what they are given. A test sets `desk.service.rows`, `page` or
 * `before` ahead of the request that should get them, and then looks at `service.asked` for the
 * requests and at `print.html` for the printed page. `lastPage` parses that page, so the tests
 * compare cell texts rather than markup.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { english } from '@/core/messages/english';
import { reply } from '@/core/testing';
import { shop } from '@/data/testing/company';
import { useSalesListExport } from '../../documents/list/useSalesListExport';
import { usePartyStatementExport } from '../../parties/detail/usePartyStatementExport';
import { may, openReportDesk, saleRows } from '../testing';
import { fileSlug } from './reportFileNames';

type Desk = Awaited<ReturnType<typeof openReportDesk>>;

/**
 * Reads the latest printout only, so call it after the print has been awaited and before the next
 * one.
 */
function lastPage({ print }: Desk) {
  const html = print.html.mock.lastCall?.[0] ?? '';
  const page = new DOMParser().parseFromString(html, 'text/html');
  // The table with the party's details is left out here and returned as `heading`, which makes the
  // main table the first in the list.
  const tables = [...page.querySelectorAll('table:not(.head)')].map((table) =>
    [...table.querySelectorAll('tr')].map((row) => [...row.children].map((cell) => cell.textContent)),
  );
  // The first row holds the column titles. The defaults give an empty head and no rows if nothing
  // was printed.
  const [[head = [], ...rows] = []] = tables;
  const text = (selector: string) => page.querySelector(selector)?.textContent;
  return {
    head,
    rows,
    tables,
    landscape: html.includes('landscape'),
    note: text('.note'),
    heading: text('table.head'),
  };
}

/**
 * A party statement needs a party among its parameters.
 */
const statement = { ...may, params: { party_id: shop.customer } };

test('a party statement prints the columns of its view, under the name as it was typed', async () => {
  const desk = await openReportDesk();
  // The name contains markup characters. If they weren't escaped, the parser would read `<b>` as
  // an element and it would be missing from the heading's text.
  await desk.data.db.execute('UPDATE parties SET name = ? WHERE id = ?', ['<b>&"', shop.customer]);
  desk.service.page = {
    totals: { debit: '9' },
    footer: [{ id: 'closing_balance', column: 'running_balance', value: '-5' }],
  };
  const { report, settled } = await desk.open('party_statement', statement);
  await report().print();
  // Ten columns are more than fit on an upright page, hence landscape.
  expect(lastPage(desk)).toMatchObject({ head: { length: 10 }, landscape: true });
  expect(lastPage(desk).heading).toMatch(/<b>&".*01\/05\/2026/s);

  // The other view has 8 columns, which is the most that still prints upright. `report()` is
  // called again after `settled()` to get the functions of the latest render.
  act(() => report().setView('accounting'));
  await settled();
  await report().print();
  const { head, rows, landscape } = lastPage(desk);
  expect([head.length, landscape]).toEqual([8, false]);
  // The total row comes before the footer row. Empty cells are filtered out, and the negative
  // closing balance of -5 shows as a credit without a minus sign.
  expect(rows.slice(-2).map((row) => row.filter(Boolean))).toEqual([
    ['Total', '₹9.00'],
    [expect.stringMatching(/^Closing/), '₹5.00 Cr'],
  ]);
});

test('printed balances and their total are marked Dr or Cr', async () => {
  const desk = await openReportDesk();
  desk.service.rows = () => [
    { party_name: 'Asha', balance: '90.00' },
    { party_name: 'Mills', balance: '-350.00' },
  ];
  // The total is 90 - 350 = -260, so it must be marked Cr like the second row.
  desk.service.page = { totals: { balance: '-260.00' } };
  await (await desk.open('all_parties')).report().print();
  const { head, rows } = lastPage(desk);
  const at = head.indexOf('Balance');
  expect(rows.map((row) => row[at])).toEqual(['₹90.00 Dr', '₹350.00 Cr', '₹260.00 Cr']);
});

// The screen has already loaded 200 rows, so printing goes on from offset 200 in steps of 1000. Of
// 2500 rows it has 1200 after the first request and 2200 after the second, cuts them to 2000 and
// adds the note. Of 600 rows, one request brings the remaining 400, and no note is needed.
test.each([
  [2500, 2000, [200, 1200], '2000 of 2500'],
  [600, 600, [200], undefined],
])('of %i rows %i are printed', async (total, printed, offsets, note) => {
  const desk = await openReportDesk();
  desk.service.rows = () => saleRows(total);
  await (await desk.open('sale')).report().print();
  const html = desk.print.html.mock.lastCall?.[0] ?? '';
  expect(html.match(/INV-/g)).toHaveLength(printed);
  // Commas are removed so that the check doesn't depend on how the numbers are grouped.
  expect(html.match(/[\d,]+ of [\d,]+/)?.[0].replaceAll(',', '')).toBe(note);
  // The first request is the screen's own and is skipped.
  expect(desk.service.asked.slice(1)).toMatchObject(offsets.map((offset) => ({ offset, limit: 1000 })));
});

test('rows left out as cancelled do not cause a note about missing rows', async () => {
  const desk = await openReportDesk();
  // Row 249 lies beyond the 200 rows of the screen, so the status filter must also reach rows that
  // are fetched for the print.
  desk.service.rows = () => saleRows(300).map((row, at) => (at === 249 ? { ...row, status: 'cancelled' } : row));
  await (await desk.open('party_statement', statement)).report().print(['exclude_cancelled']);
  expect(lastPage(desk)).toMatchObject({ rows: { length: 299 }, note: undefined });
});

test('item details and the sections of a GST return are printed as separate tables', async () => {
  const desk = await openReportDesk();
  // The service sends details and sections together; each report prints the part that applies to
  // it.
  desk.service.page = {
    details: [{ doc_type: 'sale_cancelled', qty: '1200.50', colour: 'red' }],
    detail_columns: [
      { id: 'doc_type', type: 'text' },
      { id: 'qty', type: 'qty' },
      { id: 'colour', type: 'text' },
    ],
    sections: [{ id: 'inward', rows: [{ line: 'inward_non_gst', inter: '0', intra: '5' }] }],
  };
  await (await desk.open('sale')).report().print(['item_details']);
  // Details can't come from the rows on the screen, so the report is asked for again from the
  // first row.
  expect(desk.service.asked.at(-1)).toMatchObject({ offset: 0, details: true });
  // The item details follow the main table. `colour` has no known label and appears under its id,
  // and the quantity loses its trailing zero.
  expect(lastPage(desk).tables[1]).toEqual([
    [expect.any(String), expect.any(String), 'colour'],
    ['Sale[Cancelled]', '1,200.5', 'red'],
  ]);
  await (await desk.open('gstr3b')).report().print();
  expect(lastPage(desk)).toMatchObject({ tables: { length: 4 }, landscape: true });
  // Row 0 has the column titles, so row 1 is the line sent above; its first cell, the name of the
  // line, is skipped. A zero amount is printed, not left blank.
  expect(lastPage(desk).tables[3]?.[1]?.slice(1)).toEqual(['₹0.00', '₹5.00']);
});

test('an Excel file has the chosen columns, which are remembered, and is named after its period', async () => {
  const { open, service } = await openReportDesk();
  const { report } = await open('sale');
  // The first list holds the chosen columns, the second the print options.
  const saved = await act(() => report().exportExcel(['number', 'note', 'gstin'], ['note']));
  expect(saved).toEqual({ ok: true, savedAs: 'Sale_report_2026-05-01.xlsx' });
  // `gstin` was chosen but is not among the columns sent. The array must match in length, so an
  // additional column would fail here.
  expect(service.asked.at(-1)).toMatchObject({
    call: 'sale/export',
    title: 'Sale report',
    subtitle: '01/05/2026 – 31/05/2026',
    columns: [{ id: 'number' }, { id: 'note', label: 'Description' }],
    options: ['note'],
  });
  // The choice is remembered as it was made, including the column that the file left out.
  expect(report().chosenColumns).toEqual(['number', 'note', 'gstin']);
  expect(await (await open('gstr9')).report().exportAll()).toMatchObject({
    savedAs: 'GSTR9 Report_01_04_26_to_31_03_27.xlsx',
  });
  // The vowel signs of the Hindi title survive. ` ../a&b ` first becomes `_a_b_` and then loses
  // its outer underscores; `?` leaves nothing, so the fallback name is used.
  expect(['बिक्री रिपोर्ट', ' ../a&b ', '?'].map(fileSlug)).toEqual(['बिक्री_रिपोर्ट', 'a_b', 'report']);
});

test('a member without the right to export gets no file', async () => {
  const { open, service } = await openReportDesk({ role: 'biller' });
  const { report } = await open('sale');
  expect([report().canExport, await report().exportAll()]).toEqual([false, { ok: false, message: 'err_noPermission' }]);
  // The one request is the one that filled the screen: the export is refused before the service is
  // asked.
  expect(service.asked).toHaveLength(1);
});

test('the files of GSTR-1 ignore the filters of the screen, and the JSON file covers one month', async () => {
  const { open, service, print } = await openReportDesk({ kind: 'web' });
  const { report, settled } = await open('gstr1');
  const exports = () => service.asked.filter(({ call }) => call === 'gstr1/gst-export');
  // Opens one section and filters a column, which narrows the screen but must not narrow the
  // files.
  act(() => report().open({ ref: { kind: 'gst_section', id: 'b2b' } }));
  act(() => report().setColumnFilter('number', { kind: 'text', op: 'contains', value: '7' }));
  const both = 'GSTR1_Report_05_26_to_05_26.json, GSTR1_Report_05_26_to_05_26.xlsx';
  expect(await report().shareWithAccountant()).toEqual({ ok: true, savedAs: both });
  // The exact list of keys shows that neither the section nor the column filter was sent.
  expect(Object.keys(exports()[0]?.params ?? {})).toEqual(['from', 'to', 'remove_einvoice', 'view', 'firm_id']);
  // In the browser, sharing saves both files and then opens an email that names them.
  expect(print.share.mock.lastCall).toMatchObject([null, { channel: 'email', text: expect.stringContaining(both) }]);

  act(() => report().setRange('2026-04-01', '2026-05-31'));
  await settled();
  const oneMonth = { ok: false, message: 'gstr1_err_oneMonth' };
  // Two months are refused for JSON without a request: the count stays at the two files shared
  // before. The Excel file below may cover both months.
  expect([await report().exportGst('gst-json'), exports().length]).toEqual([oneMonth, 2]);
  expect(await report().exportGst('xlsx')).toMatchObject({ savedAs: 'GSTR1_Report_04_26_to_05_26.xlsx' });
  // The service can refuse the period as well, and its error code leads to the same message.
  service.before = () => reply(422, { status: 422, code: 'GST_ONE_MONTH' });
  expect(await report().exportGst('xlsx')).toEqual(oneMonth);
});

test("a party's page and a list of bills ask the service only when they export", async () => {
  const { wrapper, service, data } = await openReportDesk();
  // The ampersand and the spaces around it become a single underscore in the file name.
  await data.db.execute(`UPDATE parties SET name = 'Asha & Sons' WHERE id = ?`, [shop.customer]);
  const list = {
    docType: 'purchase',
    from: null,
    to: '2026-05-31',
    branchId: null,
    firmId: null,
    columns: {},
  } as const;
  const { result } = renderHook(
    () => ({ party: usePartyStatementExport(shop.customer), list: useSalesListExport(list) }),
    { wrapper },
  );
  // The party's page hides this option of the report.
  expect(result.current.party.options.map(({ id }) => id)).not.toContain('exclude_cancelled');
  // An export is refused until the report is ready, so it is tried again until a file is saved.
  await waitFor(async () =>
    expect(await result.current.party.excel([])).toMatchObject({ savedAs: 'Party_statement_Asha_Sons.xlsx' }),
  );
  expect(service.asked.at(-1)?.params).toMatchObject({ from: '2000-01-01', with_challans: '1', view: 'simple' });
  // Had either hook loaded its report when it was rendered, there would be another call in the
  // list.
  expect(service.asked.filter(({ call }) => call !== 'party_statement/export')).toEqual([]);

  expect(await result.current.list.print([])).toEqual({ ok: true });
  // The open start of the list becomes a fixed early date, and the document type is sent as a
  // column filter.
  expect(service.asked.at(-1)).toMatchObject({
    call: 'purchase',
    params: { from: '2000-01-01', to: '2026-05-31', filters: '{"doc_type":{"kind":"list","values":["purchase"]}}' },
  });
  await result.current.list.excel([]);
  // The subtitle names only the type, without a period.
  expect(service.asked.at(-1)?.subtitle).toBe(`Type: ${english.docType_purchase}`);
});

test('a statement that is printed from a page left open overnight ends on the new day', async () => {
  const { wrapper, service } = await openReportDesk();
  // Months count from 0, so this is 30 May at 21:00. Only `Date` is faked; timers keep running,
  // which the awaited work may need.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 4, 30, 21) });
  onTestFinished(() => void vi.useRealTimers());
  const { result, rerender } = renderHook(() => usePartyStatementExport(shop.customer), { wrapper });
  vi.setSystemTime(new Date(2026, 4, 31, 9));
  // The hook notices the new day only when it renders, and then moves its period.
  rerender();
  expect(await act(() => result.current.print([]))).toEqual({ ok: true });
  expect(service.asked.at(-1)?.params).toMatchObject({ from: '2000-01-01', to: '2026-05-31' });
});
