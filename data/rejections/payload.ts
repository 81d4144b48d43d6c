import { isJsonObject } from '@/domain/shared/isJsonObject';
import type { Row } from '../store/database';
import { readJson } from '../store/jsonText';

type Members = Readonly<Record<string, unknown>>;

/** The members of a JSON object. Empty for any other JSON. */
function membersOf(payload: string | null): Members {
  const stored = readJson(payload);
  return isJsonObject(stored) ? stored : {};
}

/**
 * The operation of a refused change: "PUT" for a new record, "PATCH" for an edit. `member` is the key of the record in
 * the payload, e.g. "invoice".
 */
export function opFromPayload(payload: string | null, member: string): string | null {
  const change = membersOf(payload)[member];
  const op = isJsonObject(change) ? (change.Op ?? change.op) : null;
  return typeof op === 'string' ? op : null;
}

/** Whether the server refused an edit of a document, not a new document. An edited document stays on this device. */
export const isChangeRejection = (payload: string | null) => opFromPayload(payload, 'invoice') === 'PATCH';

/**
 * The name of the refused record. It is in the payload because a new record may no longer be on this device when the
 * refusal arrives.
 */
export function nameFromPayload(payload: string | null): string {
  const { name } = membersOf(payload);
  return typeof name === 'string' ? name : '';
}

/** The refused stock movements. */
export function stockOpsFromPayload(payload: string | null): Row[] {
  const { stock } = membersOf(payload);
  if (!Array.isArray(stock)) return [];
  return stock
    .filter(isJsonObject)
    .map((change) => change.Data ?? change.data)
    .filter(isJsonObject);
}
