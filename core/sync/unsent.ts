import type { CompanyDatabase } from '@/data/store/database';
import { bool } from '@/data/store/rowReaders';
import { watchQuery } from '@/data/store/watchQuery';
import { awayQuery, mapUnsent, queueQuery, unsentOfQuery, unsentPeople } from '@/data/unsent/waiting';
import type { Me } from '../api/records';
import type { CompanyFiles } from '../company/files';
import type { KeyValueStore, Platform } from '../device/platform';
import type { Senders } from '../session/senders';

const markOf = (companyId: string) => `garvel.unsent.${companyId}`;

/** Whether something may wait in a company's file. Without it, each one on the device would have to be opened to see. */
export const mayBeUnsent = async (companyId: string, prefs: KeyValueStore): Promise<boolean> =>
  (await prefs.get(markOf(companyId))) !== null;

interface Surroundings {
  readonly companyId: string;
  readonly prefs: KeyValueStore;
  readonly senders: Pick<Senders, 'release'>;
}

/**
 * Signs out for good whoever has nothing left in a company, and notes whether anything waits there at all: also for somebody who
 * has to sign in first, and may then work in another company.
 */
export async function checkSent(db: CompanyDatabase, { companyId, prefs, senders }: Surroundings): Promise<void> {
  const waiting = await unsentPeople(db);
  const { sql, params } = awayQuery();
  if (waiting.size === 0 && !(await db.getOptional(sql, params))) await prefs.remove(markOf(companyId));
  await senders.release(companyId, waiting);
}

/**
 * Follows what waits in an open company. The mark stands from the start: an app that is ended from outside says nothing.
 * Returns what ends it.
 */
export function watchUnsent(
  db: CompanyDatabase,
  { onError, ...around }: Surroundings & { readonly onError: (error: unknown) => void },
): () => Promise<void> {
  const { companyId, prefs, senders } = around;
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
    return checkSent(db, around);
  };
}

/** What was saved a moment ago is usually sent in the next, and nobody need be asked about it. */
const GRACE_MS = 1500;
const LOOK_AGAIN_MS = 100;

interface Device {
  readonly platform: Pick<Platform, 'prefs' | 'hasNetwork'>;
  readonly files: Pick<CompanyFiles, 'visit' | 'isInUse'>;
}

/** By company, how much of a user's work has not been sent from this device. With `patient`, what is on its way may arrive. */
export async function unsentOf(
  { user, memberships }: Me,
  { platform, files }: Device,
  patient: boolean,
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
  for (const { companyId } of memberships) {
    if (!files.isInUse(companyId) && !(await mayBeUnsent(companyId, platform.prefs))) continue;
    let waiting: number | null = null;
    // It may have to give way to whoever sends what waits there.
    while (waiting === null) waiting = await files.visit(companyId, count);
    if (waiting) unsent.set(companyId, waiting);
  }
  return unsent;
}
