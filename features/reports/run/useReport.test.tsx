/*
 * Opens reports on a test desk and checks what they request, show, print and keep for offline use.
 * The desk's service records its requests in `service.asked`, and a test steers its answers
 * through `service.rows`, `service.before` and `service.online`. Answers pass through the query
 * cache and, as first pages, into the `report_cache` table, so several tests clear or fill one of
 * the two to see which of them the screen falls back on.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { toReportResult } from '@/core/api/reports';
import { reply } from '@/core/testing';
import { writeReportCopy } from '@/data/reports/reportCache';
import { shop } from '@/data/testing/company';
import type { ReportDef } from '@/domain/reports/reportDef';
import { reportDef, reportDefs } from '../model/reportDefs';
import { may, openReportDesk, saleRows } from '../testing';
import { openingParams } from './reportQuestion';
import { reportCacheKey, reportQueryKey } from './storedCopy';
import { useReportSetting } from './useReportSetting';

const mayParams = { from: may.from, to: may.to };
/**
 * The key contains the parameters as JSON, so `from` must stay before `to` in `mayParams`. With
 * another order, the broken copies written below would lie under a key that the screen never
 * reads, and their test would prove nothing.
 */
const mayKey = reportCacheKey(shop.companyId, 'sale', mayParams);

test('each report is requested once when opened, with the same parameters as from the assistant', async () => {
  const { open, service, wrapper } = await openReportDesk();
  const { result } = renderHook(useReportSetting, { wrapper });
  await waitFor(() => expect(result.current.read.isLoading).toBe(false));
  const preset = { ...may, params: { party_id: shop.customer, item_id: shop.soap } };
  // `sale` is opened once more at the end. A report that is already in the query cache must be
  // requested again too, which `staleTime: 0` ensures.
  for (const { id } of [...reportDefs, reportDef('sale') as ReportDef]) {
    service.asked = [];
    (await open(id, preset)).close();
    const runs = service.asked.filter(({ call }) => call === id);
    // `gstr1` sends a second request under another call name, so the total is 2 there, while the
    // report itself still runs once.
    expect([id, runs.length, service.asked.length]).toEqual([id, 1, id === 'gstr1' ? 2 : 1]);
    const built = openingParams(reportDef(id) as ReportDef, preset, result.current.setting);
    // Compared as text, since `toEqual` would accept another order of the parameters, and the key
    // of the stored copy depends on that order.
    expect(JSON.stringify(runs[0]?.params)).toBe(JSON.stringify(built));
  }
}, 30_000);

test('required parameters without a choice get a default bank, firm or option', async () => {
  const { open, service } = await openReportDesk();
  const sent = async (id: string) => {
    const { report } = await open(id);
    return { ...service.asked.findLast(({ call }) => call === id)?.params, subtitle: report().subtitle };
  };
  expect(await sent('bank_statement')).toMatchObject({ bank_account_id: expect.stringContaining('bank') });
  expect(await sent('gstr1')).toMatchObject({ remove_einvoice: '1', view: 'summary', firm_id: shop.firmId });
  // With no year chosen, a yearly report takes the financial year in which `custom.from` lies,
  // here April 2026 to March 2027.
  expect(await sent('gstr9')).toMatchObject({ from: '2026-04-01', to: '2027-03-31', firm_id: shop.firmId });
  expect((await sent('order_list')).subtitle).toMatch(/^01\/05\/2026 – 31\/05\/2026 · .+: Sale Order$/);
});

test('no request is sent without the permission, the required party or a known report', async () => {
  const { open, service } = await openReportDesk();
  expect((await open('party_statement')).report()).toMatchObject({ ready: false, missing: ['party_id'] });
  expect((await open('horoscope')).report()).toMatchObject({ def: null, allowed: false, title: 'reports', rows: [] });
  // A lazy report counts as ready, since it can be printed or exported, but opening it must not
  // fetch rows.
  expect((await open('sale', { ...may, lazy: true })).report()).toMatchObject({ ready: true, rows: [] });
  expect(service.asked).toEqual([]);
  const biller = await openReportDesk({ role: 'biller' });
  expect((await biller.open('bill_profit')).report().allowed).toBe(false);
  expect(biller.service.asked).toEqual([]);
});

test('after ten quick steps the tenth period is shown, and the old rows cannot be printed meanwhile', async () => {
  const { open, service, print } = await openReportDesk();
  const { report } = await open('sale');
  const held: (() => void)[] = [];
  service.before = () => new Promise<void>((resolve) => held.push(resolve));
  // All three calls use the `shift` of the same render, so each must build on the choices left by
  // the call before it. If they started from the rendered choices, three presses would move the
  // report by one month only.
  act(() => [1, 1, 1].forEach(report().shift));
  for (let press = 3; press < 10; press++) act(() => report().shift(1));
  // Three steps and seven more lead from May 2026 to March 2027. The rows are still those of May,
  // which is why printing is refused below.
  expect(report()).toMatchObject({ outdated: true, range: { from: '2027-03-01' }, rows: saleRows(3), hasMore: false });
  expect(await report().print()).toEqual({ ok: false, message: 'report_err_params' });
  expect(print.html).not.toHaveBeenCalled();

  // The three steps in one `act` cause a single request and the seven others one each, which makes
  // eight.
  await waitFor(() => expect(held).toHaveLength(8));
  // The newest request is answered first and the seven older ones after it, so that a late answer
  // for an earlier period would show up as wrong rows.
  held.pop()?.();
  await waitFor(() => expect(report().outdated).toBe(false));
  await act(async () => held.map((answer) => answer()));
  expect(report().rows).toEqual(saleRows(3, '2027-03-01'));
});

test('when a response takes long, the last figures disappear from below the new dates', async () => {
  const { open, service } = await openReportDesk();
  const { report } = await open('sale');
  const answer = Promise.withResolvers<void>();
  service.before = () => answer.promise;
  act(() => report().shift(1));
  expect(report()).toMatchObject({ outdated: true, rows: saleRows(3) });
  // The service has not answered yet, so it is the waiting alone that clears the old rows.
  await waitFor(() => expect(report()).toMatchObject({ isLoading: true, rows: [], summary: [] }));
  answer.resolve();
  await waitFor(() => expect(report().rows).toEqual(saleRows(3, '2026-06-01')));
});

test('further pages are loaded on demand, and the next opening only requests the first', async () => {
  const { open, service } = await openReportDesk();
  // Only the last of the 450 rows has a due date. The column must therefore stay hidden with 200
  // and 400 rows and appear with the third page.
  service.rows = () => saleRows(450).map((row, at) => (at === 449 ? { ...row, due_date: '2026-06-01' } : row));
  const { report, close } = await open('sale');
  const showsDue = () => report().shownColumns.some(({ id }) => id === 'due_date');
  for (const loaded of [400, 450]) {
    expect(showsDue()).toBe(false);
    act(() => report().loadMore());
    await waitFor(() => expect(report().rows).toHaveLength(loaded));
  }
  expect([report().hasMore, showsDue()]).toEqual([false, true]);
  close();
  await open('sale');
  // The offsets 0, 200 and 400 belong to the first opening. The last 0 shows that reopening does
  // not fetch all three pages again.
  expect(service.asked.map(({ offset }) => offset)).toEqual([0, 200, 400, 0]);
});

test('offline, rows show with the time at which they were fetched, and only under their own period', async () => {
  const { open, service, data, core } = await openReportDesk();
  const copies = () => data.db.getAll('SELECT saved_at FROM report_cache');
  (await open('sale')).close();
  await waitFor(async () => expect(await copies()).toHaveLength(1));
  const stored = await copies();
  const asOf = stored[0]?.saved_at;
  service.online = false;

  const fromMemory = await open('sale');
  expect(fromMemory.report()).toMatchObject({ offline: true, asOf, error: null, rows: saleRows(3) });
  fromMemory.close();
  // Without the query cache, the rows can only come from the copy in the database, which must
  // carry the same time.
  core.queryClient.clear();
  const { report, settled } = await open('sale');
  expect(report()).toMatchObject({ offline: true, asOf, unanswered: false, rows: saleRows(3) });
  expect(await report().print()).toEqual({ ok: true });
  expect(await report().print(['item_details'])).toMatchObject({ message: 'report_err_offline' });
  expect(await report().exportAll()).toMatchObject({ message: 'report_err_offline' });

  // No copy exists for April, so the rows of May must not appear under its dates, and the failed
  // request must leave the stored copy as it was.
  act(() => report().shift(-1));
  await settled();
  expect(report()).toMatchObject({ offline: true, asOf: null, unanswered: true, rows: [] });
  expect(await copies()).toEqual(stored);
});

test('a single row cached by the assistant is not shown as the report, and a broken copy is ignored', async () => {
  const { open, service, data, core } = await openReportDesk();
  (await open('sale')).close();
  const meta = { company_name: '', generated_at: '2026-06-01T00:00:00Z', params: {}, own_only: false };
  const one = toReportResult({
    report_id: 'sale',
    meta,
    summary: [],
    columns: [],
    rows: saleRows(1),
    total_rows: 3,
    offset: 0,
  });
  // Takes the place of the full page under the screen's own key. One row is less than the smaller
  // of 200 and 3, so `isWholeFirstPage` rejects it and the three stored rows are shown.
  core.queryClient.setQueryData(reportQueryKey(shop.companyId, 'sale', mayParams), { pages: [one], pageParams: [0] });
  service.online = false;
  const { report, close } = await open('sale');
  expect(report().rows).toHaveLength(3);
  close();

  // The first text fails in `JSON.parse`. The other two can be parsed, but are not report results.
  for (const json of ['{"rows', 'null', '{}']) {
    core.queryClient.clear();
    await writeReportCopy(data.db, mayKey, { json, savedAt: '2026-06-01T00:00:00Z' });
    const broken = await open('sale');
    expect(broken.report()).toMatchObject({ offline: true, asOf: null, rows: [] });
    broken.close();
  }
});

test('the device keeps the 200 newest copies', async () => {
  const { db } = (await openReportDesk()).data;
  for (let n = 0; n <= 200; n++) await writeReportCopy(db, `key ${n}`, { json: '{}', savedAt: '' });
  // The loop writes 201 keys, so `key 0` has to go. Writing `key 200` again replaces its copy and
  // must leave the count at 200.
  await writeReportCopy(db, 'key 200', { json: '{}', savedAt: '' });
  expect(await db.get(`SELECT COUNT(*) AS n, TOTAL(cache_key = 'key 0') AS oldest FROM report_cache`)).toEqual({
    n: 200,
    oldest: 0,
  });
});

test('a failed request is retried once, and then shows an error', async () => {
  const { open, service } = await openReportDesk();
  const { report } = await open('sale');
  service.before = () => reply(500);
  act(() => report().shift(1));
  // The retry follows after a delay, for which the default timeout of `waitFor` may be too short.
  await waitFor(() => expect(report().error?.message).toBe('err_server'), { timeout: 5000 });
  // One request is from the opening, one is the failed step and one its single retry.
  expect([report().unanswered, report().rows, service.asked.length]).toEqual([true, [], 3]);
});

test('the report runs again once the changes of this device are uploaded', async () => {
  const { open, service, data, upload } = await openReportDesk();
  const { report } = await open('sale');
  await act(() => data.repos.items.setGstFields(shop.soap, { hsnSac: '3401' }));
  await waitFor(() => expect(report().pendingOnDevice).toBe(1));
  service.rows = () => saleRows(4);
  await act(upload);
  await waitFor(() => expect(report().rows).toHaveLength(4));
  expect(service.asked).toHaveLength(2);
});

test('a section of GSTR-1 opens its bills, and every way back to the summary clears the section', async () => {
  const { open, service } = await openReportDesk();
  const { report, settled } = await open('gstr1');
  const last = async () => {
    await settled();
    return service.asked.findLast(({ call }) => call === 'gstr1')?.params;
  };
  for (const back of [() => report().escape(), () => report().setView('summary')]) {
    act(() => report().open({ ref: { kind: 'gst_section', id: 'cdnr' }, drill_view: 'sale_return' }));
    act(() => report().setColumnFilter('note_no', { kind: 'text', op: 'contains', value: '7' }));
    expect(await last()).toMatchObject({ section: 'cdnr', view: 'sale_return', filters: expect.any(String) });
    act(() => void back());
    // `toEqual` also fails if `section` or `filters` is still sent, which `toMatchObject` would
    // let pass.
    expect(await last()).toEqual({ ...mayParams, remove_einvoice: '1', view: 'summary', firm_id: shop.firmId });
    expect(report().filtersActive).toBe(0);
  }
  // On the summary there is nothing left to go back from, and `escape` reports this with false.
  expect(report().escape()).toBe(false);
});

test('a period never ends before it starts', async () => {
  const { report } = await (await openReportDesk()).open('gstr2');
  act(() => report().setRange('2024-05-10', '2024-05-01'));
  expect(report().range).toEqual({ from: '2024-05-10', to: '2024-05-10' });
  // The result is the whole of June. `withRange` alone would turn an end of 2024-04-30 into
  // 2024-06-01 and leave a single day.
  act(() => report().setMonths('2024-06', '2024-04'));
  expect(report()).toMatchObject({ period: 'custom', range: { from: '2024-06-01', to: '2024-06-30' } });
});
