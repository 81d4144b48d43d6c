import type { Store } from '../store/store';
import { membershipOf } from '../team/membership';
import { inTurns } from './downloads';
import { isReaderKnown, type SyncReader } from './syncTokens';
import { lastUpload } from './uploads';

/** The last operation that a device has of each bucket. */
export type Positions = Map<string, number>;

/**
 * Refusals of new records have a bucket of their own with priority 0. The client applies it even while its own uploads
 * are waiting, unlike all other changes.
 */
const streams = [
  { urgent: 1, priority: 0, name: 'refusals' },
  { urgent: 0, priority: 3, name: 'company' },
] as const;
type Stream = (typeof streams)[number];

/**
 * Most operations in one line of the stream. The sync client writes each line in one transaction, and updates its
 * progress bar after each.
 */
const operationsPerLine = 2500;
/** An idle stream sends a line in this interval, since a broken connection is only noticed when sending fails. */
const keepAliveMs = 20_000;
/** How long to wait for further changes, so that they are sent together, e.g. when a device uploads a day's bills. */
const gatherMs = 25;

const bucketName = ({ name }: Pick<Stream, 'name'>, companyId: string) => `${name}[${JSON.stringify(companyId)}]`;

/** The last operation that a device has of the company's data. 0 for a new device. */
export const reachedIn = (positions: Positions, companyId: string): number =>
  positions.get(bucketName({ name: 'company' }, companyId)) ?? 0;

interface Bucket {
  readonly last_op: number;
  readonly operations: number;
  readonly checksum: number;
}
const BUCKET_SQL = 'SELECT last_op, operations, checksum FROM buckets WHERE company_id = ? AND urgent = ?';
const emptyBucket: Bucket = { last_op: 0, operations: 0, checksum: 0 };

interface Operation {
  readonly op_id: number;
  readonly name: string | null;
  readonly row_id: string | null;
  readonly data: string | null;
  readonly checksum: number;
}
const OPERATIONS_SQL = `SELECT op_id, name, row_id, data, checksum FROM company_rows
  WHERE company_id = ? AND urgent = ? AND op_id > ? AND op_id <= CAST(? AS INTEGER) ORDER BY op_id LIMIT ${operationsPerLine}`;

function wireOperation({ op_id, name, row_id, data, checksum }: Operation) {
  const operation = { op_id: `${op_id}`, checksum };
  // The row has changed since, and a later operation contains it. Of this operation, only the checksum still counts.
  if (name === null) return { ...operation, op: 'MOVE' };
  const row = { object_type: name, object_id: row_id };
  return data === null ? { ...operation, op: 'REMOVE', ...row } : { ...operation, op: 'PUT', ...row, data };
}

/** The connection to a device that downloads changes. */
interface Connection {
  /** Aborted when the device disconnects. */
  readonly signal: AbortSignal;
  /** Disconnects a device that no longer reads. */
  hangUp(): void;
}

/**
 * Sends a device all changes that it lacks, in the sync client's protocol: a checkpoint, the operations up to it, and
 * its completion. Repeats this after each change, until the device disconnects, or until its sync token or the user's
 * membership ends.
 */
export async function* syncLines(
  store: Store,
  reader: SyncReader,
  positions: Positions,
  { signal, hangUp }: Connection,
): AsyncGenerator<object> {
  const { companyId, userId } = reader;
  let changes = 0;
  let wake = () => {};
  const countChange = () => {
    changes += 1;
    wake();
  };
  const stop = store.listen(companyId, countChange);
  signal.addEventListener('abort', countChange);
  const mayRead = () => !signal.aborted && isReaderKnown(store, reader) && membershipOf(store, companyId, userId);
  let lastSent = '';
  try {
    while (mayRead()) {
      const seenChanges = changes;
      const checkpoint = checkpointFor(store, reader);
      const state = JSON.stringify(checkpoint);
      if (state === lastSent) {
        yield { token_expires_in: Math.floor((reader.expiresMs - Date.now()) / 1000) };
      } else {
        yield { checkpoint };
        const lines = missingLines(store, companyId, positions, checkpoint.last_op_id);
        for await (const line of inTurns(lines, userId, hangUp)) {
          // The member may be removed during a long download.
          if (!mayRead()) return;
          // If rows have changed since the checkpoint, does not send the last line, unless it is full. The changed rows
          // only follow with the next checkpoint, so a bill at the end of this download may be incomplete. If the
          // device stored it, and an older backup was then restored on the service, the device would upload the
          // incomplete bill in place of the lost one.
          if (changes !== seenChanges && !isFull(line)) break;
          yield line;
        }
        // A row that changed during the download may have been sent without its data. So this checkpoint is not
        // complete, and the next one contains the row.
        if (changes !== seenChanges) continue;
        yield { checkpoint_complete: { last_op_id: checkpoint.last_op_id } };
        lastSent = state;
      }
      await new Promise<void>((resolve) => {
        const timer = setTimeout(resolve, changes === seenChanges ? keepAliveMs : gatherMs);
        wake = () => {
          wake = () => {};
          clearTimeout(timer);
          setTimeout(resolve, gatherMs);
        };
      });
    }
  } finally {
    stop();
  }
}

function checkpointFor(store: Store, reader: SyncReader) {
  const { companyId } = reader;
  const buckets = streams.map(({ urgent }) => store.get<Bucket>(BUCKET_SQL, companyId, urgent) ?? emptyBucket);
  return {
    last_op_id: `${Math.max(...buckets.map((bucket) => bucket.last_op))}`,
    write_checkpoint: `${lastUpload(store, reader)}`,
    buckets: streams.map((stream, index) => {
      const { checksum, operations: count } = buckets[index] ?? emptyBucket;
      return { bucket: bucketName(stream, companyId), priority: stream.priority, checksum: checksum | 0, count };
    }),
    streams: [],
  };
}

const isFull = (line: { readonly data?: { readonly data: readonly unknown[] } }) =>
  line.data?.data.length === operationsPerLine;

function* missingLines(store: Store, companyId: string, positions: Positions, last: string) {
  const behind = streams.filter((stream) => {
    const { last_op } = store.get<Bucket>(BUCKET_SQL, companyId, stream.urgent) ?? emptyBucket;
    return last_op > (positions.get(bucketName(stream, companyId)) ?? 0);
  });
  for (const stream of behind) {
    const bucket = bucketName(stream, companyId);
    const data = () => store.all<Operation>(OPERATIONS_SQL, companyId, stream.urgent, positions.get(bucket) ?? 0, last);
    for (let operations = data(); operations.length > 0; operations = data()) {
      const after = `${positions.get(bucket) ?? 0}`;
      const next = operations.at(-1)?.op_id ?? 0;
      yield { data: { bucket, after, next_after: `${next}`, has_more: true, data: operations.map(wireOperation) } };
      positions.set(bucket, next);
    }
    // The last bucket needs no message of its own, since the completed checkpoint follows.
    if (stream !== behind.at(-1))
      yield { partial_checkpoint_complete: { last_op_id: last, priority: stream.priority } };
  }
}
