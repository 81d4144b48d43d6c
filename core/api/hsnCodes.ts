/*
 * Searches the service's list of HSN codes, page by page, and returns its answer without
 * conversion.
 */
import { queryString } from './apiPath';
import type { ApiClient } from './client';

/** A code for goods (`kind` "hsn") or for services ("sac"). */
export interface HsnCode {
  readonly kind: string;
  readonly code: string;
  readonly description: string;
}

interface HsnFilter {
  readonly kind?: string;
  readonly limit?: number;
  readonly offset?: number;
}

export const hsnCalls = (client: ApiClient) => ({
  // A blank text is left out of the query: "  " requests `/v1/hsn-codes`. An `offset` of 0 is
  // still sent.
  searchHsnCodes: (text: string, { kind, limit, offset }: HsnFilter = {}) =>
    client.request<{ items: readonly HsnCode[]; total: number }>({
      method: 'GET',
      path: `/v1/hsn-codes${queryString({ q: text.trim(), kind, limit, offset })}`,
    }),
});
