/*
 * Measures the report engine on the large company, first directly and then through a running
 * service. The setup starts a service, signs a user up, and writes the rows of the test company
 * into the service's own store file. The direct part times building the copy that reports read,
 * then several reports beside plain reads of that copy. The last part closes its own connections,
 * removes the copy, and times small requests while the service exports a year. The order matters,
 * because each part uses the file that the one before left behind.
 */
import { rmSync } from 'node:fs';
import { setTimeout } from 'node:timers/promises';
import Database from 'better-sqlite3';
import { GarvelApi } from '@/core/api/garvelApi';
import { MemoryTokenStore } from '@/core/session/tokenStore';
import { shop } from '@/data/testing/company';
import { CompanyCopy, copyFileOf } from '@/service/reports/copy/companyCopy';
import { ReportEngine } from '@/service/reports/engine/reportEngine';
import { readRow, readRowsWith, replaceRow, writeRows } from '@/service/store/companyRows';
import { Store } from '@/service/store/store';
import { syncedTables } from '@/service/sync/uploadBody';
import { Machines } from '../rig/processes';
import { busy, openLargeCompany } from './largeCompany';
import { measure } from './measure';

const { companyId } = shop;
const month = { from: '2025-06-01', to: '2025-06-30' };
const year = { from: '2024-04-01', to: '2025-03-31' };

const machines = new Machines();
const service = await machines.startService();
const api = new GarvelApi({ baseUrl: service.url, fetch, tokens: new MemoryTokenStore() });
const device = { deviceId: 'bench', platform: 'web', name: 'Bench' } as const;
await api.signup({ email: 'a@example.in', password: 'a long password', name: 'A', accountType: 'seller', device });

const store = new Store(service.file);
const large = await openLargeCompany();
// Moves the raw id and JSON of each row without parsing them. One transaction for each table
// avoids a separate commit for every row.
for (const table of syncedTables) {
  const rows = await large.getAll(`SELECT id, data FROM ps_data__${table}`);
  store.transaction(() => {
    const sql = 'INSERT INTO company_rows (company_id, urgent, name, row_id, data, checksum) VALUES (?, 0, ?, ?, ?, 0)';
    for (const { id, data } of rows) store.run(sql, companyId, table, `${id}`, `${data}`);
  });
}
await large.close();
/**
 * The signup must be finished by now, because `me` needs its session. The row makes the new user
 * an owner of the copied company, which the requests at the end are made for.
 */
const owner = { user_id: (await api.me()).user.id, role: 'owner' };
writeRows(store, companyId, [{ table: 'company_members', id: 'owner', data: owner }]);

const copyFile = copyFileOf(store.file, companyId);
const stored = new Database(store.file, { readonly: true });
await measure(
  'reports: the first copy, beside reading and parsing the stored rows',
  () => {
    // Every run starts without a copy, and `force` accepts that the file may not exist yet. The
    // last run leaves a finished copy, which `bare` opens below; a read-only connection cannot
    // create a missing file.
    rmSync(copyFile, { force: true });
    const copy = new CompanyCopy(store.file, companyId);
    copy.catchUp();
    copy.close();
  },
  () => {
    // `pluck` returns the bare column and `iterate` goes through the rows one at a time, so the
    // baseline holds no full list in memory.
    const rows = stored.prepare('SELECT data FROM company_rows WHERE company_id = ? AND data IS NOT NULL').pluck();
    for (const data of rows.iterate(companyId)) JSON.parse(data as string);
  },
  { runs: 3, warmUp: 0 },
);
stored.close();

const engine = new ReportEngine(store.file);
const bare = new Database(copyFile, { readonly: true });
let requestCount = 0;
/**
 * Runs a report. No report reads the parameter `turn`: a new value only keeps the engine from answering from its cache.
 */
const run = (reportId: string, params: object, { offset = 0, turn = ++requestCount } = {}) =>
  engine.do({
    ...{ companyId, reportId, filters: {}, seesCosts: true, ownOnly: false, at: `${busy.today}T06:00:00Z` },
    params: { ...params, turn: `${turn}` },
    kind: 'page',
    page: { offset, limit: 200, details: false },
  });
/**
 * Returns a function, so that preparing the statements and fetching all their rows happens inside
 * the timed run.
 */
const read =
  (...statements: string[]) =>
  () =>
    statements.map((sql) => bare.prepare(sql).all());

const ofMonth = `i.company_id = '${companyId}' AND i.doc_type IN ('sale', 'credit_note')
  AND i.doc_date BETWEEN '${month.from}' AND '${month.to}'`;
const bills = `SELECT * FROM invoices i WHERE ${ofMonth}`;
/**
 * In SQLite, CROSS JOIN also fixes the order: the bills of the month are found first, then their
 * lines.
 */
const lines = `SELECT l.* FROM invoices i CROSS JOIN invoice_lines l ON l.invoice_id = i.id WHERE ${ofMonth}`;
const allStock = read('SELECT * FROM invoice_lines', 'SELECT * FROM stock_movements');
const fewRuns = { runs: 5, warmUp: 1 };

await measure('  a month of sale (at most 5)', () => run('sale', month), read(bills));
// All runs share turn 0, which the counter never produces as it starts from 1. After the warm-up
// the engine may therefore answer from its cache, as for someone who goes on to the next page.
await measure('  a further page of it', () => run('sale', month, { offset: 200, turn: 0 }), read(bills));
await measure('  a month of gstr1 (at most 6)', () => run('gstr1', { ...month, view: 'summary' }), read(bills, lines));
await measure(
  '  trial_balance (at most 3)',
  () => run('trial_balance', year),
  read('SELECT * FROM journal_lines'),
  fewRuns,
);

/** Adds a copy of a stored bill, with its lines and stock movements. */
function oneMoreBill() {
  // Bill 1 of the large company has four lines and four stock movements. The copies get new ids
  // and point to the new bill, while everything else stays the same, even the bill number.
  const [id, like] = [crypto.randomUUID(), 'cc000000-0000-7000-8000-000000000001'];
  replaceRow(store, companyId, 'invoices', id, readRow(store, companyId, 'invoices', like));
  for (const [table, column] of [
    ['invoice_lines', 'invoice_id'],
    ['stock_movements', 'source_id'],
  ] as const) {
    for (const { data } of readRowsWith(store, companyId, table, column, like)) {
      replaceRow(store, companyId, table, crypto.randomUUID(), { ...data, [column]: id });
    }
  }
}

for (const [id, params] of [
  ['stock_summary', { date: busy.today }],
  ['profit_loss', year],
] as const) {
  // Closing is part of the timed work, so the result includes whatever the engine has to set up
  // again for the next report.
  const withNewCopy = () => {
    engine.close();
    return run(id, params);
  };
  // Each run really adds a bill, so the report has new rows to take in every time. The write is
  // timed as well, and the books grow by one bill with every run.
  const afterBill = () => {
    store.transaction(oneMoreBill);
    return run(id, params);
  };
  await measure(`  ${id} (at most 10)`, withNewCopy, allStock, fewRuns);
  await measure(`  ${id} after one more bill (at most 3)`, afterBill, allStock, fewRuns);
}
engine.close();
bare.close();
store.close();

/**
 * Asks for one bill number after another, with a pause of 50 ms, until `work` ends. The flag
 * starts as true, so there is at least one time in the list. `finally` ends the loop on failure
 * too, and awaiting `done` then passes the error on. The result is sorted, as the median and the
 * slowest time below expect.
 */
async function numbersWhile(work: Promise<unknown>): Promise<number[]> {
  let working = true;
  const done = work.finally(() => {
    working = false;
  });
  const times: number[] = [];
  while (working) {
    const start = performance.now();
    await api.nextBillNumber(companyId, {
      deviceId: 'bench',
      firmId: shop.firmId,
      docType: 'sale',
      fy: '25-26',
      prefix: 'B',
    });
    times.push(performance.now() - start);
    await setTimeout(50);
  }
  await done;
  return times.sort((a, b) => a - b);
}

// The engine and the direct connection are closed by now. With the file gone, the service has to
// build the copy again during the export. There is no `force` here, so a missing file stops the
// benchmark.
rmSync(copyFile);
const idle = await numbersWhile(setTimeout(5000));
const exportOptions = {
  params: year,
  title: 'Sales',
  columns: [],
  summaryLabels: {},
  valueLabels: {},
  options: ['item_details'],
};
const loaded = await numbersWhile(api.exportReport(companyId, 'sale', exportOptions));
/**
 * Takes the middle of each sorted list. A median keeps one slow request from deciding the ratio,
 * and the slowest is printed separately.
 */
const [idleMs, loadedMs] = [idle, loaded].map((times) => times[Math.floor(times.length / 2)] ?? 0) as [number, number];
console.log(
  `  series/next while the copy is built and a year is exported (at most 3): ${loadedMs.toFixed(2)} ms, ` +
    `idle ${idleMs.toFixed(2)} ms, ratio ${(loadedMs / idleMs).toFixed(1)}, slowest of ${loaded.length} ${loaded.at(-1)?.toFixed(0)} ms`,
);
await machines.end();
