import * as v from 'valibot';
import { readJson } from '@/data/store/jsonText';
import type { GarvelApi } from '../api/garvelApi';
import type { KeyValueStore } from '../device/platform';
import { secureTokenStore, type TokenStore } from './tokenStore';

/** Uploads the changes and pictures of one user, in that user's name. */
export type Sender = Pick<GarvelApi, 'uploadOps' | 'uploadItemImage'>;

/** A user who signed out before all their changes were uploaded. */
export interface KeptSession {
  readonly userId: string;
  /** Ids of the companies in which changes of this user still wait for upload. */
  readonly companies: readonly string[];
}

const KEPT_KEY = 'sending';
const storedSessions = v.array(v.object({ userId: v.string(), companies: v.array(v.string()) }));

interface SendersOptions {
  readonly api: Sender & Pick<GarvelApi, 'me' | 'endSession'>;
  readonly tokens: TokenStore;
  /** The platform's secure store, because a kept session gives the same access as the current one. */
  readonly store: KeyValueStore;
  /** Creates a client for the same service with its own session. */
  readonly connect: (tokens: TokenStore, onSessionExpired: () => void) => GarvelApi;
}

/**
 * Provides the sessions for uploads. The session of a user who signs out is kept until all their changes are uploaded.
 */
export function createSenders({ api, tokens, store, connect }: SendersOptions) {
  const clients = new Map<string, GarvelApi>();
  let lastChange: Promise<unknown> = Promise.resolve();

  async function keptSessions(): Promise<readonly KeptSession[]> {
    const stored = v.safeParse(storedSessions, readJson(await store.get(KEPT_KEY)));
    return stored.success ? stored.output : [];
  }

  /** Changes the stored list. Changes run one after another, also those of several browser tabs. */
  function change(edit: (people: readonly KeptSession[]) => readonly KeptSession[]): Promise<void> {
    const write = async () => {
      const before = await keptSessions();
      const after = edit(before);
      if (after !== before) await store.set(KEPT_KEY, JSON.stringify(after));
    };
    const changed = lastChange.then(() => (store.exclusively ? store.exclusively(write) : write()));
    lastChange = changed.catch(() => undefined);
    return changed;
  }

  const tokensOf = (userId: string) => {
    const own = (key: string) => `${KEPT_KEY}.${userId}.${key}`;
    return secureTokenStore({
      exclusively: store.exclusively,
      get: (key) => store.get(own(key)),
      set: (key, value) => store.set(own(key), value),
      remove: (key) => store.remove(own(key)),
    });
  };

  /** Deletes a kept session, because it has ended or its user has signed in again. */
  async function drop(userId: string): Promise<void> {
    if (!(await keptSessions()).some((one) => one.userId === userId)) return;
    await change((people) => people.filter((one) => one.userId !== userId));
    clients.delete(userId);
    await tokensOf(userId).clear();
  }

  function clientOf(userId: string): GarvelApi {
    const client = clients.get(userId) ?? connect(tokensOf(userId), () => void drop(userId));
    clients.set(userId, client);
    return client;
  }

  /** Ends the kept sessions of all users who have nothing left to upload. */
  async function endFinishedSessions(): Promise<void> {
    for (const { userId, companies } of await keptSessions()) {
      if (companies.length > 0) continue;
      await clientOf(userId).logout();
      await drop(userId);
    }
  }

  /**
   * Id of the signed-in user. A session that was started by an earlier version of the app has no user id stored, so the
   * service is asked.
   */
  async function signedInUser(): Promise<string | null> {
    const storedUser = await tokens.readUser();
    if (storedUser || !(await tokens.readAccess())) return storedUser;
    await api.me();
    // The first request stores no user id if the access token was renewed during the request. The second request then
    // stores the id.
    if (!(await tokens.readUser())) await api.me();
    return tokens.readUser();
  }

  return {
    keptSessions,
    drop,

    /** Returns the calls that upload in this user's name, or null if the user has to sign in first. */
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

    /**
     * Signs the user out, but keeps their session on this device, so that their unsent changes can still be uploaded.
     */
    async keep(userId: string, companies: readonly string[]): Promise<void> {
      const [access, refresh] = [await tokens.readAccess(), await tokens.readRefresh()];
      if (access && refresh) {
        clients.delete(userId);
        await tokensOf(userId).write({ access, refresh });
        await change((people) => [...people.filter((one) => one.userId !== userId), { userId, companies }]);
      }
      await api.endSession();
    },

    endFinishedSessions,

    /**
     * Ends kept sessions that are no longer needed. `waiting` has the ids of all users with unsent changes in this
     * company.
     */
    async release(companyId: string, waiting: ReadonlySet<string>): Promise<void> {
      const isDone = ({ userId, companies }: KeptSession) => companies.includes(companyId) && !waiting.has(userId);
      if (!(await keptSessions()).some(isDone)) return;
      await change((people) =>
        people.map((one) =>
          isDone(one) ? { ...one, companies: one.companies.filter((company) => company !== companyId) } : one,
        ),
      );
      // Runs in the background. If it fails, it is repeated later.
      endFinishedSessions().catch(() => undefined);
    },
  };
}

export type Senders = ReturnType<typeof createSenders>;
