import { Finalizer } from '@/data/finalizer/finalizer';
import { RejectionHandler } from '@/data/rejections/rejectionHandler';
import { forgetOthersReports } from '@/data/reports/reportCache';
import { AppSchema } from '@/data/schema/schema';
import { Hlc } from '@/data/store/clock';
import type { Membership } from '../api/records';
import { describeError } from '../app/describeError';
import type { CoreServices } from '../app/services';
import type { SessionState } from '../session/session';
import { GarvelConnector } from '../sync/connector';
import { watchHandover } from '../sync/handover';
import { startImageUploader } from '../sync/imageUploader';
import { isNetworkError } from '../sync/networkError';
import { isNotAMember } from '../sync/notAMember';
import { watchOwnMembership } from '../sync/ownMembership';
import { observeSync } from '../sync/syncStatus';
import type { CompanyScope } from './companyContext';
import { LiveQueries } from './liveQueries';
import { createRepos } from './repos';

export interface CompanySession extends CompanyScope {
  /** Resolves when nothing of the company runs any more and its file is closed. */
  close(): Promise<void>;
}

type Core = Pick<CoreServices, 'platform' | 'device' | 'api' | 'errors'> & {
  readonly session: { getState(): Pick<SessionState, 'refreshMe'> };
};

/**
 * Opens a company's books on this device and keeps them in step with the service. Only what the first screen cannot do
 * without is waited for: in a browser each statement is a message to the database's worker.
 */
export async function openCompany(
  { platform, device, api, errors, session }: Core,
  membership: Membership,
  userId: string | null,
): Promise<CompanySession> {
  const { companyId, orgId } = membership;
  const report = (source: string, error: unknown, level: 'error' | 'warn' = 'error') =>
    errors.report({ source, level, companyId, ...describeError(error) });
  const reportNetwork = (source: string, error: unknown) =>
    report(source, error, isNetworkError(error) ? 'warn' : 'error');

  const started: (() => void | Promise<void>)[] = [];
  async function close() {
    for (const end of started.splice(0).reverse()) {
      try {
        await end();
      } catch (error) {
        // What will not end must not keep the file open.
        report('powersync.close', error);
      }
    }
  }

  try {
    const { deviceId } = await device();
    const db = await platform.openDatabase(companyId, AppSchema);
    started.push(() => db.close());
    await db.init();
    if (userId !== null) await forgetOthersReports(db, userId);

    const { appVersion, rewriteDevUrl: rewriteUrl } = platform;
    db.connect(new GarvelConnector({ api, companyId, deviceId, appVersion, rewriteUrl })).catch((error) => {
      console.warn('powersync connect', error);
      report('powersync.connect', error);
    });
    started.push(() => db.disconnect());

    const hlc = new Hlc(deviceId);
    const rejections = new RejectionHandler({
      db,
      deviceId,
      hlc,
      onError: (error) => {
        console.warn('rejection handler', error);
        report('rejection', error);
      },
    });
    rejections.start();
    started.push(() => rejections.stop());

    // Whoever was removed would go on making bills that never arrive. A profile without the company closes it.
    const refreshMe = () => session.getState().refreshMe();
    const onProfileError = (error: unknown) => reportNetwork('profile', error);
    const sync = observeSync(db, (direction, error) => {
      if (isNotAMember(error)) refreshMe().catch(onProfileError);
      else reportNetwork(`powersync.${direction}`, error);
    });
    started.push(sync.stop);
    if (userId !== null) started.push(watchOwnMembership(db, { userId, refreshMe, onError: onProfileError }));

    const onHandoverError = (error: unknown) => reportNetwork('handover', error);
    started.push(watchHandover(db, { api, companyId, deviceId, appVersion, onError: onHandoverError }));

    const repos = createRepos(db, hlc, deviceId);
    const onError = (error: unknown) => reportNetwork('image.upload', error);
    started.push(startImageUploader({ db, repo: repos.itemImages, api, companyId, onError }));

    const finalizer = new Finalizer({ db, hlc, deviceId, userId });
    const data = { db, membership, companyId, orgId, deviceId, hlc, finalizer, repos };
    return { data, queries: new LiveQueries(db), status: sync.status, close };
  } catch (error) {
    await close();
    throw error;
  }
}

/** By company, what resolves when its last session is gone. */
const files = new WeakMap<Core, Map<string, Promise<void>>>();

/**
 * Starts a company's session, once its former one has let go of the file: two would write into each other's books. `leave`
 * ends it at any time.
 */
export function enterCompany(core: Core, membership: Membership, userId: string | null) {
  const { companyId } = membership;
  const held = files.get(core) ?? new Map<string, Promise<void>>();
  files.set(core, held);
  let leave = () => {};
  const left = new Promise<void>((resolve) => {
    leave = resolve;
  });
  const opened = (held.get(companyId) ?? Promise.resolve()).then(() => openCompany(core, membership, userId));
  const gone = left.then(() => opened).then((session) => session.close());
  held.set(
    companyId,
    gone.catch(() => undefined),
  );
  return { opened, leave };
}
