import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { v7 } from 'uuid';
import { GarvelApi } from '@/core/api/garvelApi';
import { MemoryTokenStore } from '@/core/session/tokenStore';
import { GarvelConnector } from '@/core/sync/connector';
import { AppSchema } from '@/data/schema/schema';
import type { CompanyDatabase } from '@/data/store/database';
import { documentInput, line, openBooks } from '@/data/testing/books';
import { openDatabaseIn } from '@/platform/node/openDatabase';
import { type CompanyRow, replaceRow } from '@/service/store/companyRows';
import { Store } from '@/service/store/store';
import { Machines } from '../rig/processes';
import { measure } from './measure';

const rowCount = 100_000;

/** Repeats the rows of one ordinary bill, each time with new ids, until there are `rowCount` rows. */
async function bills(): Promise<CompanyRow[]> {
  const { db, finalizer } = await openBooks();
  const lines = [line('soap', '1'), line('oil', '2'), line('cup', '3'), line('plain', '4')];
  await finalizer.finalizeNew(documentInput('sale', { lines }));
  const transaction = await db.getNextCrudTransaction();
  await db.close();
  const rows = (transaction?.crud ?? []).map(
    ({ table, opData }) => ({ table, data: opData }) as Omit<CompanyRow, 'id'>,
  );
  return Array.from({ length: rowCount }, (_, n) => ({ ...(rows[n % rows.length] as CompanyRow), id: v7() }));
}

const machines = new Machines();
const service = await machines.startService();
const api = new GarvelApi({ baseUrl: service.url, fetch, tokens: new MemoryTokenStore() });
const device = { deviceId: 'bench', platform: 'web', name: 'Bench' } as const;
await api.signup({ email: 'a@example.in', password: 'a long password', name: 'A', accountType: 'seller', device });
const org = await api.createOrg('A');
const { id: companyId } = await api.createCompany(org.id, { name: 'A', stateCode: '27', gstRegistration: 'regular' });

const rows = await bills();
const store = new Store(service.file);
store.transaction(() => {
  for (const { table, id, data } of rows) replaceRow(store, companyId, table, id, data);
});
store.close();
const mb = rows.reduce((sum, { data }) => sum + JSON.stringify(data).length, 0) / 1e6;

/** Fills a new database, and deletes it afterwards. */
async function withDatabase(fill: (db: CompanyDatabase) => Promise<void>) {
  const folder = mkdtempSync(join(tmpdir(), 'kelvara-bench-'));
  const db = await openDatabaseIn(folder)(companyId, AppSchema);
  await db.init();
  await fill(db);
  await db.close();
  rmSync(folder, { recursive: true });
}

async function download(db: CompanyDatabase) {
  const done = new Promise<void>((resolve) => {
    db.registerListener({ statusChanged: ({ hasSynced }) => hasSynced && resolve() });
  });
  await db.connect(new GarvelConnector({ api, db, companyId, deviceId: 'bench', appVersion: 'bench' }));
  await done;
}

/** The baseline: inserts the same rows into the database directly, up to 10,000 in each statement. */
async function insert(db: CompanyDatabase) {
  const rowsPerStatement = 10_000;
  await db.writeTransaction(async (tx) => {
    for (const [table, list] of Map.groupBy(rows, (row) => row.table)) {
      for (let start = 0; start < list.length; start += rowsPerStatement) {
        const part = list.slice(start, start + rowsPerStatement).map(({ id, data }) => [id, data]);
        const sql = `INSERT INTO ps_data__${table} (id, data) SELECT value ->> 0, value -> 1 FROM json_each(?)`;
        await tx.execute(sql, [JSON.stringify(part)]);
      }
    }
  });
}

const name = `first download of ${rowCount} rows (${mb.toFixed(0)} MB), beside inserting them`;
const { workMs, floorMs } = await measure(
  name,
  () => withDatabase(download),
  () => withDatabase(insert),
  {
    runs: 5,
    warmUp: 1,
  },
);
const perSecond = (ms: number) => Math.round((rowCount / ms) * 1000).toLocaleString('en');
console.log(`  ${perSecond(workMs)} rows a second downloaded, ${perSecond(floorMs)} inserted`);
await machines.end();
