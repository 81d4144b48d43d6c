import type { KeyValueStore } from '../device/platform';

/** Stores the session's tokens for the REST client. */
export interface TokenStore {
  readAccess(): Promise<string | null>;
  readRefresh(): Promise<string | null>;
  write(tokens: { readonly access: string; readonly refresh: string }): Promise<void>;
  clear(): Promise<void>;
  /** Id of the user whom the tokens belong to. Null until the service has answered. */
  readUser(): Promise<string | null>;
  writeUser(userId: string | null): Promise<void>;
  /** The lock of the underlying store, if several browser tabs share it. */
  exclusively?: KeyValueStore['exclusively'];
}

export const ACCESS_TOKEN_KEY = 'access_token';
const REFRESH_TOKEN_KEY = 'refresh_token';
const USER_KEY = 'token_user';

export function secureTokenStore(store: KeyValueStore): TokenStore {
  return {
    exclusively: store.exclusively,
    readAccess: () => store.get(ACCESS_TOKEN_KEY),
    readRefresh: () => store.get(REFRESH_TOKEN_KEY),
    async write({ access, refresh }) {
      await store.set(ACCESS_TOKEN_KEY, access);
      await store.set(REFRESH_TOKEN_KEY, refresh);
    },
    async clear() {
      await store.remove(ACCESS_TOKEN_KEY);
      await store.remove(REFRESH_TOKEN_KEY);
      await store.remove(USER_KEY);
    },
    readUser: () => store.get(USER_KEY),
    writeUser: (userId) => (userId === null ? store.remove(USER_KEY) : store.set(USER_KEY, userId)),
  };
}

/** Keeps the tokens in memory only, for tools and tests. */
export class MemoryTokenStore implements TokenStore {
  private access: string | null = null;
  private refresh: string | null = null;
  private user: string | null = null;

  async readAccess() {
    return this.access;
  }

  async readRefresh() {
    return this.refresh;
  }

  async write(tokens: { readonly access: string; readonly refresh: string }) {
    this.access = tokens.access;
    this.refresh = tokens.refresh;
  }

  async readUser() {
    return this.user;
  }

  async writeUser(userId: string | null) {
    this.user = userId;
  }

  async clear() {
    this.access = null;
    this.refresh = null;
    this.user = null;
  }
}
