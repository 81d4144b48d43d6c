import { type ApiClient, CLIENT_ERRORS_PATH } from './client';
import { ApiError } from './errors';

/** An error or warning of the app, as it is reported to the service. */
export interface ClientErrorEntry {
  readonly at: string;
  readonly level: 'error' | 'warn';
  readonly source: string;
  readonly message: string;
  readonly detail?: string;
  readonly platform: string;
  readonly app_version: string;
  readonly device_id?: string;
  readonly company_id?: string;
  readonly count: number;
}

export const diagnosticsCalls = (client: ApiClient) => ({
  /** Resolves to "off" if the service accepts no error reports. */
  async reportClientErrors(entries: readonly ClientErrorEntry[]): Promise<'ok' | 'off'> {
    try {
      await client.request({ method: 'POST', path: CLIENT_ERRORS_PATH, body: { entries } });
      return 'ok';
    } catch (error) {
      if (error instanceof ApiError && error.status === 404) return 'off';
      throw error;
    }
  },
});
