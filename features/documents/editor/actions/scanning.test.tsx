/*
 * Drives a document editor on a seeded test database and checks how scanned barcodes, serial
 * numbers and typed codes end up as bill lines, saved rows or entries in the scan results.
 * openCounter prepares the database and its settings, counter.open gives an editor, editor.work
 * performs what a user would do, and editor.now reads the state that results. Some tests hold back
 * a database read or the number service with a promise and release it later, so that scans, saves
 * and answers overlap in a known order.
 */
import { waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { reply } from '@/core/testing';
import { itemsByCodeQuery } from '@/data/items/itemList';
import { PartyRepository } from '@/data/parties/partyRepository';
import { readQuery } from '@/data/store/readQuery';
import { line } from '@/data/testing/books';
import { addRow, shop } from '@/data/testing/company';
import { openCounter } from '../testing';
import type { DocumentEditor } from '../useDocumentEditor';

/**
 * Tests that scan serial numbers need serial tracking, because addBySerial returns not_found
 * without any lookup when it is off.
 */
const settings = { 'sale.merge_same_item': true, 'item_fields.batch': true, 'item_fields.serial': true };

test('thirty codes without a pause are all on the bill that is saved right after them', async () => {
  const counter = await openCounter({ settings: { ...settings, 'item.party_wise_rate': true } });
  // This rate differs from the list price of oil. A scan must read it before the line is merged,
  // or the nine scans of oil would not end up on one line at 240.
  await addRow(counter.db, 'party_item_rates', {
    id: 'r',
    party_id: shop.customer,
    item_id: shop.oil,
    side: 'sale',
    unit_price: '240',
  });
  // The stored code ends in a space, while the scanned one does not. The lookup must still match
  // the two.
  await counter.db.execute("UPDATE items SET sku = 'cup ' WHERE id = 'cup'");
  const editor = await counter.open();
  await editor.pickParty(shop.customer);
  // The 27 codes cycle through three items, so nine pieces of each are expected. The space before
  // oil is trimmed by the scan itself.
  const codes = Array.from({ length: 27 }, (_, n) => ['soap', ' oil', 'cup'][n % 3] ?? '');
  // Inserted after the fourth code, these three bring the total to thirty. A part of a code and a
  // code in other letter case must both stay unknown, and must not stop the codes behind them.
  codes.splice(4, 0, 'so', 'SOAP', '404');

  const saved = await editor.work((e) => {
    // The scans are not awaited, so the save is pressed while they are still queued. It must wait
    // for them, or the bill would be saved with goods missing.
    codes.forEach(e.scanBarcode);
    return e.save();
  });
  expect(saved).toMatchObject({ ok: true });
  expect(await counter.db.getAll('SELECT item_id, qty, unit_price FROM invoice_lines ORDER BY line_no')).toEqual([
    { item_id: 'soap', qty: '9', unit_price: '99.99' },
    { item_id: 'oil', qty: '9', unit_price: '240' },
    { item_id: 'cup', qty: '9', unit_price: '120' },
  ]);
  expect(editor.now().scans.notFound).toEqual(['so', 'SOAP', '404']);
});

test('goods that are scanned before a new bill is loaded are added to it', async () => {
  const counter = await openCounter();
  // Bound before the spy replaces it, so that the mock can call the real method without calling
  // itself.
  const getAll = counter.db.getAll.bind(counter.db);
  const { promise: firmsRead, resolve: readFirms } = Promise.withResolvers<void>();
  // Only the query on firms is held back. The form stays in its loading state until readFirms is
  // called, while other reads go through, so a scan that did not wait for the load would have the
  // chance to run too early.
  vi.spyOn(counter.db, 'getAll').mockImplementation(async (sql, params) => {
    if (sql.includes('FROM firms')) await firmsRead;
    return getAll(sql, params);
  });
  const editor = await counter.open({}, { ready: false });
  await editor.work((e) => void ['soap', '404', 'soap'].forEach(e.scanBarcode));
  await counter.item('soap');
  await editor.work(() => readFirms());
  // The unknown code between the two soaps must neither block the second one nor keep it from
  // being merged into the first one's line.
  await waitFor(() => expect(editor.now().state.lines).toMatchObject([{ itemId: 'soap', qty: '2' }]));
  expect(editor.now().scans.notFound).toEqual(['404']);
});

test('a customer who is picked while goods are being scanned gets the prices agreed with that customer', async () => {
  const { db, data, open } = await openCounter({ settings: { 'item.party_wise_rate': true } });
  const own = { party_id: shop.customer, item_id: shop.oil, side: 'sale', unit_price: '240' };
  await addRow(db, 'party_item_rates', { id: 'r', ...own });
  // Read in advance, because the mock below must pick this customer synchronously, in the middle
  // of another call.
  const asha = await readQuery(db, PartyRepository.partyQuery(shop.customer), PartyRepository.mapPartyOrNull);
  const editor = await open();
  await editor.pickParty(shop.trader);
  const { partyRates } = data.repos;
  const read = partyRates.ratesOf.bind(partyRates);
  // The customer changes after the scan has asked for the trader's rates but before it gets them.
  // The arguments still name the trader, so the answer is outdated when it arrives and must not
  // decide the price. Only the first call is replaced; later ones reach the real method.
  vi.spyOn(partyRates, 'ratesOf').mockImplementationOnce((...of) => {
    editor.now().pickParty(asha);
    return read(...of);
  });
  await editor.work((e) => e.scanBarcode(shop.oil));
  expect(editor.now().state.lines).toMatchObject([{ itemId: shop.oil, unitPrice: '240.00' }]);
});

test('several customers are billed one after the other, even if the service issues numbers slowly', async () => {
  let n = 0;
  const { promise: online, resolve: goOn } = Promise.withResolvers<void>();
  const counter = await openCounter({
    settings: { 'sale.cash_by_default': true },
    // No number is issued until goOn is called. The counter goes up only after the wait, so
    // numbers follow the order in which the held requests continue. Once the promise is resolved,
    // later requests pass without delay.
    handOut: async () => {
      await online;
      return reply(200, { result: 'issued', series_id: 'S1', n: ++n, number: `${n}`, letter: 'A' });
    },
  });
  const editor = await counter.open();
  const saves: ReturnType<ReturnType<typeof editor.now>['saveAndNew']>[] = [];
  // The saves are collected instead of awaited, since none can finish before goOn. The goods of
  // the second and third customer are therefore scanned while earlier bills still wait for their
  // numbers.
  for (const goods of [['soap'], ['soap', 'oil'], ['cup']]) {
    await editor.work((e) => goods.forEach(e.scanBarcode));
    // "Save & new" is pressed twice. The second press is ignored, since it is meant for the same bill.
    await editor.work((e) => void saves.push(e.saveAndNew(), e.saveAndNew()));
  }
  await editor.work(() => goOn());
  const results = await editor.work(() => Promise.all(saves));
  expect(results.map(({ ok }) => ok)).toEqual([true, false, true, false, true, false]);
  expect(
    await counter.db.getAll(
      'SELECT number, item_id FROM invoices i JOIN invoice_lines l ON l.invoice_id = i.id ORDER BY number, line_no',
    ),
  ).toEqual([
    { number: '1', item_id: 'soap' },
    { number: '2', item_id: 'soap' },
    { number: '2', item_id: 'oil' },
    { number: '3', item_id: 'cup' },
  ]);
  // The last save also leaves an empty new bill, with nothing carried over from the third
  // customer.
  expect(editor.now().lineViews).toEqual([]);
});

// The answer decides where the soap goes: if the syrup is saved, the soap starts the next bill,
// and if the user goes back, it joins the syrup on the same bill.
test.each([
  ['is saved', true, ['syrup', 'soap']],
  ['is shown again', false, ['syrup,soap']],
])('goods that are scanned while a save asks about low stock wait until the bill %s', async (_, go, bills) => {
  const counter = await openCounter({ settings: { 'sale.cash_by_default': true, 'item.low_stock_dialog': true } });
  // A minimum stock of 5 makes the save ask its question. Batch tracking is turned off for the
  // syrup so that its scan does not stop at the batch dialog.
  await counter.db.execute("UPDATE items SET min_stock = '5', track_batch = 0 WHERE id = 'syrup'");
  const editor = await counter.open();
  await editor.work((e) => e.scanBarcode('syrup'));
  await editor.work((e) => e.saveAndNew());
  expect(editor.now().lowStockPrompt?.items).toEqual(['Syrup']);
  // Not awaited, because this scan resolves only after the question is answered. Waiting for it
  // here would never end.
  await editor.work((e) => void e.scanBarcode('soap'));
  await editor.work((e) => e.answerLowStock(go));
  // The scan continues on its own after the answer, so the test waits until the soap is on the
  // bill before it saves again.
  await waitFor(() => expect(editor.now().lineViews.at(-1)?.line.itemId).toBe('soap'));
  await editor.work((e) => e.saveAndNew());
  // After the user went back, the syrup is still on the bill, so the second save asks the same
  // question again.
  if (!go) await editor.work((e) => e.answerLowStock(true));
  const sold = await counter.db.getAll(
    'SELECT GROUP_CONCAT(item_id) AS goods FROM (SELECT * FROM invoice_lines ORDER BY line_no) GROUP BY invoice_id ORDER BY MIN(created_at)',
  );
  expect(sold.map(({ goods }) => goods)).toEqual(bills);
});

test.each([
  ['before the question, and saved', true],
  ['while the question is open', false],
])(
  'while a save asks about one of several bills, the next bill keeps the goods that are scanned %s',
  async (_, early) => {
    let n = 0;
    let { promise: online, resolve: goOn } = Promise.withResolvers<void>();
    const counter = await openCounter({
      settings: { 'sale.cash_by_default': true, 'item.low_stock_dialog': true },
      // The variable is read at the time of the call, so a promise assigned later holds back only
      // the requests that come after it.
      handOut: async () => {
        await online;
        return reply(200, { result: 'issued', series_id: 'S1', n: ++n, number: `${n}`, letter: 'A' });
      },
    });
    await counter.db.execute("UPDATE items SET min_stock = '5', track_batch = 0 WHERE id = 'syrup'");
    const editor = await counter.open();
    // Neither the scan nor the save is awaited, as both may be stuck behind the number service or
    // an open question.
    const next = async (code: string, saves = true) => {
      await editor.work((e) => void e.scanBarcode(code));
      if (saves) await editor.work((e) => void e.saveAndNew());
    };
    // In the early case three bills are already scanned and saved before the first one has its
    // number, so the question about the second bill appears while the third is waiting behind it.
    for (const code of early ? ['oil', 'syrup', 'soap'] : ['oil', 'syrup']) await next(code);
    await editor.work(() => goOn());
    await waitFor(() => expect(editor.now().lowStockPrompt?.items).toEqual(['Syrup']));
    // Makes the service slow again, so that the answer and the following scans also happen while
    // numbers are outstanding.
    ({ promise: online, resolve: goOn } = Promise.withResolvers<void>());
    // Scanned without a save, because the question is still open. The save for this bill follows
    // only after the answer.
    if (!early) await next('soap', false);
    await editor.work((e) => void e.answerLowStock(true));
    if (!early) await editor.work((e) => void e.saveAndNew());
    await next('cup');
    await editor.work(() => goOn());
    const bills =
      'SELECT GROUP_CONCAT(item_id) AS goods FROM invoice_lines GROUP BY invoice_id ORDER BY MIN(created_at)';
    // Four bills with one item each show that no goods slipped onto a neighbouring bill and that
    // none were lost.
    await waitFor(async () =>
      expect((await counter.db.getAll(bills)).map(({ goods }) => goods)).toEqual(['oil', 'syrup', 'soap', 'cup']),
    );
  },
);

test('goods that are scanned while a save asks about skipped numbers belong to the next bill', async () => {
  let n = 49;
  const counter = await openCounter({
    settings: { 'sale.cash_by_default': true },
    // The first request gets a gap from 44 to 49, and a number is issued only once the request
    // allows it. That raises n from 49 to 50, so the next bill gets 51 without a question.
    handOut: ({ body }) =>
      n > 49 || (body as { allow_gap?: boolean }).allow_gap
        ? reply(200, { result: 'issued', series_id: 'S1', n: ++n, number: `${n}`, letter: 'A' })
        : reply(200, { result: 'gap', gap_from: 44, gap_to: 49 }),
  });
  const editor = await counter.open();
  await editor.work((e) => e.scanBarcode('oil'));
  await editor.work((e) => e.numbering.box.set('50'));
  await editor.work((e) => e.saveAndNew());
  expect(editor.now().numbering.gap).toEqual({ from: 44, to: 49 });
  // The scan waits in the queue until the gap is answered. Added at once, the soap would be on
  // bill 50 together with the oil.
  await editor.work((e) => void e.scanBarcode('soap'));
  expect(await editor.work((e) => e.numbering.answerGap(true))).toMatchObject({ ok: true });
  expect(await editor.work((e) => e.saveAndNew())).toMatchObject({ ok: true });
  const sold = await counter.db.getAll(
    'SELECT number, item_id FROM invoices i JOIN invoice_lines l ON l.invoice_id = i.id',
  );
  expect(sold).toEqual([
    { number: '50', item_id: 'oil' },
    { number: '51', item_id: 'soap' },
  ]);
});

test('codes wait while a batch is chosen, and a line that is being entered is left alone', async () => {
  const counter = await openCounter({ settings });
  await counter.book('bought', 'purchase', { lines: [line('syrup', '5', { batch: { batchNo: 'B7' } })] });
  const editor = await counter.open();
  const oil = await counter.item(shop.oil);
  await editor.work((e) => {
    // The oil stays in the entry line, uncommitted. A scan sets that line aside, uses a new one
    // for its own item and then puts the oil back, which is why the oil is listed last throughout.
    e.pickItem(e.quick.key, oil);
    ['syrup', 'syrup', 'soap'].forEach(e.scanBarcode);
  });
  const dialog = () => editor.now().batchSerial.batchDialog;
  // A line without a batch gives an empty last part, and trim removes the space that join leaves
  // there.
  const lines = () =>
    editor.now().lineViews.map(({ line }) => [line.name, line.qty, line.batch?.batchNo].join(' ').trim());

  await waitFor(() => expect(dialog().open).toBe(true));
  expect(lines()).toEqual(['Syrup 1', 'Oil 1']);
  await editor.work(() => dialog().cancel());
  // An item that needs a batch is not merged, so a leftover from the cancelled scan would make
  // three lines. Two lines mean that cancelling removed the first syrup and that the second one
  // now has the dialog.
  await waitFor(() => expect([lines().length, dialog().rows.length]).toEqual([2, 1]));
  await editor.work(() => dialog().setQty(`${dialog().rows[0]?.key}`, '2'));
  await editor.work(() => dialog().save());
  // The soap appears only after the dialog is closed, since the queue waits for it.
  await waitFor(() => expect(lines()).toEqual(['Syrup 2 B7', 'Soap 1', 'Oil 1']));
});

test('fifty serial numbers are looked up in one query, and other texts are tried as item codes', async () => {
  const counter = await openCounter({ settings });
  const serialNos = Array.from({ length: 50 }, (_, n) => `SN${n}`);
  await counter.book('bought', 'purchase', { lines: [line('phone', '50', { serialNos })] });
  const editor = await counter.open();
  // A spy without its own implementation still calls the real method. It is used here only to
  // count queries.
  const asked = vi.spyOn(counter.db, 'getAll');

  // The numbers are sent in lower case and separated by line breaks, spaces and a semicolon. SN0
  // occurs twice on purpose.
  const result = await editor.work((e) => e.batchSerial.scan(`${serialNos.join('\n').toLowerCase()} soap; SN0 404`));
  // Fifty pieces and one soap make 51. The repeated SN0 is not counted again, and the line keeps
  // the stored spelling of the numbers.
  expect(result).toEqual({ added: 51, notFound: ['404'], failed: [] });
  expect(editor.now().state.lines).toMatchObject([{ qty: '50', serialNos }, { itemId: shop.soap }]);
  expect(asked.mock.calls.filter(([sql]) => sql.includes('item_serials'))).toHaveLength(1);

  // The same piece is scanned again.
  expect(await editor.work((e) => e.batchSerial.scan('SN7'))).toEqual({ added: 0, notFound: [], failed: [] });
  expect(editor.now().state.lines).toHaveLength(2);
});

test('a phone is billed by its serial number, and a new number is unknown only until it is entered', async () => {
  const counter = await openCounter({ settings });
  await counter.book('bought', 'purchase', { lines: [line('phone', '2', { serialNos: ['SN1', 'SN2'] })] });
  const sale = await counter.open();
  // The second scan differs from the first only in letter case. Serial numbers are compared in
  // folded form, so it is the same piece and is ignored.
  const outcomes = await sale.work((e) => Promise.all(['sn1', 'SN1', '404'].map(e.scanBarcode)));
  expect(outcomes).toEqual(['added', 'ignored', 'not_found']);
  expect(sale.now().state.lines).toMatchObject([{ itemId: shop.phone, qty: '1', serialNos: ['SN1'] }]);

  const purchase = await counter.open({ docType: 'purchase' });
  await purchase.work((e) => Promise.all(['SN3', '404'].map(e.scanBarcode)));
  expect(purchase.now().scans.notFound).toEqual(['SN3', '404']);
  const phone = await counter.item(shop.phone);
  await purchase.work((e) => e.pickItem(e.quick.key, phone));
  const dialog = () => purchase.now().batchSerial.serialDialog;
  await waitFor(() => expect(dialog().ready).toBe(true));
  await purchase.work(() => dialog().add('SN3'));
  await purchase.work(() => dialog().save());
  // Entering SN3 on a line takes it off the list of unknown codes, while 404 stays, because it was
  // never billed.
  expect(purchase.now().scans.notFound).toEqual(['404']);
});

test('scanned phones get the lines of their order first, and a line of their own only beyond these', async () => {
  const counter = await openCounter({ settings: { ...settings, 'txn.orders': true } });
  const serialNos = ['SN1', 'SN2', 'SN3'];
  await counter.book('bought', 'purchase', { lines: [line('phone', '3', { serialNos })] });
  await counter.book('order', 'sale_order', { lines: [line('phone', '2')] });
  const editor = await counter.open({ from: { sources: ['order'] } });
  await editor.work((e) => Promise.all(serialNos.map(e.scanBarcode)));
  // The order line has room for two numbers. The third no longer fits its quantity, so
  // addSerialLine creates a line with a quantity of 1.
  expect(editor.now().state.lines).toMatchObject([
    { qty: '2', serialNos: ['SN1', 'SN2'] },
    { qty: '1', serialNos: ['SN3'] },
  ]);
});

test('a phone that was sold new and bought back as a used item is scanned as the used item', async () => {
  const counter = await openCounter({ settings });
  // The copy shares the item code and differs only in its id, so just the serial number can tell
  // which of the two is meant.
  await addRow(counter.db, 'items', {
    ...(await counter.db.get("SELECT * FROM items WHERE id = 'phone'")),
    id: 'used',
  });
  const phone = { lines: [line('phone', '1', { serialNos: ['SN7'] })] };
  const used = { lines: [line('phone', '1', { serialNos: ['sn7'], itemId: 'used' })] };
  const scanned = async (target = {}) => {
    const editor = await counter.open(target);
    // A return opens with the lines of its bill. With the phone still there, its number would
    // count as already billed and the scan would be skipped, so the check would prove nothing.
    for (const { key } of editor.now().state.lines) await editor.work((e) => e.removeRow(key));
    await editor.work((e) => e.batchSerial.scan('SN7'));
    return editor.now().state.lines.map(({ itemId }) => itemId);
  };
  await counter.book('bought', 'purchase', phone);
  await counter.book('sold', 'sale', phone);
  expect(await scanned()).toEqual(['phone']);
  await counter.book('back', 'purchase', used);
  expect(await scanned()).toEqual(['used']);
  // By now the number belongs to the used item, but a return looks first among the serial numbers
  // of the returned bill, where it is the phone.
  expect(await scanned({ docType: 'credit_note', returnOf: 'sold' })).toEqual(['phone']);
  await counter.book('sold-again', 'sale', used);
  expect(await scanned()).toEqual(['used']);
});

test.each<[string, (e: DocumentEditor, code: string) => Promise<unknown>]>([
  ['scanned', (e, code) => e.scanBarcode(code)],
  ['typed', (e, code) => e.pickByCode(e.quick.key, code)],
  ['one of several', (e, code) => e.batchSerial.scan(code)],
])('an inactive item is named and not billed if its code is %s', async (way, enter) => {
  const { db, book, open } = await openCounter({ settings });
  await book('bought', 'purchase', { lines: [line('phone', '1', { serialNos: ['SN1'] })] });
  // The phone has the same code as the oil, which is still sold.
  await db.execute("UPDATE items SET is_active = 0, sku = REPLACE(id, 'phone', 'oil') WHERE id <> 'oil'");
  // A deleted item is treated as unknown, unlike an inactive one, which is reported by name.
  await db.execute("UPDATE items SET deleted_at = '2025-04-01' WHERE id = 'cup'");
  const editor = await open();
  for (const code of ['soap', 'soap', 'cup', 'oil']) await editor.work((e) => enter(e, code));
  const { scans, state, quick } = editor.now();
  expect(scans.inactive).toEqual([{ code: 'soap', name: 'Soap' }]);
  // Only single scans list unknown codes here. The soap is missing from this list because scan
  // skips a code that is already noted as inactive.
  expect(scans.notFound).toEqual(way === 'scanned' ? ['cup'] : []);
  // The entry line is included, since a typed code fills that line while the other two ways commit
  // a line of their own. Oil is picked without a question, as the phone with the same code is
  // inactive.
  expect([...state.lines, quick].flatMap(({ itemId }) => itemId ?? [])).toEqual([shop.oil]);

  if (way === 'typed') return;
  await editor.work((e) => enter(e, 'SN1'));
  expect(editor.now().scans.inactive.at(-1)).toEqual({ code: 'SN1', name: 'Phone' });
  await db.execute("UPDATE items SET is_active = 1 WHERE id = 'soap'");
  await editor.work((e) => enter(e, 'soap'));
  // Once the soap is active again and billed, its note disappears and only the one for SN1 is
  // left.
  expect(editor.now().scans.inactive).toHaveLength(1);
});

test('a code whose lookup failed is not reported as unknown, and the next one is accepted', async () => {
  const counter = await openCounter();
  const editor = await counter.open();
  const getAll = counter.db.getAll.bind(counter.db);
  // Rejects just the queries that have oil among their parameters, so the lookup of soap still
  // works.
  vi.spyOn(counter.db, 'getAll').mockImplementation((sql, params) =>
    params?.includes('oil') ? Promise.reject(new Error('disk')) : getAll(sql, params),
  );
  const outcomes = await editor.work((e) => Promise.all(['oil', 'soap', ' '].map(e.scanBarcode)));
  // A failed lookup does not stop the queue. The blank text is ignored before it reaches the
  // queue.
  expect(outcomes).toEqual(['failed', 'added', 'ignored']);
  expect(editor.now().scans).toMatchObject({ notFound: [], failed: { codes: ['oil'] } });
});

test('a code is found by its index', async () => {
  const { db } = await openCounter();
  const { sql, params } = itemsByCodeQuery({ companyId: shop.companyId, branchId: shop.godownId }, '8901');
  const plan = await db.getAll(`EXPLAIN QUERY PLAN ${sql}`, params);
  // The query plan names an index only if SQLite uses it, so a change to the query that leads to a
  // full table scan fails here.
  expect(plan.map(({ detail }) => detail).join()).toContain('company_sku');
});

test('a code that a scanner types into a price leaves the line as it was, and at its list price', async () => {
  const counter = await openCounter();
  const editor = await counter.open();
  const oil = await counter.item(shop.oil);
  await editor.work((e) => e.pickItem(e.quick.key, oil));
  const { quick } = editor.now();
  const { key: sheet, unitPrice } = quick;
  const type = (price: string) => editor.now().dispatch({ type: 'setLine', key: sheet, patch: { unitPrice: price } });
  const restoreText = () => type(unitPrice);

  const taken = await editor.work((e) => {
    // The characters arrive 10 ms apart and Enter follows at 40 ms, which is fast enough to count
    // as a scanner. The price box meanwhile receives the growing text, from s to soap.
    for (const [at, text] of [...'soap'].entries()) {
      e.handScanner.typed({ text, at: 10 * at, sheet, restoreText });
      type(`soap`.slice(0, at + 1));
    }
    return e.handScanner.entered(40);
  });
  expect(taken).toBe(true);
  await waitFor(() => expect(editor.now().state.lines).toMatchObject([{ itemId: shop.soap, qty: '1' }]));
  // Compares the whole line and not just the price, so anything else that typing into the price
  // has changed must be restored as well.
  expect(editor.now().quick).toEqual(quick);

  // A person types more slowly than a scanner, so these digits belong to the text box.
  const typed = await editor.work((e) => {
    // At 80 ms apart, the digits are too slow for a scanner, so Enter is not taken and the price
    // box keeps them.
    for (const [at, text] of [...'2500'].entries())
      e.handScanner.typed({ text, at: 1000 + 80 * at, sheet, restoreText });
    return e.handScanner.entered(1320);
  });
  expect(typed).toBe(false);
});

test('Enter picks the item of a typed code, but none for a part of a code', async () => {
  const counter = await openCounter();
  const editor = await counter.open();
  expect(await editor.work((e) => e.pickByCode(e.quick.key, 'soa'))).toBe(false);
  // Spaces around a typed code are ignored, but the rest must match in full.
  expect(await editor.work((e) => e.pickByCode(e.quick.key, ' soap '))).toBe(true);
  expect(editor.now().quick.itemId).toBe(shop.soap);
});
