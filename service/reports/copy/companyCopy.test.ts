/*
 * Exercises the copy of one company's rows that reports query in place of the store. The tests
 * change the store or the copy's file between two reports and compare the figures, so a stale or
 * broken copy shows up as a wrong total. Most start from one finalized sale worth 118.00. Others
 * open a copy directly to check that its connection can neither write nor see the store, and the
 * last one replaces the thread that computes reports.
 */
import { mkdtempSync, rmSync, statSync, truncateSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { Worker } from 'node:worker_threads';
import Database from 'better-sqlite3';
import { expect, onTestFinished, test, vi } from 'vitest';
import type { TableName } from '@/data/schema/schema';
import { documentInput, line } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { type RowData, replaceRow } from '../../store/companyRows';
import { Store } from '../../store/store';
import { openTestDevice } from '../../testing/testDevice';
import { reportThread } from '../engine/reportThread';
import { cellsIn, openShopOnFile } from '../testing/reportShop';
import { attachStore, CompanyCopy, copyFileOf } from './companyCopy';

const june = { from: '2025-06-01', to: '2025-06-30' };

/**
 * Each call of total runs the sale report again, so it sees whatever a test has changed since the
 * last call. The file is found with the same function that the copy uses, which lets a test damage
 * the very file that the reports read.
 */
async function shopWithSale(reportsOf?: Parameters<typeof openShopOnFile>[0]) {
  const books = await openShopOnFile(reportsOf);
  const { invoiceId } = await books.finalizer.finalizeNew(documentInput('sale'));
  const total = async () => (await books.run('sale', june)).figures.total;
  return { ...books, invoiceId, total, file: copyFileOf(books.store.file, shop.companyId) };
}

function muteErrorLog() {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  onTestFinished(() => log.mockRestore());
  return log;
}

test('after a bill is uploaded, amended, cancelled or refused, the very next report is right', async () => {
  const books = await openShopOnFile();
  const device = await openTestDevice(books, 'counter1');
  await device.pull();
  // Pushing comes first, because the reports read the store and not the device. Items with a stock
  // of 0 are dropped, so an item vanishes from the string once its movements cancel out.
  const shown = async () => {
    await device.push();
    const stock = (await books.run('stock_summary', { date: june.to })).rows.filter(
      (row: { stock_qty: string }) => row.stock_qty !== '0',
    );
    const sale = await books.run('sale', june);
    return [
      sale.figures.total,
      ...cellsIn(sale.rows, 'doc_type'),
      ...cellsIn(stock, 'item_name', 'stock_qty', 'stock_value'),
    ].join(' ');
  };
  expect(await shown()).toBe('0.00');
  const { invoiceId } = await device.finalizer.finalizeNew(documentInput('sale'));
  expect(await shown()).toBe('118.00 sale Soap,-1,-60.00');
  await device.finalizer.amendInvoice(invoiceId, documentInput('sale', { lines: [line('oil', '2')] }));
  // The amendment takes the soap back to 0 and sells two of oil at a cost of 200 each, hence
  // -400.00. The next step changes only the purchase price to 100, and the same two must then be
  // worth -200.00.
  expect(await shown()).toBe('560.00 sale Oil,-2,-400.00');
  books.write('items', shop.oil, { purchase_price: '100' });
  expect(await shown()).toBe('560.00 sale Oil,-2,-200.00');
  await device.finalizer.cancelInvoice(invoiceId, 'a mistake');
  expect(await shown()).toBe('0.00 sale_cancelled');
  await device.finalizer.finalizeNew(documentInput('sale'));
  books.set('tax.lock_before', '2025-07-01');
  expect([await shown(), books.refusals()]).toEqual(['0.00 sale_cancelled', ['period_locked sale']]);
});

test('if the copy is missing, damaged, of another schema or of another store, the figures are the same again', async () => {
  const { total, file, engine } = await shopWithSale();
  // Also sets every invoice total to 1, so a report that went on using the altered copy would show
  // a wrong figure instead of 118.00.
  const changed = (sql: string) => () =>
    new Database(file).exec(`UPDATE invoices SET grand_total_minor = 1; ${sql}`).close();
  const damages = {
    gone: () => rmSync(file),
    'cut short': () => truncateSync(file, statSync(file).size - 100),
    'cut in half': () => truncateSync(file, 4096 * 20),
    // An empty file opens as a database without tables, so after a restart it counts as a new copy
    // and is built from the store.
    emptied: () => truncateSync(file),
    overwritten: () => writeFileSync(file, 'no database'.repeat(1000)),
    'of another schema': changed('UPDATE copied SET schema = 1'),
    'ahead of the store': changed('UPDATE copied SET op_id = op_id + 1'),
    'of another store': changed('UPDATE copied SET checksum = 1'),
  };
  expect(await total()).toBe('118.00');
  // The first round damages the file while the engine is still running, the second after closing
  // it, so that the file is opened afresh. Each expected total also rebuilds the copy, which gives
  // the next damage a whole file to start from.
  for (const restarted of [false, true]) {
    for (const [what, damage] of Object.entries(damages)) {
      if (restarted) engine.close();
      damage();
      expect(await total(), what).toBe('118.00');
    }
  }
  if (process.platform !== 'win32') expect(statSync(file).mode & 0o777).toBe(0o600);
});

test("a further page is not computed again, even after another company's rows have changed", async () => {
  const { run, store, invoiceId, row } = await shopWithSale();
  await run('sale', june, { limit: 1 });
  const read = vi.spyOn(CompanyCopy.prototype, 'getAll');
  onTestFinished(() => read.mockRestore());
  // The store moves on, but the last operation of this company stays the same, so catching up
  // returns null and the earlier result still holds.
  replaceRow(store, 'other', 'invoices', 'theirs', row('invoices', invoiceId));
  expect((await run('sale', june, { offset: 1 })).total_rows).toBe(1);
  expect(read.mock.calls.map(([sql]) => /FROM (\w+)/.exec(sql)?.[1])).toEqual(['companies']);
});

test('a report can neither write nor reach the store', async () => {
  const { send, store } = await shopWithSale();
  await send();
  const copy = new CompanyCopy(store.file, shop.companyId);
  onTestFinished(() => copy.close());
  // Must run before the queries below: it fills the copy, then detaches the store and switches the
  // connection to query only.
  copy.catchUp();
  await expect(copy.getAll('SELECT * FROM company_rows')).rejects.toThrow('no such table');
  // RETURNING is needed because better-sqlite3 refuses all() on a statement that returns no rows,
  // which would fail before the write is even tried.
  await expect(copy.getAll('DELETE FROM invoices RETURNING id')).rejects.toThrow('readonly');
});

test('the connection that copies the rows cannot write to the store, whatever its folder is called', () => {
  // In a file URI, # starts a fragment and % an escape. Unless the path is encoded, "store%20.db"
  // would be looked up as "store .db".
  const folder = mkdtempSync(join(tmpdir(), 'kelvara 50% #1 दुकान '));
  const store = new Store(join(folder, 'store%20.db'));
  const copy = new Database(join(folder, 'copy.db'));
  onTestFinished(() => {
    copy.close();
    store.close();
    rmSync(folder, { recursive: true });
  });
  store.migrate('shops', ['CREATE TABLE shops (name TEXT)', "INSERT INTO shops VALUES ('Asha')"]);
  attachStore(copy, store.file);
  copy.exec('CREATE TABLE main.copied AS SELECT name FROM store.shops');
  expect(copy.prepare('SELECT name FROM copied').pluck().all()).toEqual(['Asha']);
  for (const write of ['DELETE FROM store.shops', 'DROP TABLE store.shops', 'CREATE TABLE store.more (name)']) {
    expect(() => copy.exec(write), write).toThrow('readonly');
  }
});

test('an unreadable row stops no report: it counts without its unreadable values, and the log names it', async () => {
  const { total, run, write, rows, engine, file } = await shopWithSale();
  const log = muteErrorLog();
  const stock = async () =>
    (await run('stock_summary', { date: june.to })).rows.find((row: { item_name: string }) => row.item_name === 'Soap')
      .stock_qty;
  await total();
  // Each entry holds a table, the unreadable values, the expected sale total and the expected
  // stock of Soap. Only the spoilt value drops out: an unreadable invoice total gives 0.00 but
  // leaves the stock at -1, while an unreadable quantity gives a stock of 0 and leaves 118.00.
  const unreadable: [TableName, RowData, string, string][] = [
    ['invoices', { grand_total_minor: 'much' }, '0.00', '-1'],
    ['invoices', { doc_date: '2025-06-31', created_at: '2025-06-14T20:00:00.000Z' }, '118.00', '-1'],
    ['invoices', { received_split: '[{"mode":"cash","amount_minor":"ten"}]' }, '118.00', '-1'],
    ['invoice_lines', { cgst: 'nine' }, '118.00', '-1'],
    ['journal_entries', { entry_date: null }, '118.00', '-1'],
    ['stock_movements', { qty_delta: '1,5' }, '118.00', '0'],
    ['stock_movements', { moved_at: 'June' }, '118.00', '-1'],
    ['items', { purchase_price: '5 a piece' }, '118.00', '-1'],
    ['items', { opening_qty: 'NaN' }, '118.00', '-1'],
  ];
  for (const [table, change, sold, remainingQty] of unreadable) {
    const { id = '', data: sound = {} } = rows(table)[0] ?? {};
    write(table, id, change);
    // The first pass takes the changed row into an existing copy, the second builds a new copy
    // from the store. Both must give the same figures and log the row.
    for (const isNew of [false, true]) {
      if (isNew) {
        engine.close();
        rmSync(file);
      }
      log.mockClear();
      expect([await total(), await stock()], `${table} ${JSON.stringify(change)}`).toEqual([sold, remainingQty]);
      expect(log.mock.calls.join()).toContain(`The stored row ${table} ${id} cannot be read in full.`);
    }
    // Puts the sound row back, or the next case would start with two unreadable rows.
    write(table, id, sound);
    expect(await total()).toBe('118.00');
  }
  log.mockClear();
  // A deleted item with an unreadable value changes no figure and is not logged.
  write('items', shop.oil, { min_stock: 'a few', deleted_at: '2025-06-20' });
  expect([await total(), log.mock.calls]).toEqual(['118.00', []]);
});

test('if the report thread dies, waiting requests fail, and the next request starts a new thread', async () => {
  const threads: Worker[] = [];
  const { ask, total } = await shopWithSale((storeFile) =>
    reportThread(storeFile, (options) => {
      const main = new URL('../engine/threadMain.ts', import.meta.url);
      const crashingScript = new URL('data:text/javascript,process.exit(1)');
      // Only the first thread gets the script that exits at once. The count of 2 at the end shows
      // that both later reports shared the second thread.
      const thread = new Worker(threads.length === 0 ? crashingScript : main, {
        ...options,
        execArgv: ['--import', './scripts/resolve.mjs'],
      });
      threads.push(thread);
      return thread;
    }),
  );
  onTestFinished(async () => void (await threads.at(-1)?.terminate()));
  muteErrorLog();
  expect((await ask('sale', { params: june })).status).toBe(500);
  expect([await total(), await total(), threads.length]).toEqual(['118.00', '118.00', 2]);
}, 60_000);
