import { v7 } from 'uuid';
import { type AppOptions, createApp } from '../app';
import { startSession, userOf } from '../auth/sessions';
import { userByEmail } from '../auth/users';
import { reportsInPlace } from '../reports/testing/reportsInPlace';
import { Store } from '../store/store';

interface Call {
  readonly body?: unknown;
  readonly token?: string;
  readonly headers?: Readonly<Record<string, string>>;
  /** IP address of the sender, if the test needs one. */
  readonly from?: string;
}

export interface Answer {
  readonly status: number;
  // biome-ignore lint/suspicious/noExplicitAny: tests read replies of every shape.
  readonly body: any;
}

/** The whole service without a network port. Its database is in memory, unless the test passes another store. */
export function openTestService({ store = new Store(':memory:'), reports = reportsInPlace(store) }: AppOptions = {}) {
  const app = createApp({ store, reports, inTest: true });

  async function call(method: string, path: string, { body, token, headers, from }: Call = {}): Promise<Answer> {
    const request = {
      method,
      headers: { ...headers, ...(token && { Authorization: `Bearer ${token}` }) },
      ...(body !== undefined && { body: typeof body === 'string' ? body : JSON.stringify(body) }),
    };
    const response = await app.request(`/v1${path}`, request, { incoming: { socket: { remoteAddress: from } } });
    const text = await response.text();
    return { status: response.status, body: text && JSON.parse(text) };
  }

  /** Adds a user, and gives an access token. Skips the password, since hashing one takes 0.1 s. */
  function signUp(email: string): string {
    const id = v7();
    store.run(`INSERT INTO users VALUES (?, ?, ?, 'seller', '', '')`, id, email, email);
    return startSession(store, id, testDevice).access_token;
  }

  /** Gives an access token for a user that exists already. */
  const signIn = (email: string) => startSession(store, userByEmail(store, email)?.id ?? '', testDevice).access_token;

  /** Gives an access token for the same user on another device. */
  function signInOn(deviceId: string, token: string): string {
    return startSession(store, userOf(store, token)?.id ?? '', { ...testDevice, device_id: deviceId }).access_token;
  }

  return { store, app, call, signUp, signIn, signInOn };
}

export const testDevice = { device_id: 'counter', platform: 'web', name: 'Counter' };
