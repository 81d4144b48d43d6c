import type { SyncedRow } from '@/data/store/syncedThrough';
import type { ApiClient } from './client';

/** A change to one row, as it is uploaded. */
export interface UploadOp {
  readonly op_id: string;
  readonly table: string;
  readonly op: 'PUT' | 'PATCH' | 'DELETE';
  readonly row_id: string;
  readonly hlc: string;
  readonly data: Readonly<Record<string, unknown>>;
}

interface WireToken {
  readonly token: string;
  readonly expires_at: string;
  readonly powersync_url: string;
}

export const syncCalls = (client: ApiClient) => ({
  /**
   * Gets a token for the sync client. Returns `forgottenAfter` instead if this device must first upload data that the
   * service has lost.
   */
  async issueSyncToken(companyId: string, deviceId: string, position: number) {
    const wire = await client.request<WireToken | { forgotten_after: number }>({
      method: 'POST',
      path: '/v1/sync/token',
      body: { company_id: companyId, device_id: deviceId, position },
    });
    if ('forgotten_after' in wire) return { forgottenAfter: wire.forgotten_after };
    return { token: wire.token, expiresAt: new Date(wire.expires_at), powersyncUrl: wire.powersync_url };
  },

  /** Uploads rows that the service may have lost because its data was restored from an older copy. */
  uploadAfterRestore: (companyId: string, deviceId: string, position: number, rows: readonly SyncedRow[]) =>
    client.request({
      method: 'POST',
      path: '/v1/sync/give-back',
      headers: { 'X-Company-Id': companyId, 'X-Synced-Through': `${position}` },
      body: {
        device_id: deviceId,
        ops: rows.map(({ op, table, id, data }) => ({ op_id: op, table, op: 'PUT', row_id: id, hlc: '', data })),
      },
    }),

  /** `syncedThrough` is the last server change that this device had applied when the user made the changes in `ops`. */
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
