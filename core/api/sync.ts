import type { SyncedRow } from '@/data/store/syncedThrough';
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

interface WireToken {
  readonly token: string;
  readonly expires_at: string;
  readonly powersync_url: string;
}

interface WireForgotten {
  readonly forgotten_after: number;
}

interface SyncToken {
  readonly token: string;
  readonly expiresAt: Date;
  readonly powersyncUrl: string;
}

/** Comes in place of a token: the service has lost what this device knows beyond that operation. */
interface Forgotten {
  readonly forgottenAfter: number;
}

/** What the sync client needs of the service. */
export const syncCalls = (client: ApiClient) => ({
  async issueSyncToken(companyId: string, deviceId: string, position: number): Promise<SyncToken | Forgotten> {
    const wire = await client.request<WireToken | WireForgotten>({
      method: 'POST',
      path: '/v1/sync/token',
      body: { company_id: companyId, device_id: deviceId, position },
    });
    if ('forgotten_after' in wire) return { forgottenAfter: wire.forgotten_after };
    return { token: wire.token, expiresAt: new Date(wire.expires_at), powersyncUrl: wire.powersync_url };
  },

  giveBack: (companyId: string, deviceId: string, position: number, rows: readonly SyncedRow[]) =>
    client.request({
      method: 'POST',
      path: '/v1/sync/give-back',
      headers: { 'X-Company-Id': companyId, 'X-Synced-Through': `${position}` },
      body: {
        device_id: deviceId,
        ops: rows.map(({ op, table, id, data }) => ({ op_id: op, table, op: 'PUT', row_id: id, hlc: '', data })),
      },
    }),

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
