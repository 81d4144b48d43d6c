import * as v from 'valibot';
import { createStore } from 'zustand/vanilla';
import { ApiError, SessionExpiredError } from '../api/errors';
import type { GarvelApi } from '../api/garvelApi';
import type { AccountType, DeviceInfo, Me, Membership } from '../api/records';
import type { KeyValueStore } from '../device/platform';
import { isAnythingUnsaved, mayDropUnsaved } from '../navigation/leaveQuestions';

interface Session {
  readonly status: 'loading' | 'signedIn' | 'signedOut';
  /** Null unless signed in. */
  readonly me: Me | null;
  /** The profile is the one kept on the device, because the service has not answered. */
  readonly offline: boolean;
  /** The company that the user was removed from while this app knew them as its member. */
  readonly removedFrom: Membership | null;
  /** They were typing then: that company's screens stay until they have read it and close it. */
  readonly reading: boolean;
  /** The session has ended while they were typing: all pages wait behind the sign-in until they are back. */
  readonly locked: boolean;
  /** How much of their work has not been sent, while the user is asked whether to sign out all the same. */
  readonly leaving: number | null;
}

export interface SessionState extends Session {
  signIn(credentials: { email: string; password: string }): Promise<void>;
  signUp(account: { email: string; password: string; name: string; accountType: AccountType }): Promise<void>;
  /** Asks first where something was typed and not saved, then where something of the user's has not been sent. */
  signOut(): Promise<void>;
  /** The answer to the second question. */
  answerLeaving(yes: boolean): Promise<void>;
  /** Reloads the profile, after the user's memberships have changed. */
  refreshMe(): Promise<void>;
  /** The service, or another page of the same browser, has ended the session. */
  expire(): void;
  /** Closes the company that the user was removed from, with all that they had typed. */
  stopReading(): void;
}

type SessionApi = Pick<GarvelApi, 'login' | 'signup' | 'logout' | 'me'>;

/** What of a user's work waits on this device, and what becomes of it when they sign out. */
export interface UnsentWork {
  /** By company; empty when all has been sent. With `patient`, what is on its way gets the time to arrive. */
  unsentOf(me: Me, patient: boolean): Promise<ReadonlyMap<string, number>>;
  /** Ends the session for everything but sending. */
  leave(userId: string, companies: readonly string[]): Promise<void>;
}
const noneUnsent: UnsentWork = { unsentOf: async () => new Map(), leave: async () => {} };

/** How long the start waits for the service before it opens with the profile kept on the device. */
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

/** What a new profile says beside itself: a membership that the former one still had was taken away. */
function removalIn(me: Me, former: Me | null, known: Membership | null): Pick<Session, 'removedFrom'> {
  const isGone = ({ companyId }: Membership) =>
    me.memberships.every((membership) => membership.companyId !== companyId);
  const before = former?.user.id === me.user.id ? former.memberships : [];
  return { removedFrom: [...before, ...(known ? [known] : [])].find(isGone) ?? null };
}

const storedProfile = v.object({
  user: v.object({ id: v.string(), email: v.string(), name: v.string(), accountType: v.string() }),
  memberships: v.array(
    v.object({
      orgId: v.string(),
      companyId: v.string(),
      companyName: v.string(),
      role: v.string(),
      customRoleId: v.optional(v.string()),
    }),
  ),
});

/** The profile kept on the device. Its writes follow each other, or a sign-out's removal could land before them. */
function profileCache(store: KeyValueStore) {
  let last: Promise<unknown> = Promise.resolve();
  // A profile that could not be kept only costs the next offline start.
  const inTurn = (write: () => Promise<void>) => {
    last = last.then(write).catch(() => undefined);
    return last;
  };
  async function read(): Promise<Me | null> {
    try {
      return v.parse(storedProfile, JSON.parse((await store.get(PROFILE_KEY)) ?? 'null'));
    } catch {
      return null;
    }
  }
  return {
    read,
    write: (me: Me) =>
      inTurn(async () => {
        const kept = await read();
        // By its removal the other pages of a browser learn that its user works there no more.
        if (kept && kept.user.id !== me.user.id) await store.remove(PROFILE_KEY);
        await store.set(PROFILE_KEY, JSON.stringify(me));
      }),
    remove: () => inTurn(() => store.remove(PROFILE_KEY)),
  };
}

const isRefused = (error: unknown) =>
  error instanceof SessionExpiredError || (error instanceof ApiError && error.status === 401);

/**
 * The chosen company, or the only one. Whoever was removed from one chooses anew, where they are told of it: they would else
 * find themselves in other books without a word.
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

/** Knows whether a user is signed in, and who. */
export function createSessionStore(
  api: SessionApi,
  keyValueStore: KeyValueStore,
  device: () => Promise<DeviceInfo>,
  hasToken: () => Promise<boolean>,
  { unsentOf, leave }: UnsentWork = noneUnsent,
  bootWaitMs = BOOT_WAIT_MS,
) {
  const cache = profileCache(keyValueStore);
  /** Counts the sessions of this run: a profile that was asked for in one of them says nothing about the next. */
  let session = 0;

  const store = createStore<SessionState>()((set, get) => {
    async function loadProfile() {
      const asked = session;
      const me = await api.me();
      if (asked !== session) return;
      const { me: former, removedFrom, locked } = get();
      // Another page of the browser has signed in somebody else: what waits here is none of theirs.
      if (locked && me.user.id !== former?.user.id) return;
      set({ status: 'signedIn', me, offline: false, locked: false, ...removalIn(me, former, removedFrom) });
      await cache.write(me);
    }

    /** Whoever was locked out has signed in again. Nobody else may find what they had typed. */
    const isBack = async ({ locked, me }: Session) => locked && (await api.me()).user.id === me?.user.id;

    async function enter(login: (device: DeviceInfo) => Promise<unknown>) {
      await login(await device());
      // The tokens are the new user's from here on. Nothing may show or keep the former one's name over them.
      session += 1;
      if (!(await isBack(get()))) {
        set(signedOut);
        await cache.remove();
      }
      await loadProfile();
    }

    async function end(unsent: ReadonlyMap<string, number>) {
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
        // Theirs is over. In another tab somebody else's may have begun.
        if (locked) return set(signedOut);
        const unsent = me ? await unsentOf(me, true) : new Map<string, number>();
        if (unsent.size === 0) return end(unsent);
        set({ leaving: [...unsent.values()].reduce((all, one) => all + one, 0) });
      },
      async answerLeaving(yes) {
        const { me } = get();
        // Some of it may have been sent while the question stood.
        if (yes && me) await end(await unsentOf(me, false));
        else set({ leaving: null });
      },
    };
  });

  /** Still what the start itself has shown: as soon as the user does something, that holds instead. */
  const isBooting = () => {
    const { status, offline } = store.getState();
    return session === 0 && (status === 'loading' || (status === 'signedIn' && offline));
  };

  /** Opens with the profile kept on the device, unless the start has come to something meanwhile. */
  async function openOffline() {
    const me = await cache.read();
    if (me && isBooting() && store.getState().status === 'loading') {
      store.setState({ status: 'signedIn', me, offline: true });
    }
  }

  async function boot() {
    // A secure store that fails for a moment is no reason to sign anybody out.
    if (!(await hasToken().catch(() => true))) {
      if (isBooting()) store.setState(signedOut);
      return;
    }
    const wait = setTimeout(openOffline, bootWaitMs);
    try {
      const [me, kept] = await Promise.all([api.me(), cache.read()]);
      if (!isBooting()) return;
      const { me: former, removedFrom } = store.getState();
      store.setState({ status: 'signedIn', me, offline: false, ...removalIn(me, former ?? kept, removedFrom) });
      await cache.write(me);
    } catch (error) {
      if (!isRefused(error)) await openOffline();
      if (!isBooting() || (!isRefused(error) && store.getState().status === 'signedIn')) return;
      store.setState(signedOut);
      if (isRefused(error)) await cache.remove();
    } finally {
      clearTimeout(wait);
    }
  }

  void boot();
  return store;
}
