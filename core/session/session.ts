import * as v from 'valibot';
import { createStore } from 'zustand/vanilla';
import { ApiError, SessionExpiredError } from '../api/errors';
import type { GarvelApi } from '../api/garvelApi';
import type { AccountType, DeviceInfo, Me, Membership } from '../api/records';
import type { KeyValueStore } from '../device/platform';
import { isAnythingUnsaved, mayDropUnsaved } from '../navigation/leaveQuestions';

/** A company that the user was removed from. */
interface FormerMembership extends Membership {
  /** How many of the user's changes there were not uploaded from this device. Absent until they are counted. */
  readonly unsent?: number;
}

interface StoredProfile extends Me {
  /** Stored only while the user has unsent changes in that company. */
  readonly removedFrom?: FormerMembership;
}

interface Session {
  readonly status: 'loading' | 'signedIn' | 'signedOut';
  /** Null unless signed in. */
  readonly me: Me | null;
  /** The service has not answered yet, so `me` is the profile stored on this device. */
  readonly offline: boolean;
  /** A company that was in the former profile but not in the new one: the user was removed from it. */
  readonly removedFrom: FormerMembership | null;
  /**
   * The user was removed from the company while they had unsaved input. The company's screens stay open for reading
   * until the user closes them.
   */
  readonly reading: boolean;
  /**
   * The session ended while the user had unsaved input. All pages are kept behind the sign-in page, so that the same
   * user can sign in again and go on.
   */
  readonly locked: boolean;
  /** The number of the user's unsent changes while the app asks whether to sign out anyway. Otherwise null. */
  readonly leaving: number | null;
}

export interface SessionState extends Session {
  signIn(credentials: { email: string; password: string }): Promise<void>;
  signUp(account: { email: string; password: string; name: string; accountType: AccountType }): Promise<void>;
  /** Asks for confirmation if there is unsaved input, and again if the user has unsent changes. */
  signOut(): Promise<void>;
  /** The user's answer to the question about unsent changes. */
  answerLeaving(yes: boolean): Promise<void>;
  /** Reloads the profile, e.g. after the user's memberships have changed. */
  refreshMe(): Promise<void>;
  /** Call it when the service or another browser tab has ended the session. */
  expire(): void;
  /** Closes the company that the user was removed from, and drops the unsaved input. */
  stopReading(): void;
}

type SessionApi = Pick<GarvelApi, 'login' | 'signup' | 'logout' | 'me'>;

/** The unsent changes of a user on this device, and how to sign out in spite of them. */
export interface UnsentWork {
  /**
   * The number of unsent changes by company. Empty if all are uploaded. With `patient`, it waits a moment for running
   * uploads.
   */
  unsentOf(me: Me, patient: boolean): Promise<ReadonlyMap<string, number>>;
  /** Signs the user out, but keeps their session on this device, so that their unsent changes can still be uploaded. */
  leave(userId: string, companies: readonly string[]): Promise<void>;
}
const noneUnsent: UnsentWork = { unsentOf: async () => new Map(), leave: async () => {} };

/** How long the app waits for the service at its start, before it opens with the stored profile. */
export const BOOT_WAIT_MS = 1500;

export const PROFILE_KEY = 'garvel.me.v1';

export const signedOut: Session = {
  status: 'signedOut',
  me: null,
  offline: false,
  removedFrom: null,
  reading: false,
  locked: false,
  leaving: null,
};

/** Finds a company that the user was removed from: it is in the former profile, but not in the new one. */
function removalIn(
  me: Me,
  former: StoredProfile | null,
  removedBefore: FormerMembership | null,
): Pick<Session, 'removedFrom'> {
  const isGone = ({ companyId }: Membership) =>
    me.memberships.every((membership) => membership.companyId !== companyId);
  const known = former?.user.id === me.user.id ? [...former.memberships, former.removedFrom] : [];
  return { removedFrom: [...known, removedBefore].find((one) => one && isGone(one)) ?? null };
}

const storedMembership = v.object({
  orgId: v.string(),
  companyId: v.string(),
  companyName: v.string(),
  role: v.string(),
  customRoleId: v.optional(v.string()),
});
const storedProfile = v.object({
  user: v.object({ id: v.string(), email: v.string(), name: v.string(), accountType: v.string() }),
  memberships: v.array(storedMembership),
  removedFrom: v.optional(v.object({ ...storedMembership.entries, unsent: v.number() })),
});

/**
 * Stores the profile on this device. Writes run one after another: a sign-out could otherwise remove the profile before
 * an earlier write stores it.
 */
function profileCache(store: KeyValueStore) {
  let lastWrite: Promise<unknown> = Promise.resolve();
  // An error is ignored: the stored profile is mainly needed to start the app without a network.
  const inTurn = (write: () => Promise<void>) => {
    lastWrite = lastWrite.then(write).catch(() => undefined);
    return lastWrite;
  };
  async function read(): Promise<StoredProfile | null> {
    try {
      return v.parse(storedProfile, JSON.parse((await store.get(PROFILE_KEY)) ?? 'null'));
    } catch {
      return null;
    }
  }
  return {
    read,
    write: (me: StoredProfile) =>
      inTurn(async () => {
        const stored = await read();
        // Removes the former user's profile first. Other browser tabs watch for this removal, which tells them that
        // another user has signed in.
        if (stored && stored.user.id !== me.user.id) await store.remove(PROFILE_KEY);
        await store.set(PROFILE_KEY, JSON.stringify(me));
      }),
    remove: () => inTurn(() => store.remove(PROFILE_KEY)),
  };
}

const isRefused = (error: unknown) =>
  error instanceof SessionExpiredError || (error instanceof ApiError && error.status === 401);

/**
 * Returns the membership of the chosen company, or else of the user's only company. After the user was removed from a
 * company (`removedFrom`), the only company left is not chosen automatically.
 */
export function currentMembership(
  me: Me | null,
  companyId: string | null,
  removedFrom: Membership | null = null,
): Membership | null {
  const memberships = me?.memberships ?? [];
  const only = memberships.length === 1 && removedFrom === null ? memberships[0] : undefined;
  return memberships.find((membership) => membership.companyId === companyId) ?? only ?? null;
}

/** Stores who is signed in. */
export function createSessionStore(
  api: SessionApi,
  keyValueStore: KeyValueStore,
  device: () => Promise<DeviceInfo>,
  hasToken: () => Promise<boolean>,
  { unsentOf, leave }: UnsentWork = noneUnsent,
  bootWaitMs = BOOT_WAIT_MS,
) {
  const cache = profileCache(keyValueStore);
  /**
   * A number that changes whenever a session begins or ends. A profile that was requested during an earlier session is
   * ignored.
   */
  let session = 0;

  const store = createStore<SessionState>()((set, get) => {
    async function loadProfile() {
      const sessionAtRequest = session;
      const me = await api.me();
      if (sessionAtRequest !== session) return;
      const { me: former, removedFrom, locked } = get();
      // Stays locked if another user has signed in, e.g. in another browser tab: the pages here still contain the input
      // of the former user.
      if (locked && me.user.id !== former?.user.id) return;
      set({ status: 'signedIn', me, offline: false, locked: false, ...removalIn(me, former, removedFrom) });
      await keepProfile(me);
    }

    /** Whether the user whose session had ended has signed in again. Nobody else may see their unsaved input. */
    const isSameUser = async ({ locked, me }: Session) => locked && (await api.me()).user.id === me?.user.id;

    async function enter(login: (device: DeviceInfo) => Promise<unknown>) {
      await login(await device());
      // The stored tokens belong to the new user now. The former user's profile must not be shown or stored any more.
      session += 1;
      if (!(await isSameUser(get()))) {
        set(signedOut);
        await cache.remove();
      }
      await loadProfile();
    }

    async function endSession(unsent: ReadonlyMap<string, number>) {
      const { me } = get();
      if (me && unsent.size > 0) await leave(me.user.id, [...unsent.keys()]);
      else await api.logout();
      session += 1;
      await cache.remove();
      set(signedOut);
    }

    return {
      ...signedOut,
      status: 'loading',
      signIn: (credentials) => enter((device) => api.login({ ...credentials, device })),
      signUp: (account) => enter((device) => api.signup({ ...account, device })),
      refreshMe: loadProfile,
      expire() {
        session += 1;
        set(get().me && isAnythingUnsaved() ? { locked: true } : signedOut);
      },
      stopReading: () => set({ reading: false }),
      async signOut() {
        if (!(await mayDropUnsaved())) return;
        const { me, locked } = get();
        // Does not call `logout`, because this user's session has ended already. Another user may have signed in since,
        // in another browser tab, and `logout` would end that user's session.
        if (locked) return set(signedOut);
        const unsent = me ? await unsentOf(me, true) : new Map<string, number>();
        if (unsent.size === 0) return endSession(unsent);
        set({ leaving: [...unsent.values()].reduce((all, one) => all + one, 0) });
      },
      async answerLeaving(yes) {
        const { me } = get();
        // Counts the unsent changes again, since more may have been uploaded while the question was open.
        if (yes && me) await endSession(await unsentOf(me, false));
        else set({ leaving: null });
      },
    };
  });

  /**
   * Stores the profile on this device. If the user was removed from a company, first counts their unsent changes there.
   * While there are some, the company is stored, too, so that the user also reads of them after a restart.
   */
  async function keepProfile(me: Me) {
    const { removedFrom: former } = store.getState();
    if (!former) return cache.write(me);
    const unsent = (await unsentOf({ ...me, memberships: [former] }, false)).get(former.companyId) ?? 0;
    // The user may have signed out, or been added again, while the changes were counted.
    if (store.getState().me !== me) return;
    const removedFrom = { ...former, unsent };
    store.setState({ removedFrom });
    await cache.write({ ...me, ...(unsent > 0 && { removedFrom }) });
  }

  /**
   * Whether the app is still waiting for the service's first answer. Once the user has signed in or out, a late answer
   * must not replace the state.
   */
  const isBooting = () => {
    const { status, offline } = store.getState();
    return session === 0 && (status === 'loading' || (status === 'signedIn' && offline));
  };

  /**
   * Opens the app with the stored profile, unless the service has answered or the user has signed in or out meanwhile.
   */
  async function openOffline() {
    const stored = await cache.read();
    if (stored && isBooting() && store.getState().status === 'loading') {
      const { removedFrom = null, ...me } = stored;
      store.setState({ status: 'signedIn', me, offline: true, removedFrom });
    }
  }

  async function boot() {
    // If the secure store cannot be read, the user may still be signed in.
    if (!(await hasToken().catch(() => true))) {
      if (isBooting()) store.setState(signedOut);
      return;
    }
    const offlineTimer = setTimeout(openOffline, bootWaitMs);
    try {
      const [me, stored] = await Promise.all([api.me(), cache.read()]);
      if (!isBooting()) return;
      const { me: former, removedFrom } = store.getState();
      store.setState({ status: 'signedIn', me, offline: false, ...removalIn(me, former ?? stored, removedFrom) });
      await keepProfile(me);
    } catch (error) {
      if (!isRefused(error)) await openOffline();
      if (!isBooting() || (!isRefused(error) && store.getState().status === 'signedIn')) return;
      store.setState(signedOut);
      if (isRefused(error)) await cache.remove();
    } finally {
      clearTimeout(offlineTimer);
    }
  }

  void boot();
  return store;
}
