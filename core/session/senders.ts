import * as v from 'valibot';
import { readJson } from '@/data/store/jsonText';
import type { GarvelApi } from '../api/garvelApi';
import type { KeyValueStore } from '../device/platform';
import { secureTokenStore, type TokenStore } from './tokenStore';

/** Sends what one person has saved, in their name. */
export type Sender = Pick<GarvelApi, 'uploadOps' | 'uploadItemImage'>;

/** Somebody who signed out while something of theirs had not been sent. */
export interface Left {
  readonly userId: string;
  /** Where it waits. */
  readonly companies: readonly string[];
}

const LEFT_KEY = 'sending';
const storedLeft = v.array(v.object({ userId: v.string(), companies: v.array(v.string()) }));

interface SendersOptions {
  readonly api: Sender & Pick<GarvelApi, 'me' | 'endSession'>;
  readonly tokens: TokenStore;
  /** Encrypted: a session that is kept opens as much as one that is in use. */
  readonly store: KeyValueStore;
  /** A client of the same service with a session of its own. */
  readonly connect: (tokens: TokenStore, onSessionExpired: () => void) => GarvelApi;
}

/**
 * The sessions in whose names this device can send. Beside that of the signed-in user, those of people who left something
 * unsent behind are kept for sending alone, until nothing of theirs waits: under the next person's session their bills would
 * be refused, or count as that person's.
 */
export function createSenders({ api, tokens, store, connect }: SendersOptions) {
  const clients = new Map<string, GarvelApi>();
  let lastChange: Promise<unknown> = Promise.resolve();

  async function left(): Promise<readonly Left[]> {
    const stored = v.safeParse(storedLeft, readJson(await store.get(LEFT_KEY)));
    return stored.success ? stored.output : [];
  }

  /** One change at a time, also among the pages of one browser. */
  function change(edit: (people: readonly Left[]) => readonly Left[]): Promise<void> {
    const write = async () => {
      const before = await left();
      const after = edit(before);
      if (after !== before) await store.set(LEFT_KEY, JSON.stringify(after));
    };
    const changed = lastChange.then(() => (store.exclusively ? store.exclusively(write) : write()));
    lastChange = changed.catch(() => undefined);
    return changed;
  }

  const tokensOf = (userId: string) => {
    const own = (key: string) => `${LEFT_KEY}.${userId}.${key}`;
    return secureTokenStore({
      exclusively: store.exclusively,
      get: (key) => store.get(own(key)),
      set: (key, value) => store.set(own(key), value),
      remove: (key) => store.remove(own(key)),
    });
  };

  /** Forgets a kept session: it has ended, or its owner has a new one. */
  async function drop(userId: string): Promise<void> {
    if (!(await left()).some((one) => one.userId === userId)) return;
    await change((people) => people.filter((one) => one.userId !== userId));
    clients.delete(userId);
    await tokensOf(userId).clear();
  }

  function clientOf(userId: string): GarvelApi {
    const client = clients.get(userId) ?? connect(tokensOf(userId), () => void drop(userId));
    clients.set(userId, client);
    return client;
  }

  /** Whoever has nothing left anywhere is signed out for good. */
  async function signOutDone(): Promise<void> {
    for (const { userId, companies } of await left()) {
      if (companies.length > 0) continue;
      await clientOf(userId).logout();
      await drop(userId);
    }
  }

  /** Whose session is in use. Of one that was begun by an earlier version, only the service can tell. */
  async function signedInUser(): Promise<string | null> {
    const known = await tokens.readUser();
    if (known || !(await tokens.readAccess())) return known;
    await api.me();
    // Where the question itself renewed the session, its answer was about the former tokens.
    if (!(await tokens.readUser())) await api.me();
    return tokens.readUser();
  }

  return {
    left,
    drop,

    /** Null when that person has to sign in first. */
    async of(userId: string): Promise<Sender | null> {
      if ((await signedInUser()) === userId) {
        return {
          uploadOps: (companyId, deviceId, appVersion, ops, syncedThrough) =>
            api.uploadOps(companyId, deviceId, appVersion, ops, syncedThrough, userId),
          uploadItemImage: (companyId, imageId, file) => api.uploadItemImage(companyId, imageId, file, userId),
        };
      }
      return (await tokensOf(userId).readRefresh()) ? clientOf(userId) : null;
    },

    /** Ends the session in use for everything but sending. */
    async keep(userId: string, companies: readonly string[]): Promise<void> {
      const [access, refresh] = [await tokens.readAccess(), await tokens.readRefresh()];
      if (access && refresh) {
        clients.delete(userId);
        await tokensOf(userId).write({ access, refresh });
        await change((people) => [...people.filter((one) => one.userId !== userId), { userId, companies }]);
      }
      await api.endSession();
    },

    signOutDone,

    /** Call it when something was sent. `waiting` names those who still have something unsent in the company. */
    async release(companyId: string, waiting: ReadonlySet<string>): Promise<void> {
      const isDone = ({ userId, companies }: Left) => companies.includes(companyId) && !waiting.has(userId);
      if (!(await left()).some(isDone)) return;
      await change((people) =>
        people.map((one) =>
          isDone(one) ? { ...one, companies: one.companies.filter((company) => company !== companyId) } : one,
        ),
      );
      // Nobody waits for it. What fails is done after the next start.
      signOutDone().catch(() => undefined);
    },
  };
}

export type Senders = ReturnType<typeof createSenders>;
