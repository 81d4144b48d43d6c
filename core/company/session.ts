import { Finalizer } from '@/data/finalizer/finalizer';
import { RejectionHandler } from '@/data/rejections/rejectionHandler';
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
import { watchOwnMembership } from '../sync/ownMembership';
import { isServiceCode } from '../sync/serviceCode';
import { observeSync } from '../sync/syncStatus';
import { watchUnsent } from '../sync/unsent';
import type { CompanyScope } from './companyContext';
import { LiveQueries } from './liveQueries';
import { createRepos } from './repos';
import { takeOver } from './takeOver';

export interface CompanySession extends CompanyScope {
  /** Stops everything that runs for the company, and closes its database file. */
  close(): Promise<void>;
}

type Core = Pick<CoreServices, 'platform' | 'device' | 'api' | 'errors'> &
  Partial<Pick<CoreServices, 'senders'>> & {
    readonly session: { getState(): Pick<SessionState, 'refreshMe'> & Partial<Pick<SessionState, 'me'>> };
  };

/**
 * Opens a company on this device and starts to sync it. Awaits as few database calls as possible, so that the first
 * screen appears soon: in a browser, each call is a message to a worker.
 */
export async function openCompany(
  { platform, device, api, errors, session, senders }: Core,
  membership: Membership,
  userId: string | null,
): Promise<CompanySession> {
  const { companyId, orgId } = membership;
  const report = (source: string, error: unknown, level: 'error' | 'warn' = 'error') =>
    errors.report({ source, level, companyId, ...describeError(error) });
  const reportNetwork = (source: string, error: unknown) =>
    report(source, error, isNetworkError(error) ? 'warn' : 'error');

  const closers: (() => void | Promise<void>)[] = [];
  async function close() {
    for (const end of closers.splice(0).reverse()) {
      try {
        await end();
      } catch (error) {
        // If something can't be stopped, the file must be closed all the same.
        report('powersync.close', error);
      }
    }
  }

  try {
    const { deviceId } = await device();
    const db = await platform.openDatabase(companyId, AppSchema);
    closers.push(() => db.close());
    await db.init();
    if (userId !== null) await takeOver(db, userId, session.getState().me?.user);

    const { appVersion, rewriteDevUrl: rewriteUrl } = platform;
    const people = senders && userId !== null ? { userId, senderOf: senders.of } : undefined;
    db.connect(new GarvelConnector({ api, companyId, deviceId, appVersion, rewriteUrl, people, db })).catch((error) => {
      console.warn('powersync connect', error);
      report('powersync.connect', error);
    });
    closers.push(() => db.disconnect());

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
    closers.push(() => rejections.stop());

    // Reloads the profile after the user was removed from the company, so that they cannot save any more bills there.
    const refreshMe = () => session.getState().refreshMe();
    const onProfileError = (error: unknown) => reportNetwork('profile', error);
    const sync = observeSync(db, (direction, error) => {
      if (isServiceCode(error, 'NOT_A_MEMBER')) refreshMe().catch(onProfileError);
      else reportNetwork(`powersync.${direction}`, error);
    });
    closers.push(sync.stop);
    if (userId !== null) closers.push(watchOwnMembership(db, { userId, refreshMe, onError: onProfileError }));

    const onHandoverError = (error: unknown) => reportNetwork('handover', error);
    closers.push(watchHandover(db, { api, companyId, deviceId, appVersion, onError: onHandoverError }));

    const reportUnsent = (error: unknown) => reportNetwork('unsent', error);
    const repos = createRepos(db, hlc, deviceId);
    const onError = (error: unknown) => reportNetwork('image.upload', error);
    closers.push(startImageUploader({ db, repo: repos.itemImages, api, companyId, people, onError }));
    if (senders) closers.push(watchUnsent(db, { companyId, prefs: platform.prefs, senders, onError: reportUnsent }));

    const finalizer = new Finalizer({ db, hlc, deviceId, userId });
    const data = { db, membership, companyId, orgId, deviceId, hlc, finalizer, repos };
    return { data, queries: new LiveQueries(db), status: sync.status, close };
  } catch (error) {
    await close();
    throw error;
  }
}
