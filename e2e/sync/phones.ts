import { once } from 'node:events';
import type { Server as HttpServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { serve } from '@hono/node-server';
import { expect, vi } from 'vitest';
import { GarvelApi } from '@/core/api/garvelApi';
import type { UploadOp } from '@/core/api/sync';
import { createRepos } from '@/core/company/repos';
import { MemoryTokenStore } from '@/core/session/tokenStore';
import { GarvelConnector } from '@/core/sync/connector';
import { watchHandover } from '@/core/sync/handover';
import { Finalizer } from '@/data/finalizer/finalizer';
import { RejectionHandler } from '@/data/rejections/rejectionHandler';
import { Hlc } from '@/data/store/clock';
import { syncedThrough } from '@/data/store/syncedThrough';
import { openTestDatabase } from '@/data/testing/openTestDatabase';
import type { TestShop } from '@/service/testing/testShop';

/** One upload, and whether the service refused it. */
interface Sent {
  readonly ops: readonly UploadOp[];
  readonly refused: boolean;
}

/** The server that the phones use. `last` gives the sync position of a phone that has received everything. */
export interface Server {
  readonly fetch: TestShop['service']['app']['fetch'];
  last(): string;
}

const localService = ({ service, store, companyId }: TestShop): Server => ({
  fetch: service.app.fetch,
  last: () =>
    `${store.get<{ op: number }>('SELECT MAX(last_op) AS op FROM buckets WHERE company_id = ?', companyId)?.op}`,
});

/**
 * A phone with the real sync client, connector and handler of refusals. Connected only during `sync` and after
 * `online`.
 */
async function openPhone(
  { service, companyId, token }: TestShop,
  { baseUrl, last }: Pick<Server, 'last'> & { readonly baseUrl: string },
  deviceId: string,
  aheadMs: number,
) {
  const tokens = new MemoryTokenStore();
  await tokens.write({ access: service.signInOn(deviceId, token), refresh: '' });
  const api = new GarvelApi({ baseUrl, fetch, tokens, appPlatform: 'web' });
  const sent: Sent[] = [];
  /** Lets a test do something after the service has processed an upload, and before the phone gets the answer. */
  const line = { beforeAnswer: async (): Promise<unknown> => undefined };
  const uploadOps: typeof api.uploadOps = async (...upload) => {
    const answer = await api.uploadOps(...upload);
    await line.beforeAnswer();
    sent.push({ ops: upload[3], refused: answer.rejected !== 0 });
    return answer;
  };
  const db = await openTestDatabase();
  const connector = new GarvelConnector({
    api: { ...api, uploadOps },
    db,
    companyId,
    deviceId,
    appVersion: 'test',
  });

  const hlc = new Hlc(deviceId, () => new Date(Date.now() + aheadMs));
  // Ids count up, so that the rows are in the same order in every run.
  let ids = 0;
  const uuid = () => `${deviceId}-${`${ids++}`.padStart(6, '0')}`;
  const finalizer = new Finalizer({ db, hlc, deviceId, uuid });
  const rejections = new RejectionHandler({ db, deviceId, hlc });
  rejections.start();
  const stopHandover = watchHandover(db, { api, companyId, deviceId, appVersion: 'test', onError: () => {} });

  async function expectInStep() {
    const { sql, params } = RejectionHandler.pendingQuery(deviceId);
    expect([await syncedThrough(db), await db.getAll(sql, params), await db.getNextCrudTransaction()]).toEqual([
      last(),
      [],
      null,
    ]);
    expect(await db.getAll('SELECT row_id FROM ps_updated_rows')).toEqual([]);
  }
  const online = () => db.connect(connector);
  const inStep = () => vi.waitFor(expectInStep, { timeout: 60_000, interval: 10 });
  async function sync() {
    await online();
    await inStep();
    await db.disconnect();
  }
  async function close() {
    stopHandover();
    await rejections.stop();
    await db.close();
  }
  return Object.assign(line, {
    deviceId,
    api,
    db,
    hlc,
    finalizer,
    repos: createRepos(db, hlc, deviceId),
    sent,
    online,
    inStep,
    sync,
    close,
  });
}
export type Phone = Awaited<ReturnType<typeof openPhone>>;

/** Starts a server for the shop, and one phone for each clock. `clocksMs` tells how far each clock is ahead. */
export async function openPhones(
  company: TestShop,
  clocksMs: readonly number[],
  { fetch, last } = localService(company),
) {
  const server = serve({ fetch, port: 0, hostname: 'localhost' }) as HttpServer;
  await once(server, 'listening');
  const baseUrl = `http://localhost:${(server.address() as AddressInfo).port}`;
  const phones: Phone[] = [];
  for (const [index, aheadMs] of clocksMs.entries()) {
    const phone = await openPhone(company, { baseUrl, last }, `phone${index}`, aheadMs);
    await phone.sync();
    phones.push(phone);
  }
  async function close() {
    for (const phone of phones) await phone.close();
    server.close();
    server.closeAllConnections();
  }
  return { phones, close };
}
