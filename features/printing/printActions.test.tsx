/*
 * Tests printing through its hooks, from a bill stored in a test company to the calls that reach
 * the device. openPrintShop sets up the company and a mocked device; bill stores a document and
 * gives its id, and preview opens it. The tests then act as a user would, and compare the outcome,
 * the calls of the mocks and the stored print count. Reads are delayed, broken or recorded by a
 * spy on the database, which has to be in place before the preview opens. One test sends a receipt
 * over a real local socket.
 */
import { once } from 'node:events';
import { type AddressInfo, connect, createServer } from 'node:net';
import { act, renderHook, waitFor } from '@testing-library/react';
import type { ReactNode } from 'react';
import { describe, expect, test, vi } from 'vitest';
import type { Platform } from '@/core/device/platform';
import { english } from '@/core/messages/english';
import { createFormatter } from '@/core/messages/formatter';
import { hindi } from '@/core/messages/hindi';
import { FormatterContext, useT } from '@/core/messages/useT';
import type { CompanyDatabase, SqlValue } from '@/data/store/database';
import { paymentInput } from '@/data/testing/books';
import { addRow, shop } from '@/data/testing/company';
import { printOverLan } from '@/platform/testing';
import { snackbar } from '@/ui/sheets/snackbar';
import { useLocalSearchParams } from '@/ui/testing/router';
import type { PrintOutcome } from './output/printOutcome';
import { useOutcome } from './output/useOutcome';
import { openPrintShop, twoSoaps } from './testing';
import { usePrintPreview } from './usePrintPreview';
import { useQuickPrint } from './useQuickPrint';

/** Calls `onRead` before each read, so that a test can delay the reads, make them fail, or count them. */
function interceptReads(db: CompanyDatabase, onRead: (sql: string, params?: readonly SqlValue[]) => unknown) {
  // Taken before the spy replaces the method; a call to db.getAll inside the mock would call the
  // mock again.
  const getAll = db.getAll.bind(db);
  vi.spyOn(db, 'getAll').mockImplementation(async (sql, params) => {
    // A pending promise holds the read up, and a rejected one makes it fail. Any other result,
    // such as the number that push returns, has no effect.
    await onRead(sql, params);
    return getAll(sql, params);
  });
}

describe('printing, saving and sharing', () => {
  test('each gives the device the page with its name and counts as printed; a double tap prints once', async () => {
    const { bill, preview, print, printCount } = await openPrintShop({ printer: { regularPrinterName: 'Office' } });
    const id = await bill();
    const shown = await preview(id);
    const named = { title: 'Tax Invoice INV/26-27/7', fileName: 'INV_26-27_7.pdf' };
    // Both calls start before the first has ended, as with a double tap. Comparing the whole call
    // list below shows that the second one never reached the device.
    await act(() => Promise.all([shown.current.printDefault(), shown.current.printDefault()]));
    expect(print.html.mock.calls).toEqual([[shown.current.html, { ...named, printerName: 'Office' }]]);

    expect(await act(() => shown.current.pdf())).toMatchObject({ kind: 'pdf', file: { fileName: named.fileName } });
    await act(() => shown.current.share('whatsapp', { phone: '98' }));
    expect(print.share).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ uri: 'file:bill' }), {
      ...{ channel: 'whatsapp', phone: '98', title: named.title },
      text: 'Tax Invoice INV/26-27/7 from A & B Stores for ₹236.00',
    });
    print.share.mockResolvedValue({ dismissed: true });
    await act(() => shown.current.share('other'));
    // The first print, the PDF and the WhatsApp share make three. The second tap and the dismissed
    // share add nothing.
    expect(await printCount(id)).toBe(3);
  });

  test('a print succeeds even if counting it fails', async () => {
    const { bill, preview, data } = await openPrintShop();
    const shown = await preview(await bill());
    // The page has already gone to the printer when the count fails. Reporting a failure would
    // lead the user to print it twice.
    vi.spyOn(data.repos.printing, 'markPrinted').mockRejectedValue(new Error('disk full'));
    expect(await act(() => shown.current.printRegular())).toEqual({ ok: true, kind: 'printed' });
  });

  test.each<[string, Partial<Platform>, string[]]>([
    [
      'no printing at all',
      { print: undefined, printerTransport: undefined },
      ['print_noPrinterHere', 'print_noThermalHere'],
    ],
    ['no receipt printer set up', {}, ['printed', 'print_noThermalConfigured']],
    ['a browser', { printerTransport: undefined }, ['printed', 'thermal']],
  ])('%s', async (_, platform, endings) => {
    const { bill, preview } = await openPrintShop({ platform });
    const shown = await preview(await bill());
    // The awaits run from left to right, so the receipt starts only after the page has ended and
    // is not taken for a double tap.
    const outcomes = [await act(() => shown.current.printRegular()), await act(() => shown.current.printThermal())];
    // Puts kinds and refusals into one list, page first and receipt second. In a browser the
    // receipt also goes through the print dialog, but still ends as 'thermal'.
    expect(outcomes.map((outcome) => (outcome.ok ? outcome.kind : outcome.message))).toEqual(endings);
  });

  test('a role without the right to print can neither print, save nor share', async () => {
    const { bill, preview, print, data } = await openPrintShop();
    // The role may make invoices but lacks the right to print. It is stored before the preview
    // opens, so that the preview starts with these rights.
    await addRow(data.db, 'roles', { id: 'counter', name: 'Counter', permissions: '["sales.invoice"]' });
    await addRow(data.db, 'company_members', {
      id: 'me',
      user_id: shop.userId,
      role: 'custom',
      custom_role_id: 'counter',
    });
    const { can, printRegular, printThermal, pdf, share } = (await preview(await bill())).current;
    expect(Object.values(can)).not.toContain(true);
    for (const action of [printRegular, printThermal, pdf, () => share('sms')]) {
      expect(await act(action)).toEqual({ ok: false, message: 'err_noPermission' });
    }
    // The refusal has to come before the device is called, not just show in the outcome.
    expect([print.html, print.pdf, print.share].map(({ mock }) => mock.calls.length)).toEqual([0, 0, 0]);
  });

  // The numbers are the calls of the print dialog and of the PDF writer. Without run the page
  // prints, and 'view' does neither.
  test.each([
    [undefined, [1, 0]],
    ['pdf', [0, 1]],
    ['view', [0, 0]],
  ])('without preview, a page opened with run=%s prints or saves what was asked for', async (run, calls) => {
    const { bill, print, wrapper } = await openPrintShop({ printer: { skipPreview: true } });
    const id = await bill();
    vi.mocked(useLocalSearchParams).mockReturnValue(run ? { run } : {});
    const { result } = renderHook(() => usePrintPreview(id, 'invoice'), { wrapper });
    // For 'view', zero calls would also hold before anything has loaded. Waiting for the facts and
    // for an idle state first gives an unwanted print the time to show up.
    await waitFor(() =>
      expect([result.current.actions.facts !== null, result.current.actions.busy]).toEqual([true, null]),
    );
    await waitFor(() => expect([print.html.mock.calls.length, print.pdf.mock.calls.length]).toEqual(calls));
    // The mocked return value would otherwise stay for the tests that follow, and their previews
    // would open with this run.
    vi.mocked(useLocalSearchParams).mockReturnValue({});
  });

  test('a phone offers the PDF in the share sheet, since the user cannot open its folder', async () => {
    const { bill, preview, print, wrapper } = await openPrintShop();
    const shown = await preview(await bill());
    const report = renderHook(() => useOutcome(useT()), { wrapper }).result.current;
    // The reporting function returns nothing to wait for, so the test waits for the share sheet
    // instead. The message is shown before the sheet opens and is there by then.
    act(() => report(shown.current.pdf()));
    await waitFor(() => expect(print.share.mock.calls).toMatchObject([[{ uri: 'file:bill' }, { channel: 'other' }]]));
    expect(snackbar.current()?.message).toBe('PDF saved');
  });
});

test('a receipt reaches a printer on the network in English, though the app is in Hindi', async () => {
  let received = '';
  // Latin-1 turns each byte into one character, so that printer commands and text arrive
  // unchanged, however the data is split up.
  const server = createServer((socket) => socket.setEncoding('latin1').on('data', (text) => (received += text)));
  await once(server.listen(0, '127.0.0.1'), 'listening');
  const { port } = server.address() as AddressInfo;
  // Port 0 lets the system pick a free port. Closing the server keeps the number known but makes
  // connections to it fail, like a printer that is switched off.
  await once(server.close(), 'close');

  const send = (bytes: Uint8Array) => printOverLan(() => connect(port, '127.0.0.1'), bytes, 20_000);
  const scope = await openPrintShop({
    platform: { printerTransport: () => ({ name: 'LAN', send }) },
    printer: { host: '127.0.0.1' },
  });
  // Hindi is laid over English, so a message without a translation still has a text.
  const formatter = createFormatter('hi', { ...english, ...hindi });
  const wrapper = ({ children }: { children?: ReactNode }) =>
    scope.wrapper({ children: <FormatterContext value={formatter}>{children}</FormatterContext> });
  const id = await scope.bill();
  const shown = await scope.preview(id, 'invoice', { wrapper });
  // Shows that the app really is in Hindi. Without this, an English receipt would prove nothing.
  expect(shown.current.html).toContain(hindi.print_subtotal);

  // The refused connection ends as 'print_silent' and not as the general failure, and the print is
  // not counted.
  expect(await act(() => shown.current.printThermal())).toMatchObject({
    message: 'print_silent',
    detail: expect.stringContaining('ECONNREFUSED'),
  });
  expect(await scope.printCount(id)).toBe(0);

  // The same port opens again, and the same preview prints without being reopened: a failed try
  // must not block the next one.
  await once(server.listen(port, '127.0.0.1'), 'listening');
  expect(await act(() => shown.current.printThermal())).toEqual({ ok: true, kind: 'thermal' });
  server.close();
  // 18% of 200.00 is 36.00, half of it CGST and half SGST. With nothing paid, the balance is
  // 200.00 + 36.00 = 236.00, written with Rs in place of ₹.
  expect(received).toContain('3401 @18% on 200.00: CGST 18.00, SGST 18.00');
  expect(received).toContain('Balance to be paid: Rs 236.00');
  // A question mark in the receipt would point to a character that was lost. The UPI link has one
  // of its own, so its start is removed first. The count is 1, as only the second try succeeded.
  expect([
    received.replace('upi://pay?', '').includes('?'),
    shown.current.latinOnly,
    await scope.printCount(id),
  ]).toEqual([false, false, 1]);

  // The open preview follows the change in the database, and a name in Hindi script turns
  // latinOnly on.
  await scope.data.db.execute("UPDATE parties SET name = 'आशा' WHERE id = ?", [shop.customer]);
  await waitFor(() => expect(shown.current.latinOnly).toBe(true));
});

describe('reading', () => {
  test('a print without preview waits for the taxes and the logo', async () => {
    const { bill, print, data, wrapper } = await openPrintShop({ printer: { skipPreview: true } });
    const id = await bill();
    await addRow(data.db, 'company_assets', { id: 'logo', firm_id: shop.firmId, kind: 'logo', data: 'iVBORlogo' });
    const late = { invoice_taxes: Promise.withResolvers<void>(), company_assets: Promise.withResolvers<void>() };
    // A read whose SQL names one of the two tables waits for that table's promise. The others find
    // no entry, get undefined and go on at once.
    interceptReads(data.db, (sql) => Object.entries(late).find(([table]) => sql.includes(table))?.[1].promise);
    const { result } = renderHook(() => usePrintPreview(id, 'invoice'), { wrapper });
    for (const read of Object.values(late)) {
      await waitFor(() => expect(result.current.actions.invoice).not.toBeNull());
      // One more round trip to the database gives a print that starts too early the time to happen
      // before the check.
      await act(() => data.db.getAll('SELECT 1'));
      expect([result.current.actions.isLoading, result.current.actions.model, print.html.mock.calls]).toEqual([
        true,
        null,
        [],
      ]);
      read.resolve();
    }
    await waitFor(() => expect(result.current.actions.last?.ok).toBe(true));
    // The logo has to come before the tax table in a single printed page. The s flag lets the dot
    // match line breaks between them.
    expect(print.html.mock.calls).toEqual([
      [expect.stringMatching(/base64,iVBORlogo.*class="tax bordered"/s), expect.anything()],
    ]);
  });

  test('a read that fails prints nothing, until it is tried again', async () => {
    const { bill, preview, print, data } = await openPrintShop();
    const id = await bill();
    let broken = true;
    // Once broken is false, the expression is false too and the read goes through, so the retry
    // below can succeed.
    interceptReads(data.db, (sql) => broken && sql.includes('invoice_taxes') && Promise.reject(new Error('locked')));
    const shown = await preview(id);
    // A bill that could not be read must not be reported as missing.
    expect([shown.current.model, shown.current.notFound]).toEqual([null, false]);
    expect(await act(() => shown.current.printRegular())).toEqual({
      ok: false,
      message: 'print_failed',
      detail: 'locked',
    });
    expect(print.html).not.toHaveBeenCalled();
    broken = false;
    act(() => shown.current.retry());
    await waitFor(() => expect(shown.current.ready).toBe(true));
  });

  test('no preview scans a table that grows with each bill', async () => {
    // Both settings are on so that the queries for the party's balance and the loyalty points run
    // as well. The totals checked below prove that they did.
    const { bill, preview, data } = await openPrintShop({
      settings: { 'print.party_balance': true, 'loyalty.enabled': true },
    });
    const id = await bill();
    const { paymentId } = await data.finalizer.finalizePayment(
      paymentInput(100n, { links: [{ invoiceId: id, amountMinor: 100n }] }),
    );
    const asked = new Map<string, readonly SqlValue[] | undefined>();
    interceptReads(data.db, (sql, params) => asked.set(sql, params));
    expect((await preview(id)).current.model?.totals).toMatchObject({
      previousBalance: '₹0.00',
      pointsEarned: '2.36',
      pointsAvailable: '2.36',
    });
    await preview(paymentId, 'payment');
    const trade = [...asked].filter(([sql]) => /invoice|payments|journal|loyalty|parties|items|custom_field/.test(sql));
    // The EXPLAIN queries pass the spy too and are added to the map, but trade is an array copied
    // from it earlier and does not grow.
    const plans = await Promise.all(trade.map(([sql, params]) => data.db.getAll(`EXPLAIN QUERY PLAN ${sql}`, params)));
    // A search by company alone also reads the whole table, because all rows belong to one company.
    expect(plans.flat().filter(({ detail }) => /^SCAN|^SEARCH.*company.*\(<expr>=\?\)$/.test(`${detail}`))).toEqual([]);
  });

  test('sixty lines take as many queries as two, and another theme does not read the bill again', async () => {
    const counts: number[] = [];
    for (const length of [2, 60]) {
      const { bill, data, wrapper } = await openPrintShop();
      const id = await bill('sale', { lines: Array.from({ length }, () => twoSoaps) });
      const asked: string[] = [];
      interceptReads(data.db, (sql) => asked.push(sql));
      const { result } = renderHook(() => usePrintPreview(id, 'invoice'), { wrapper });
      await waitFor(() => expect(result.current.actions.ready).toBe(true));
      // Counts the different statements, and splice(0) also empties the list, so that the check
      // below sees only what the change of theme asks for.
      counts.push(new Set(asked.splice(0)).size);
      act(() => result.current.chooseTheme('gst'));
      await waitFor(() => expect(result.current.actions.settings.theme).toBe('gst'));
      expect(asked.filter((sql) => /invoice|parties|items/.test(sql))).toEqual([]);
    }
    expect(counts[1]).toBe(counts[0]);
  });
});

test.each([
  ['biller', 'purchase', false],
  ['biller', 'purchase_order', false],
  ['biller', 'debit_note', false],
  ['biller', 'credit_note', true],
  ['stock_keeper', 'purchase', true],
] as const)('what goods cost is printed only with the right to see it: %s, %s', async (role, docType, may) => {
  const { bill, preview } = await openPrintShop({ role });
  const shown = await preview(await bill(docType));
  const { can, html, receiptPreview } = shown.current;
  // Without the right, the previews are missing too, so that the cost cannot be read from the
  // screen either.
  expect([can.print, html !== null, receiptPreview !== null]).toEqual([may, may, may]);
  expect(await act(() => shown.current.pdf())).toMatchObject(may ? { ok: true } : { message: 'err_noPermission' });
});

test('quick prints: each bill with its own party, and a refusal for a bill that can never be printed', async () => {
  const { bill, print, data, wrapper } = await openPrintShop();
  const ids = [await bill(), await bill('sale', { partyId: shop.otherCustomer })];
  const draft = await bill();
  // A draft has a row but is not ready to print, and 'gone' has no row at all. Both must end in a
  // refusal instead of waiting for ever.
  await data.db.execute("UPDATE invoices SET status = 'draft' WHERE id = ?", [draft]);
  const outcomes: Promise<PrintOutcome>[] = [];
  const { result } = renderHook(() => useQuickPrint((pending) => outcomes.push(pending)), { wrapper });
  // Each bill is started twice but may add only one outcome: after the first there is 1, after the
  // last 4. Waiting until busy is false keeps the next start from being dropped as a double tap.
  for (const [index, id] of [...ids, draft, 'gone'].entries()) {
    act(() => result.current.start(id, 'print'));
    act(() => result.current.start(id, 'print'));
    await waitFor(() => expect([outcomes.length, result.current.busy]).toEqual([index + 1, false]));
  }
  // The same hook serves all the bills, so the second page must not show the party that was read
  // for the first.
  expect(print.html.mock.calls.map(([html]) => html.match(/Asha|Bina/g))).toEqual([['Asha'], ['Bina']]);
  expect(await Promise.all(outcomes.slice(2))).toMatchObject([
    { message: 'print_noPrinterHere' },
    { message: 'print_noPrinterHere' },
  ]);
});
