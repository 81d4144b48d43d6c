import { isJsonObject } from '@/domain/shared/isJsonObject';
import type { Row } from '../store/database';
import { readJson } from '../store/jsonText';

type Members = Readonly<Record<string, unknown>>;

/** Any JSON but an object counts as one without members. */
function membersOf(payload: string | null): Members {
  const stored = readJson(payload);
  return isJsonObject(stored) ? stored : {};
}

/** How the refused upload changed a record, such as "PUT" for a new one. */
export function opFromPayload(payload: string | null, member: string): string | null {
  const change = membersOf(payload)[member];
  const op = isJsonObject(change) ? (change.Op ?? change.op) : null;
  return typeof op === 'string' ? op : null;
}

/** Whether the refused change was an edit of a document, which stays on the device. */
export const isChangeRejection = (payload: string | null) => opFromPayload(payload, 'invoice') === 'PATCH';

/** What the refused record was called. A new one has left the device by the time that its refusal is read. */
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
