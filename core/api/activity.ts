/*
 * Reads the activity log of a company from the service. `listActivity` turns the filter into a
 * query string, sends the request through the client, and converts each entry from the service's
 * field names to those of the app.
 */
import { apiPath, queryString } from './apiPath';
import type { ApiClient } from './client';

/** An entry of the activity log: who did what to which row. */
export interface ActivityEntry {
  readonly id: string;
  readonly at: Date;
  readonly userId: string | null;
  readonly userName: string;
  readonly action: string;
  readonly table: string;
  readonly rowId: string;
  readonly before: Readonly<Record<string, unknown>> | null;
  readonly after: Readonly<Record<string, unknown>> | null;
}

interface WireEntry {
  readonly id: string;
  readonly at: string;
  readonly user_id?: string | null;
  readonly user_name: string;
  readonly action: string;
  readonly table: string;
  readonly row_id: string;
  readonly before?: Readonly<Record<string, unknown>> | null;
  readonly after?: Readonly<Record<string, unknown>> | null;
}

/**
 * Optional fields that the service leaves out become null, so readers of an entry have a single
 * case for "no value". The time becomes a `Date`.
 */
export const toActivityEntry = (wire: WireEntry): ActivityEntry => ({
  id: wire.id,
  at: new Date(wire.at),
  userId: wire.user_id ?? null,
  userName: wire.user_name,
  action: wire.action,
  table: wire.table,
  rowId: wire.row_id,
  before: wire.before ?? null,
  after: wire.after ?? null,
});

interface ActivityFilter {
  readonly userId?: string | null;
  readonly rowId?: string | null;
  readonly kind?: string | null;
  /** The `nextBefore` of the previous page. */
  readonly before?: string | null;
  readonly limit?: number | null;
}

export const activityCalls = (client: ApiClient) => ({
  async listActivity(companyId: string, { userId, rowId, kind, before, limit }: ActivityFilter = {}) {
    // Filters that are null or undefined are left out: `{ rowId: 'r1', limit: 8 }` gives
    // `?row_id=r1&limit=8`.
    const filter = queryString({ user_id: userId, row_id: rowId, kind, before, limit });
    const page = await client.request<{ items: WireEntry[]; next_before?: string | null }>({
      method: 'GET',
      path: apiPath`/v1/companies/${companyId}/activity` + filter,
    });
    // To read on, a caller passes `nextBefore` as `before` in its next call, until it is null.
    return { items: page.items.map(toActivityEntry), nextBefore: page.next_before ?? null };
  },
});
