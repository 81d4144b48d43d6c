import { setTimeout } from 'node:timers/promises';
import { GarvelApi } from '@/core/api/garvelApi';
import { MemoryTokenStore } from '@/core/session/tokenStore';
import { GarvelConnector } from '@/core/sync/connector';
import { Finalizer } from '@/data/finalizer/finalizer';
import { AppSchema } from '@/data/schema/schema';
import { Hlc } from '@/data/store/clock';
import type { CompanyDatabase } from '@/data/store/database';
import { openDatabaseIn } from '@/platform/node/openDatabase';

/** A company that is open on a device, with the objects that write to it. */
export interface OpenCompany {
  readonly orgId: string;
  readonly companyId: string;
  readonly deviceId: string;
  readonly stateCode: string;
  readonly db: CompanyDatabase;
  readonly hlc: Hlc;
  readonly finalizer: Finalizer;
}

interface NewShop {
  readonly baseUrl: string;
  readonly email: string;
  readonly password: string;
  readonly name: string;
  /** Where the device keeps its copy of the company. */
  readonly folder: string;
  readonly deviceId: string;
}

/** Signs up, creates a company and downloads it, as the app does on a new phone. */
export async function openNewShop({ baseUrl, email, password, name, folder, deviceId }: NewShop) {
  const appVersion = 'demo';
  const api = new GarvelApi({ baseUrl, fetch, tokens: new MemoryTokenStore(), appPlatform: 'web', appVersion });
  const device = { deviceId, platform: 'web', name: 'Demo', appVersion };
  await api.signup({ email, password, name: 'Asha Patil', accountType: 'seller', device });
  const { id: orgId } = await api.createOrg(name);
  const stateCode = '27';
  const gstin = '27ABCDE1234F1Z0';
  const company = { name, stateCode, gstRegistration: 'regular', gstin } as const;
  const { id: companyId } = await api.createCompany(orgId, company);
  const userId = (await api.me()).user.id;

  const db = await openDatabaseIn(folder)(companyId, AppSchema);
  await db.init();
  let refusedCount = 0;
  const uploadOps: typeof api.uploadOps = async (...upload) => {
    const answer = await api.uploadOps(...upload);
    refusedCount += Number(answer.rejected);
    return answer;
  };
  const connector = new GarvelConnector({ api: { ...api, uploadOps }, db, companyId, deviceId, appVersion });
  const downloaded = new Promise<void>((resolve) => {
    const stop = db.registerListener({
      statusChanged({ hasSynced }) {
        if (!hasSynced) return;
        stop();
        resolve();
      },
    });
  });
  await db.connect(connector);
  await downloaded;
  // From here on the device only uploads. If it stayed connected, it would also download each of its own rows.
  await db.disconnect();

  const hlc = new Hlc(deviceId);
  const finalizer = new Finalizer({ db, hlc, deviceId, userId });
  const open: OpenCompany = { orgId, companyId, deviceId, stateCode, db, hlc, finalizer };

  /** Runs `work`, and uploads its changes meanwhile. */
  async function sendWhile<Result>(work: () => Promise<Result>): Promise<Result> {
    let working = true;
    const done = work().finally(() => {
      working = false;
    });
    const send = async () => {
      for (;;) {
        // `working` must be read before `uploadNext` runs. Otherwise a change that is saved just after `uploadNext` has
        // found the queue empty might never be uploaded.
        const wasWorking = working;
        if (await connector.uploadNext(db)) continue;
        if (!wasWorking) return;
        await setTimeout(20);
      }
    };
    await Promise.all([done, send()]);
    if (refusedCount > 0)
      throw new Error(`The service refused ${refusedCount} changes: see its list of refused documents.`);
    return done;
  }

  /** Removes this device from the bill numbering, so that the next device can use the shop's shared numbers. */
  async function close(): Promise<void> {
    await api.removeNumberingDevice(companyId, deviceId, { madeBills: false });
    await db.close();
  }

  return { api, open, sendWhile, close };
}
