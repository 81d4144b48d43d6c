import type { CompanyDatabase } from '@/data/store/database';
import { bool } from '@/data/store/rowReaders';
import { watchQuery } from '@/data/store/watchQuery';
import { awayQuery, mapUnsent, queueQuery, unsentOfQuery, unsentPeople } from '@/data/unsent/waiting';
import type { Me } from '../api/records';
import type { CompanyFiles } from '../company/files';
import type { KeyValueStore, Platform } from '../device/platform';
import type { Senders } from '../session/senders';

const markOf = (companyId: string) => `garvel.unsent.${companyId}`;

/**
 * Whether a company may have changes on this device that were not uploaded. Reads a mark in the preferences, since
 * opening the database of every company would take too long.
 */
export const mayBeUnsent = async (companyId: string, prefs: KeyValueStore): Promise<boolean> =>
  (await prefs.get(markOf(companyId))) !== null;

interface Surroundings {
  readonly companyId: string;
  readonly prefs: KeyValueStore;
  readonly senders: Pick<Senders, 'release'>;
}

/**
 * Ends the sessions that were kept to upload the changes of signed-out users (`KeptSession`) and are no longer needed.
 * If nothing is left to upload, also removes the mark that `mayBeUnsent` reads.
 */
export async function checkSent(db: CompanyDatabase, { companyId, prefs, senders }: Surroundings): Promise<void> {
  const waiting = await unsentPeople(db);
  const { sql, params } = awayQuery();
  if (waiting.size === 0 && !(await db.getOptional(sql, params))) await prefs.remove(markOf(companyId));
  await senders.release(companyId, waiting);
}

/**
 * While a company is open, ends the kept sessions of users whose changes are all uploaded. Returns a function that
 * stops this.
 */
export function watchUnsent(
  db: CompanyDatabase,
  { onError, ...surroundings }: Surroundings & { readonly onError: (error: unknown) => void },
): () => Promise<void> {
  const { companyId, prefs, senders } = surroundings;
  // Sets the mark that `mayBeUnsent` reads, even before there are changes: the app may be killed at any time.
  prefs.set(markOf(companyId), '1').catch(onError);
  const stop = watchQuery(
    db,
    queueQuery(),
    ([row = {}]) => bool(row, 'changes'),
    (isWaiting) => {
      if (isWaiting) return;
      const release = async () => senders.release(companyId, await unsentPeople(db));
      release().catch(onError);
    },
    onError,
  );
  return () => {
    stop();
    return checkSent(db, surroundings);
  };
}

/** Changes that were just saved are usually uploaded within this time, and the user need not be asked about them. */
const GRACE_MS = 1500;
const LOOK_AGAIN_MS = 100;

interface Device {
  readonly platform: Pick<Platform, 'prefs' | 'hasNetwork'>;
  readonly files: Pick<CompanyFiles, 'visit' | 'isInUse'>;
}

/**
 * The number of changes that a user has not uploaded from this device, by company. With `patient`, it waits a moment
 * for running uploads. Begins after `lastCount`, because two counts at once would interrupt each other for ever, see
 * `CompanyFiles.visit`.
 */
export async function unsentOf(
  { user, memberships }: Me,
  { platform, files }: Device,
  patient: boolean,
  lastCount?: Promise<unknown>,
): Promise<Map<string, number>> {
  const { sql, params } = unsentOfQuery(user.id);
  const until = Date.now() + (patient && platform.hasNetwork?.() !== false ? GRACE_MS : 0);
  const count = async (db: CompanyDatabase): Promise<number> => {
    const waiting = mapUnsent(await db.getAll(sql, params));
    if (waiting === 0 || Date.now() >= until) return waiting;
    await new Promise((resolve) => setTimeout(resolve, LOOK_AGAIN_MS));
    return count(db);
  };
  const unsent = new Map<string, number>();
  await lastCount;
  for (const { companyId } of memberships) {
    if (!files.isInUse(companyId) && !(await mayBeUnsent(companyId, platform.prefs))) continue;
    let waiting: number | null = null;
    // Null means that an upload or another task has interrupted the count.
    while (waiting === null) waiting = await files.visit(companyId, count);
    if (waiting) unsent.set(companyId, waiting);
  }
  return unsent;
}
