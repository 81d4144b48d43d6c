import { createHash } from 'node:crypto';
import type { RejectionReason } from '@/data/rejections/reasons';
import type { TableName } from '@/data/schema/schema';
import { type RowData, readRow, replaceRow } from '../store/companyRows';
import type { Store } from '../store/store';
import type { Membership } from '../team/membership';
import { changesBooks, checkRecord, checkTies } from './checks';
import { checkOnFile, mayRemove } from './onFile';
import { Refusal, tellRefusal } from './refusals';
import { maySave } from './rights';
import { checkTakenBack } from './takenBack';
import { type Change, changesOf, type UploadBody } from './uploadBody';
import { answeredUpload, answerUpload, releaseRow, type SyncedDevice } from './uploads';

/** One row that an accepted upload changed. */
export interface AppliedChange {
  readonly table: TableName;
  readonly id: string;
  readonly before: RowData | null;
  readonly after: RowData | null;
}

export interface ReceivedUpload {
  readonly device: SyncedDevice;
  readonly userId: string;
  /** Empty when the upload was refused. */
  readonly changes: readonly AppliedChange[];
  /** What the device is told about the refusal. */
  readonly refusal: RowData | null;
}

/** Hears of every new upload, inside the transaction that keeps it. */
export type UploadListener = (upload: ReceivedUpload) => void;

/**
 * The same transaction sent again has the same content; op ids alone start anew with each database of a device. The stamp
 * beside the data is left out: for a change without one of its own it is the time of sending.
 */
function digestOf({ ops }: UploadBody): string {
  const content = ops.map(({ op_id, table, op, row_id, data }) => [op_id, table, op, row_id, data]);
  return createHash('sha256').update(JSON.stringify(content)).digest('base64url');
}

interface ReceiveOptions {
  readonly listeners: readonly UploadListener[];
  /** Sends the transaction back whatever it holds. */
  readonly refuse?: RejectionReason;
}

/** Takes one local transaction of a device: whole, or not at all with a reason on its way to the device. */
export function receiveUpload(
  store: Store,
  member: Membership,
  body: UploadBody,
  { listeners, refuse }: ReceiveOptions,
): { applied: number; rejected: number } {
  const { companyId, userId, permissions } = member;
  const device = { companyId, deviceId: body.device_id };
  const digest = digestOf(body);
  return store.transaction(() => {
    const all = body.ops.length;
    const answered = answeredUpload(store, device, digest);
    if (answered) return answered.refused ? { applied: 0, rejected: all } : { applied: all, rejected: 0 };

    const changes = changesOf(store, companyId, body);
    const rowOf = (change: Change) => rowAfter(store, companyId, change);
    const statesOf = (change: Change) => rowStates(store, companyId, change);
    let applied: AppliedChange[] = [];
    let refusal: Refusal | null = null;
    try {
      if (refuse) throw new Refusal(refuse, 'This refusal was asked for.');
      if (!maySave(permissions, changes, statesOf)) {
        throw new Refusal('permission_denied', 'Your role does not allow this.');
      }
      applied = store.transaction(() => apply(store, device, changes));
    } catch (error) {
      if (!(error instanceof Refusal)) throw error;
      refusal = error;
    }
    const seq = answerUpload(store, device, digest, refusal !== null);
    for (const { table, op, id } of changes) if (op === 'DELETE') releaseRow(store, device, table, id);
    // Who may not bill has no numbers to go on from, and could make all others skip some.
    if (refusal && refusal.reason !== 'permission_denied') keepSeries(store, companyId, changes);
    const told = refusal && tellRefusal(store, refusal, { device, seq, changes, rowOf });
    for (const listener of listeners) listener({ device, userId, changes: applied, refusal: told });
    return refusal ? { applied: 0, rejected: all } : { applied: all, rejected: 0 };
  });
}

function rowAfter(store: Store, companyId: string, { table, op, id, data }: Change): RowData {
  return op === 'PUT' ? data : { ...readRow(store, companyId, table, id), ...data };
}

/** A row as it stands, if it does, and as it would after the change. */
function rowStates(store: Store, companyId: string, change: Change): RowData[] {
  const stored = readRow(store, companyId, change.table, change.id);
  return [...(stored ? [stored] : []), rowAfter(store, companyId, change)];
}

function apply(store: Store, device: SyncedDevice, changes: readonly Change[]): AppliedChange[] {
  const { companyId } = device;
  const applied = changes.flatMap((change) => {
    const { table, op, id } = change;
    const stored = readRow(store, companyId, table, id);
    if (op === 'DELETE') {
      if (!stored || !mayRemove(store, companyId, change, stored, changes)) return [];
      replaceRow(store, companyId, table, id, null);
      return { table, id, before: stored, after: null };
    }
    const row = rowAfter(store, companyId, change);
    checkRecord(store, { device, change, stored, row, changes });
    checkOnFile(store, companyId, change, stored ? [stored, row] : [row], changes);
    checkTies(store, companyId, change);
    if (op === 'PATCH' && !stored) return [];
    if (stored && !changesBooks(change) && isOlder(change.data, stored)) return [];
    const after = 'sync_status' in row ? { ...row, sync_status: 'synced' } : row;
    replaceRow(store, companyId, table, id, after);
    return { table, id, before: stored, after };
  });
  checkTakenBack(store, companyId, changes, (change) => rowAfter(store, companyId, change));
  return applied;
}

/**
 * Of two changes to one row the later one stays. A stamp from the future is no reason to turn others away: the phone that
 * made it has a wrong clock, and every later change to the row would be lost until that day.
 */
function isOlder({ hlc }: RowData, stored: RowData): boolean {
  const now = `${Date.now()}`.padStart(13, '0');
  return (
    typeof hlc === 'string' && typeof stored.hlc === 'string' && hlc < stored.hlc && stored.hlc.slice(0, 13) <= now
  );
}

/**
 * The device has begun a number series with the refused record, and its next records count on from there. Without the
 * series here it would lose its place and give the same numbers out again.
 */
function keepSeries(store: Store, companyId: string, changes: readonly Change[]): void {
  for (const { table, op, id, data } of changes) {
    if (table !== 'number_series' || op !== 'PUT' || readRow(store, companyId, table, id)) continue;
    const next = Math.max(1, Number(data.next_number) - 1);
    replaceRow(store, companyId, table, id, { ...data, next_number: next, sync_status: 'synced' });
  }
}
