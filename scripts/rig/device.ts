// One device of a company, in a process of its own: within one process, the sync client connects only one database of
// the same name.
import { GarvelApi } from '@/core/api/garvelApi';
import type { ErrorReporter } from '@/core/app/errorReporter';
import { type CompanySession, openCompany } from '@/core/company/session';
import type { PlatformFetch } from '@/core/device/platform';
import { MemoryTokenStore } from '@/core/session/tokenStore';
import { GarvelConnector } from '@/core/sync/connector';
import { testPlatform } from '@/core/testing';
import type { DocumentInput } from '@/data/finalizer/documents/documentInput';
import type { Finalizer } from '@/data/finalizer/finalizer';
import type { CompanyDatabase, Row, SqlValue } from '@/data/store/database';
import { watchQuery } from '@/data/store/watchQuery';
import { toDecimal } from '@/domain/money/decimal';
import { openDatabaseIn } from '@/platform/node/openDatabase';

const [, , baseUrl = '', folder = '', deviceId = ''] = process.argv;
let uploadsLeft = Number.POSITIVE_INFINITY;
const observedFetch: PlatformFetch = async (url, init) => {
  const isUpload = url.endsWith('/v1/sync/upload');
  if (isUpload) process.send?.({ uploading: true });
  const answer = await fetch(url, init);
  if (isUpload) uploadsLeft -= 1;
  if (uploadsLeft === 0) process.kill(process.pid, 'SIGKILL');
  return answer;
};
const api = new GarvelApi({ baseUrl, fetch: observedFetch, tokens: new MemoryTokenStore(), appPlatform: 'web' });
const appVersion = 'test';
const info = { deviceId, platform: 'web', name: 'Test' } as const;

let session: CompanySession;
let db: CompanyDatabase;
let finalizer: Finalizer;
let companyId = '';

/** A cash document with one piece of each item at 100.00. */
async function billOf(docType: 'sale' | 'purchase', docDate: string, items: readonly string[]): Promise<DocumentInput> {
  const [firm, godown] = [await db.get('SELECT id, org_id FROM firms'), await db.get('SELECT id FROM branches')];
  const owner = { orgId: `${firm.org_id}`, companyId, firmId: `${firm.id}`, branchId: `${godown.id}` };
  const [qty, unitPrice, gstRate] = [toDecimal('1'), toDecimal('100'), toDecimal('0')];
  const lines = items.map((name) => ({
    ...(name.startsWith('item-') && { itemId: name }),
    description: name,
    qty,
    unitPrice,
    gstRate,
  }));
  return { ...owner, docType, docDate, placeOfSupply: '27', paymentMode: 'cash', lines };
}

const calls = {
  async signUp(email: string) {
    await api.signup({ email, password: 'a long password', name: 'Asha', accountType: 'seller', device: info });
    const org = await api.createOrg('Asha');
    const company = { name: 'Asha Stores', stateCode: '27', gstRegistration: 'unregistered' } as const;
    companyId = (await api.createCompany(org.id, company)).id;
  },

  async signIn(email: string) {
    await api.login({ email, password: 'a long password', device: info });
    companyId = (await api.me()).memberships[0]?.companyId ?? '';
  },

  /** The link of the invitation is in the service's log. */
  invite: (email: string) => api.inviteMember(companyId, { email, role: 'biller' }),

  /** Opens the company as the app does, and starts to sync it. */
  async open() {
    const me = await api.me();
    const membership = me.memberships[0];
    if (!membership) throw new Error('no company');
    const platform = testPlatform({ appVersion, openDatabase: openDatabaseIn(folder) });
    const errors: ErrorReporter = { report: console.error, flush: async () => {} };
    const device = async () => ({ ...info, appVersion });
    const profile = { getState: () => ({ refreshMe: async () => {} }) };
    session = await openCompany({ platform, device, api, errors, session: profile }, membership, me.user.id);
    ({ db, finalizer } = session.data);
  },

  connect: () => db.connect(new GarvelConnector({ api, db, companyId, deviceId, appVersion })),
  disconnect: () => db.disconnect(),
  close: () => session.close(),
  rows: (sql: string, params: SqlValue[] = []) => db.getAll(sql, params),
  write: (sql: string, params: SqlValue[] = []) => db.execute(sql, params).then(() => undefined),

  /** Resolves once the first column of the query's first row is `expected`. */
  until: (sql: string, expected: SqlValue) =>
    new Promise<void>((resolve, reject) => {
      const first = (rows: Row[]) => Object.values(rows[0] ?? {})[0];
      const check = (value: unknown) => {
        if (value !== expected) return;
        stop();
        resolve();
      };
      const stop = watchQuery(db, { sql, params: [] }, first, check, reject);
    }),

  /** Kills the device once `count` more uploads were answered, before the app gets the last answer. */
  async dieAfterUploads(count: number) {
    uploadsLeft = count;
  },

  refuseNext: (reason: string) =>
    api.request({
      method: 'POST',
      path: '/v1/sync/refuse-next',
      headers: { 'X-Company-Id': companyId },
      body: { device_id: deviceId, reason },
    }),

  /** Adds all items in one transaction. */
  addItems: (count: number) =>
    db.execute(
      `WITH RECURSIVE numbers (n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM numbers WHERE n < ?)
       INSERT INTO items (id, company_id, name, hlc, sync_status)
       SELECT 'item-' || n, ?, 'Item ' || n, '1', 'pending' FROM numbers`,
      [count, companyId],
    ),

  /** Makes cash bills of one piece each. */
  async sell(count: number, docDate: string) {
    const bill = await billOf('sale', docDate, ['Soap']);
    for (let done = 0; done < count; done += 1) await finalizer.finalizeNew(bill);
  },

  /** Moves every bill to another date. This amends the bills, which replaces their lines. */
  async redate(docDate: string) {
    const bill = await billOf('sale', docDate, ['Soap']);
    for (const { id } of await db.getAll('SELECT id FROM invoices')) await finalizer.amendInvoice(`${id}`, bill);
  },

  /**
   * Makes a purchase and a sale on credit with the same party, with three items each. A part of the purchase is set off
   * against the sale.
   */
  async trade(docDate: string) {
    await db.execute(
      "INSERT INTO parties (id, company_id, kind, name, gst_type) VALUES ('ravi', ?, 'both', 'Ravi', 'unregistered')",
      [companyId],
    );
    await calls.addItems(3);
    const credit = { partyId: 'ravi', paymentMode: 'credit' };
    const goods = ['item-1', 'item-2', 'item-3'];
    await finalizer.finalizeNew({ ...(await billOf('purchase', docDate, goods)), ...credit }, { id: 'bought' });
    const billLinks = [{ invoiceId: 'bought', amountMinor: 5000n }];
    await finalizer.finalizeNew({ ...(await billOf('sale', docDate, goods)), ...credit, billLinks }, { id: 'sold' });
  },
};
export type DeviceCalls = typeof calls;

interface Call {
  readonly id: number;
  readonly name: keyof DeviceCalls;
  readonly args: unknown[];
}
process.on('message', ({ id, name, args }: Call) => {
  const call = calls[name] as (...given: unknown[]) => Promise<unknown>;
  call(...args).then(
    (result) => process.send?.({ id, result }),
    (error: Error) => process.send?.({ id, error: `${name}: ${error.stack}` }),
  );
});
process.on('disconnect', () => process.exit());
