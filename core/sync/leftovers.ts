import { ItemImageRepository } from '@/data/items/itemImageRepository';
import { Hlc } from '@/data/store/clock';
import type { CompanyDatabase } from '@/data/store/database';
import { requeue } from '@/data/unsent/setAside';
import type { Me } from '../api/records';
import type { CoreServices } from '../app/services';
import { GarvelConnector } from './connector';
import { sendPictures } from './imageUploader';
import { checkSent, mayBeUnsent } from './unsent';

/**
 * The pause between closing a company and uploading its remaining changes. Users often return to the company within
 * seconds, or are about to open another one.
 */
const FIRST_PASS_MS = 5000;
const NEXT_PASS_MS = 30_000;

type Core = Pick<CoreServices, 'platform' | 'device' | 'api' | 'senders' | 'files'> & {
  readonly me: () => Me | null;
  readonly onError: (error: unknown) => void;
};

/** Uploads the waiting changes of companies that are not open. Returns a function that starts another upload. */
export function sendLeftovers(core: Core): () => void {
  const { platform, senders, files, me, onError } = core;
  let timer: ReturnType<typeof setTimeout>;
  let running = false;

  async function waitingCompanies(): Promise<string[]> {
    const companies = new Set((await senders.keptSessions()).flatMap((one) => one.companies));
    for (const { companyId } of me()?.memberships ?? []) {
      if (await mayBeUnsent(companyId, platform.prefs)) companies.add(companyId);
    }
    // An open company uploads its changes itself.
    return [...companies].filter((companyId) => !files.isInUse(companyId));
  }

  async function pass() {
    running = true;
    try {
      await senders.endFinishedSessions();
      const waiting = await waitingCompanies();
      const isElsewhere = await Promise.all(waiting.map((companyId) => platform.isOpenElsewhere?.(companyId)));
      const companies = waiting.filter((_, index) => !isElsewhere[index]);
      // Opens no database while the service cannot be reached: opening one takes time, and nothing could be uploaded.
      const isReachable = companies.length > 0 && platform.hasNetwork?.() !== false && (await core.api.reachable());
      let isDone = (isReachable || companies.length === 0) && companies.length === waiting.length;
      for (const companyId of isReachable ? companies : []) {
        if (files.isInUse(companyId)) continue;
        try {
          const result = await files.visit(companyId, (db) => sendFrom(companyId, db, core));
          // The upload was interrupted, because a user opened the company or another task needed its database.
          if (result === null) isDone = false;
        } catch (error) {
          onError(error);
          isDone = false;
        }
      }
      // If nothing failed, the changes that remain wait until a user signs in or opens the company. Trying again would
      // be useless.
      if (!isDone) plan(NEXT_PASS_MS);
    } catch (error) {
      onError(error);
      plan(NEXT_PASS_MS);
    } finally {
      running = false;
    }
  }

  function plan(ms: number) {
    clearTimeout(timer);
    timer = setTimeout(() => void (running ? plan(ms) : pass()), ms);
  }

  const start = () => plan(FIRST_PASS_MS);
  start();
  return start;
}

async function sendFrom(
  companyId: string,
  db: CompanyDatabase,
  { platform, device, api, senders, me }: Core,
): Promise<void> {
  const { deviceId } = await device();
  const user = me()?.user;
  if (user) await requeue(db, user.id);
  const people = { userId: null, senderOf: senders.of };
  const connector = new GarvelConnector({ api, db, companyId, deviceId, appVersion: platform.appVersion, people });
  while (await connector.uploadNext(db));
  await sendPictures({ db, repo: new ItemImageRepository(db, new Hlc(deviceId)), api, companyId, people });
  await checkSent(db, { companyId, prefs: platform.prefs, senders });
}
