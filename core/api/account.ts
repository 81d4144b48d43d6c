import { queryString } from './apiPath';
import type { ApiClient } from './client';
import { type AccountType, type DeviceInfo, deviceToWire, toMe, type WireMe, type WireTokens } from './records';

/** The service's answer to the check for updates, with the service's own field names. */
export interface AppUpdateInfo {
  readonly latest: string;
  readonly update_available: boolean;
  readonly required: boolean;
  readonly required_by: string | null;
  readonly min_version: string;
  readonly download_url: string;
  readonly notes: string;
}

interface Credentials {
  readonly email: string;
  readonly password: string;
  readonly device: DeviceInfo;
}

interface SignUp extends Credentials {
  readonly name: string;
  readonly accountType: AccountType;
}

/** How long signing out waits for the service. On a dead connection, the request could take minutes. */
const SIGN_OUT_WAIT_MS = 3000;

function waitAtMost(timeoutMs: number, work: Promise<unknown>): Promise<unknown> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(resolve, timeoutMs);
    work.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}

/** Calls for signing in, the user's account and the app itself. */
export const accountCalls = (client: ApiClient) => {
  const signIn = async (call: string, body: object) =>
    client.startSession(await client.request<WireTokens>({ method: 'POST', path: `/v1/auth/${call}`, body }));

  return {
    signup: ({ email, password, name, accountType, device }: SignUp) =>
      signIn('signup', { email, password, name, account_type: accountType, device: deviceToWire(device) }),

    login: ({ email, password, device }: Credentials) =>
      signIn('login', { email, password, device: deviceToWire(device) }),

    loginWithGoogle: (input: { idToken: string; accountType?: AccountType; device: DeviceInfo }) =>
      signIn('google', {
        id_token: input.idToken,
        account_type: input.accountType,
        device: deviceToWire(input.device),
      }),

    /** Ends the session on this device, and if possible also at the service. */
    async logout() {
      const endAtService = async () => {
        if (!(await client.refreshToken())) return;
        const body = async () => ({ refresh_token: await client.refreshToken() });
        await client.request({ method: 'POST', path: '/v1/auth/logout', body });
      };
      try {
        await waitAtMost(SIGN_OUT_WAIT_MS, endAtService());
      } catch {
        // The service could not be told of the sign-out, e.g. without a network. It ends the session itself when the
        // session expires.
      } finally {
        await client.endSession();
      }
    },

    me: () => client.identify(async () => toMe(await client.request<WireMe>({ method: 'GET', path: '/v1/auth/me' }))),

    forgotPassword: (email: string) =>
      client.request({ method: 'POST', path: '/v1/auth/password/forgot', body: { email } }),

    resetPassword: (body: { email: string; code: string; password: string }) =>
      client.request({ method: 'POST', path: '/v1/auth/password/reset', body }),

    getAppUpdate: (platform: string, version: string) =>
      client.request<AppUpdateInfo>({ method: 'GET', path: `/v1/app/update${queryString({ platform, version })}` }),

    async appConfig() {
      const config = await client.request<{ signup_open: boolean }>({ method: 'GET', path: '/v1/app/config' });
      return { signupOpen: config.signup_open };
    },

    async siteName(host: string): Promise<string | null> {
      try {
        const site = await client.request<{ org_name: string }>({
          method: 'GET',
          path: `/v1/site${queryString({ host })}`,
        });
        return site.org_name;
      } catch {
        return null;
      }
    },

    async reachable(): Promise<boolean> {
      try {
        await client.request({ method: 'GET', path: '/v1/healthz' });
        return true;
      } catch {
        return false;
      }
    },
  };
};
