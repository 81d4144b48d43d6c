/*
 * Runs the PowerSync client on an in-memory better-sqlite3 database, so that tests use its real
 * schema and queries without a server. Reads and writes go through the adapter's locks, which
 * queue them on a single connection; after a write, listeners learn which tables changed. The
 * first open with a given seed function runs it and keeps the serialized result, from which later
 * opens with that function start.
 */
import { AsyncLocalStorage } from 'node:async_hooks';
import { createRequire } from 'node:module';
import { arch, platform } from 'node:os';
import { dirname, join } from 'node:path';
import { DBAdapter, LockContext, type RawQueryResult } from '@powersync/common';
import { PowerSyncDatabase } from '@powersync/node';
import Database from 'better-sqlite3';
import type { CompanyDatabase } from './database';
import { AppSchema } from './schema';

const cpu = arch() === 'arm64' ? 'aarch64' : 'x64';
const file = {
  linux: `libpowersync_${cpu}.linux.so`,
  darwin: `libpowersync_${cpu}.macos.dylib`,
  win32: `powersync_${cpu}.dll`,
}[platform() as 'linux'];
const core = join(dirname(createRequire(import.meta.url).resolve('@powersync/node/package.json')), 'lib', file);

class Connection extends LockContext {
  private readonly db: Database.Database;

  constructor(db: Database.Database) {
    super();
    this.db = db;
  }

  override async executeRaw(sql: string, params: unknown[] = []): Promise<RawQueryResult> {
    const statement = this.db.prepare(sql);
    if (!statement.reader) {
      const { changes, lastInsertRowid } = statement.run(params);
      return { rowsAffected: changes, insertId: Number(lastInsertRowid), columnNames: [], rawRows: [] };
    }
    // Raw mode gives each row as an array in column order, so joined columns with equal names do
    // not overwrite each other.
    const rawRows = statement.raw().all(params) as RawQueryResult['rawRows'];
    return { rowsAffected: 0, columnNames: statement.columns().map((c) => c.name), rawRows };
  }
}

/** One in-memory connection behind the real sync client: what is locked runs alone, in order. */
class MemoryAdapter extends DBAdapter {
  readonly name = ':memory:';
  readonly db: Database.Database;
  private readonly connection: Connection;
  private readonly locked = new AsyncLocalStorage<true>();
  private last: Promise<unknown> = Promise.resolve();

  constructor(db: Database.Database) {
    super();
    this.db = db;
    const load: (path: string, entry: string) => unknown = db.loadExtension.bind(db);
    load(core, 'sqlite3_powersync_init');
    db.prepare("SELECT powersync_update_hooks('install')").get();
    this.connection = new Connection(db);
  }

  override close() {
    this.db.close();
  }

  override async refreshSchema() {
    this.db.prepare("PRAGMA table_info('sqlite_master')").all();
  }

  override readLock<T>(work: (tx: LockContext) => Promise<T>): Promise<T> {
    // A nested lock would wait for the outer one, which waits for it in turn. The async context
    // reveals this, so it fails at once instead of hanging.
    if (this.locked.getStore()) throw new Error('this query must run on the open transaction');
    const result = this.last.then(() => this.locked.run(true, work, this.connection));
    // The queue continues after a failure, while the caller still gets the rejection through
    // `result`.
    this.last = result.catch(() => undefined);
    return result;
  }

  override async writeLock<T>(work: (tx: LockContext) => Promise<T>): Promise<T> {
    try {
      return await this.readLock(work);
    } finally {
      // Runs even if the work throws, and only after its lock has ended.
      const tables = JSON.parse(
        this.db.prepare("SELECT powersync_update_hooks('get')").pluck().get() as string,
      ) as string[];
      if (tables.length > 0) this.iterateListeners((listener) => listener.tablesUpdated?.({ tables }));
    }
  }
}

type Seed = (db: CompanyDatabase) => Promise<void>;

/**
 * Keyed by function identity: an inline arrow function would be a new seed on each call. The key
 * `undefined` holds the unseeded database.
 */
const images = new Map<Seed | undefined, Buffer>();

/**
 * A fresh company database of its own, in memory: about 20 ms each after the first. What `seed` puts on file is done once
 * and copied from then on.
 */
export async function openTestDatabase(seed?: Seed): Promise<CompanyDatabase> {
  // A new seed starts from the unseeded image if there is one, else from an empty database.
  const adapter = new MemoryAdapter(new Database(images.get(seed) ?? images.get(undefined) ?? ':memory:'));
  const db = new PowerSyncDatabase({ schema: AppSchema, opened: adapter });
  await db.init();
  if (!images.has(seed)) {
    await seed?.(db);
    images.set(seed, adapter.db.serialize());
  }
  return db;
}
