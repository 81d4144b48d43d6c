import type { ApiClient } from './client';

/** One changed row on its way to the service. */
export interface UploadOp {
  readonly op_id: string;
  readonly table: string;
  readonly op: 'PUT' | 'PATCH' | 'DELETE';
  readonly row_id: string;
  readonly hlc: string;
  readonly data: Readonly<Record<string, unknown>>;
}

/** What the sync client needs of the service. */
export const syncCalls = (client: ApiClient) => ({
  async issueSyncToken(companyId: string, deviceId: string) {
    const wire = await client.request<{ token: string; expires_at: string; powersync_url: string }>({
      method: 'POST',
      path: '/v1/sync/token',
      body: { company_id: companyId, device_id: deviceId },
    });
    return { token: wire.token, expiresAt: new Date(wire.expires_at), powersyncUrl: wire.powersync_url };
  },

  /**
   * By `syncedThrough` the service tells an edit that knew another device's from one that was made apart. With `as`, nobody
   * else who signs in meanwhile sends it in their name.
   */
  uploadOps: (
    companyId: string,
    deviceId: string,
    appVersion: string,
    ops: readonly UploadOp[],
    syncedThrough?: string | null,
    as?: string,
  ) =>
    client.request<{ applied: unknown; rejected: unknown }>({
      method: 'POST',
      path: '/v1/sync/upload',
      headers: { 'X-Company-Id': companyId, ...(syncedThrough && { 'X-Synced-Through': syncedThrough }) },
      body: { device_id: deviceId, app_version: appVersion, ops },
      as,
    }),
});
