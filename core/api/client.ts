import type { FetchResponse, PlatformFetch } from '../device/platform';
import type { TokenStore } from '../session/tokenStore';
import { ApiError, NetworkError, SessionExpiredError } from './errors';
import { type TokenPair, toTokenPair, type WireTokens } from './records';

export interface UpdateRequiredInfo {
  readonly minVersion?: string;
  readonly downloadUrl?: string;
}

export interface ServerErrorInfo {
  readonly method: string;
  readonly path: string;
  readonly status: number;
  readonly code?: string;
  readonly requestId: string | null;
}

export interface ApiOptions {
  readonly baseUrl: string;
  readonly fetch: PlatformFetch;
  readonly tokens: TokenStore;
  readonly appVersion?: string;
  /**
   * The name that the service uses for this platform, e.g. "windows". If absent, requests have no headers about the
   * app.
   */
  readonly appPlatform?: string;
  onSessionExpired?(): void;
  onServerError?(info: ServerErrorInfo): void;
  onUpdateRequired?(info: UpdateRequiredInfo): void;
}

export interface ApiRequest {
  readonly method: 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';
  /** Includes the query string. */
  readonly path: string;
  /** Sent as JSON. A function is called again when the request is repeated, so that it can send a renewed token. */
  readonly body?: object | (() => Promise<object>);
  readonly raw?: { readonly data: Uint8Array<ArrayBuffer>; readonly contentType: string };
  readonly headers?: Readonly<Record<string, string>>;
  /** Sent without an access token. */
  readonly public?: boolean;
  /** Id of a user. The request fails unless this user is signed in. */
  readonly as?: string;
}

export const PUBLIC_PATHS: readonly string[] = [
  '/v1/auth/signup',
  '/v1/auth/login',
  '/v1/auth/google',
  '/v1/auth/refresh',
  '/v1/auth/password/forgot',
  '/v1/auth/password/reset',
  '/v1/healthz',
];

export const CLIENT_ERRORS_PATH = '/v1/diagnostics/client-errors';

/** Turns a failed connection into a `NetworkError`, also if it breaks while the response is read. */
async function transport<T>({ method, path }: ApiRequest, work: () => Promise<T>): Promise<T> {
  try {
    return await work();
  } catch (error) {
    throw new NetworkError(`${method} ${path} failed: ${error}`, { cause: error });
  }
}

async function read<T>(call: ApiRequest, response: FetchResponse): Promise<T> {
  const text = await transport(call, () => response.text());
  if (!response.ok) throw ApiError.fromBody(response.status, text);
  return (text === '' ? undefined : JSON.parse(text)) as T;
}

/**
 * Sends requests to the service with their headers and tokens, and turns failures into typed errors. An expired access
 * token is renewed once for all waiting requests.
 */
export class ApiClient {
  readonly baseUrl: string;
  private readonly options: ApiOptions;
  private inflight: Promise<boolean> | null = null;
  /**
   * The number of sign-ins and sign-outs so far. If it has changed during a request, the session that made the request
   * is over.
   */
  private session = 0;
  private lastChange: Promise<unknown> = Promise.resolve();

  constructor(options: ApiOptions) {
    this.options = options;
    this.baseUrl = options.baseUrl.replace(/\/+$/, '');
  }

  async request<T = void>(call: ApiRequest): Promise<T> {
    const response = await this.exchange(call, !call.public && !PUBLIC_PATHS.includes(call.path));
    try {
      return await read<T>(call, response);
    } catch (error) {
      if (error instanceof ApiError) this.reportFailure(call, error, response);
      throw error;
    }
  }

  async requestBytes(call: ApiRequest): Promise<Uint8Array<ArrayBuffer>> {
    const response = await this.exchange(call, true);
    if (!response.ok) return read(call, response);
    const { arrayBuffer } = response;
    if (!arrayBuffer) throw new Error('this platform fetch cannot read a binary body');
    return new Uint8Array(await transport(call, () => arrayBuffer.call(response)));
  }

  async send(call: ApiRequest, authorise: boolean): Promise<FetchResponse> {
    const { appPlatform, appVersion = 'dev', fetch, tokens } = this.options;
    const headers: Record<string, string> = { Accept: 'application/json', ...call.headers };
    if (appPlatform) Object.assign(headers, { 'X-App-Platform': appPlatform, 'X-App-Version': appVersion });
    if (call.body) headers['Content-Type'] = 'application/json';
    else if (call.raw) headers['Content-Type'] = call.raw.contentType;

    const access = authorise ? await tokens.readAccess() : null;
    // Reads the token before the user id. In the other order, another user could sign in between the two, and their
    // token would be sent.
    if (call.as !== undefined && (await tokens.readUser()) !== call.as) throw new SessionExpiredError();
    if (access) headers.Authorization = `Bearer ${access}`;

    const json = typeof call.body === 'function' ? await call.body() : call.body;
    const body = json ? JSON.stringify(json) : call.raw?.data;
    const init = { method: call.method, headers, ...(body && { body }) };
    return transport(call, () => fetch(this.baseUrl + call.path, init));
  }

  /** Gets new tokens for the refresh token. Resolves to false if the session is over. */
  async refresh(): Promise<boolean> {
    const { tokens } = this.options;
    const storedToken = await tokens.readRefresh();
    if (!storedToken) return false;
    const renew = async () => {
      const latest = await tokens.readRefresh();
      // Another browser tab may have renewed the session. Using the old refresh token again could end the session in
      // every tab.
      return latest === storedToken ? this.exchangeToken(storedToken) : latest !== null;
    };
    return tokens.exclusively ? tokens.exclusively(renew) : renew();
  }

  private async exchangeToken(sentToken: string): Promise<boolean> {
    const { tokens, onSessionExpired, onUpdateRequired } = this.options;
    const call: ApiRequest = { method: 'POST', path: '/v1/auth/refresh', body: { refresh_token: sentToken } };
    const response = await this.send(call, false);
    if (response.status === 426) {
      const error = ApiError.fromBody(426, await transport(call, () => response.text()));
      onUpdateRequired?.({ minVersion: error.minVersion, downloadUrl: error.downloadUrl });
      throw error;
    }
    const renewed = response.status === 401 ? null : await read<WireTokens>(call, response);

    return this.changeTokens(async () => {
      // If the user has signed out during the request, or another user has signed in, the stored tokens must stay as
      // they are.
      if ((await tokens.readRefresh()) !== sentToken) return false;
      // Only status 401 ends the session: `renewed` is then null. After an empty response it is undefined, so
      // `storeTokens` throws an error, and the stored tokens stay as they are.
      if (renewed !== null) {
        await this.storeTokens(renewed);
        return true;
      }
      await tokens.clear();
      onSessionExpired?.();
      return false;
    });
  }

  async storeTokens(reply: WireTokens): Promise<TokenPair> {
    const pair = toTokenPair(reply);
    await this.options.tokens.write({ access: pair.accessToken, refresh: pair.refreshToken });
    return pair;
  }

  startSession(reply: WireTokens): Promise<TokenPair> {
    this.leaveSession();
    return this.changeTokens(async () => {
      await this.options.tokens.writeUser(null);
      return this.storeTokens(reply);
    });
  }

  endSession(): Promise<void> {
    this.leaveSession();
    return this.changeTokens(() => this.options.tokens.clear());
  }

  /** Loads the profile, and stores the user's id with the tokens, unless the tokens have changed during the request. */
  async identify<T extends { readonly user: { readonly id: string } }>(loadProfile: () => Promise<T>): Promise<T> {
    const { tokens } = this.options;
    const access = await tokens.readAccess();
    const me = await loadProfile();
    await this.changeTokens(async () => {
      if (access !== null && (await tokens.readAccess()) === access) await tokens.writeUser(me.user.id);
    });
    return me;
  }

  refreshToken(): Promise<string | null> {
    return this.options.tokens.readRefresh();
  }

  private leaveSession() {
    this.session += 1;
    this.inflight = null;
  }

  /**
   * Runs changes of the tokens one after another. Otherwise a renewal could write its new tokens right after a
   * sign-out, and so undo the sign-out.
   */
  private changeTokens<T>(change: () => Promise<T>): Promise<T> {
    const changed = this.lastChange.then(change);
    this.lastChange = changed.catch(() => undefined);
    return changed;
  }

  private async exchange(call: ApiRequest, authorise: boolean): Promise<FetchResponse> {
    const { session } = this;
    const response = await this.send(call, authorise);
    if (response.status !== 401 || !authorise) return response;

    // The request of one user must not be repeated with the next user's token.
    const renewed = session === this.session && (await this.renew());
    if (!renewed || session !== this.session) throw new SessionExpiredError();
    return this.send(call, true);
  }

  private renew(): Promise<boolean> {
    if (this.inflight !== null) return this.inflight;
    const renewal = this.refresh().finally(() => {
      if (this.inflight === renewal) this.inflight = null;
    });
    this.inflight = renewal;
    return renewal;
  }

  private reportFailure({ method, path }: ApiRequest, error: ApiError, response: FetchResponse) {
    const { status, code, minVersion, downloadUrl } = error;
    if (status === 426) this.options.onUpdateRequired?.({ minVersion, downloadUrl });
    // A failed error report is not reported, since each report would cause the next one.
    if (status < 500 || path === CLIENT_ERRORS_PATH) return;
    const requestId = response.headers.get('X-Request-Id');
    this.options.onServerError?.({ method, path, status, code, requestId });
  }
}
