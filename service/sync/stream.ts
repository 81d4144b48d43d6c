import type { Store } from '../store/store';
import { membershipOf } from '../team/membership';
import { inTurns } from './downloads';
import { isReaderKnown, type SyncReader } from './syncTokens';
import { lastUpload } from './uploads';

/** Where a device stands: the last operation that it has of each bucket. */
export type Positions = Map<string, number>;

/** Refusals come first: beside other news, the client applies them while its own uploads still wait. */
const streams = [
  { urgent: 1, priority: 0, name: 'refusals' },
  { urgent: 0, priority: 3, name: 'company' },
] as const;
type Stream = (typeof streams)[number];

/** The client writes each line in a transaction of its own and shows its progress between two. */
const operationsPerLine = 2500;
/** A connection that broke without a word is noticed when the next line cannot be sent. */
const sayHelloMs = 20_000;
/** A device that sends a day's bills at once need not be told of each. */
const gatherMs = 25;

const bucketName = ({ name }: Pick<Stream, 'name'>, companyId: string) => `${name}[${JSON.stringify(companyId)}]`;

/** How far a device has the books; 0 when it begins anew. */
export const reachedIn = (positions: Positions, companyId: string): number =>
  positions.get(bucketName({ name: 'company' }, companyId)) ?? 0;

interface Bucket {
  readonly last_op: number;
  readonly operations: number;
  readonly checksum: number;
}
const BUCKET_SQL = 'SELECT last_op, operations, checksum FROM buckets WHERE company_id = ? AND urgent = ?';
const nothing: Bucket = { last_op: 0, operations: 0, checksum: 0 };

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
  // Of a row that has changed since only the checksum counts; its last operation comes later.
  if (name === null) return { ...operation, op: 'MOVE' };
  const row = { object_type: name, object_id: row_id };
  return data === null ? { ...operation, op: 'REMOVE', ...row } : { ...operation, op: 'PUT', ...row, data };
}

/** The connection over which a device reads. */
interface Connection {
  /** Tells that the device has gone. */
  readonly signal: AbortSignal;
  /** For a device that no longer takes what it is sent. */
  hangUp(): void;
}

/**
 * What a device lacks, as the sync client reads it: a checkpoint, the operations up to it and its completion, and the same
 * again whenever something changes, until the reader may read no longer.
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
  const change = () => {
    changes += 1;
    wake();
  };
  const stop = store.listen(companyId, change);
  signal.addEventListener('abort', change);
  const mayRead = () => !signal.aborted && isReaderKnown(store, reader) && membershipOf(store, companyId, userId);
  let told = '';
  try {
    while (mayRead()) {
      const seen = changes;
      const checkpoint = checkpointFor(store, reader);
      const state = JSON.stringify(checkpoint);
      if (state === told) {
        yield { token_expires_in: Math.floor((reader.expiresMs - Date.now()) / 1000) };
      } else {
        yield { checkpoint };
        const lines = missing(store, companyId, positions, checkpoint.last_op_id);
        for await (const line of inTurns(lines, userId, hangUp)) {
          // A first download takes long enough to remove a member meanwhile.
          if (!mayRead()) return;
          // Part of a bill would be no loss, until an older copy of the file is put back and the device gives back what it has.
          if (changes !== seen && !isFull(line)) break;
          yield line;
        }
        // A row that changed on the way left only a shell behind, so the device has not got this checkpoint whole.
        if (changes !== seen) continue;
        yield { checkpoint_complete: { last_op_id: checkpoint.last_op_id } };
        told = state;
      }
      await new Promise<void>((resolve) => {
        const timer = setTimeout(resolve, changes === seen ? sayHelloMs : gatherMs);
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
  const buckets = streams.map(({ urgent }) => store.get<Bucket>(BUCKET_SQL, companyId, urgent) ?? nothing);
  return {
    last_op_id: `${Math.max(...buckets.map((bucket) => bucket.last_op))}`,
    write_checkpoint: `${lastUpload(store, reader)}`,
    buckets: streams.map((stream, index) => {
      const { checksum, operations: count } = buckets[index] ?? nothing;
      return { bucket: bucketName(stream, companyId), priority: stream.priority, checksum: checksum | 0, count };
    }),
    streams: [],
  };
}

const isFull = (line: { readonly data?: { readonly data: readonly unknown[] } }) =>
  line.data?.data.length === operationsPerLine;

function* missing(store: Store, companyId: string, positions: Positions, last: string) {
  const lacking = streams.filter((stream) => {
    const { last_op } = store.get<Bucket>(BUCKET_SQL, companyId, stream.urgent) ?? nothing;
    return last_op > (positions.get(bucketName(stream, companyId)) ?? 0);
  });
  for (const stream of lacking) {
    const bucket = bucketName(stream, companyId);
    const data = () => store.all<Operation>(OPERATIONS_SQL, companyId, stream.urgent, positions.get(bucket) ?? 0, last);
    for (let found = data(); found.length > 0; found = data()) {
      const after = `${positions.get(bucket) ?? 0}`;
      const next = found.at(-1)?.op_id ?? 0;
      yield { data: { bucket, after, next_after: `${next}`, has_more: true, data: found.map(wireOperation) } };
      positions.set(bucket, next);
    }
    // What comes alone is complete with its checkpoint.
    if (stream !== lacking.at(-1))
      yield { partial_checkpoint_complete: { last_op_id: last, priority: stream.priority } };
  }
}
