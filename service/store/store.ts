import { EventEmitter } from 'node:events';
import { appendFileSync, chmodSync, closeSync, existsSync, mkdirSync, openSync, readSync, renameSync } from 'node:fs';
import { dirname, join } from 'node:path';
import Database from 'better-sqlite3';

// Lets SQLite open names such as `file:…?mode=ro`, by which the reports attach this file. The driver reads the variable
// only once, when it opens the first database.
process.env.SQLITE_USE_URI = '1';

export type StoredValue = string | number | null | Uint8Array;

/** Path of the database file. Git ignores the default folder. */
export const dataFile = () => join(process.env.KELVARA_DATA ?? '.data', 'kelvara.db');

/**
 * Makes the database file readable by its owner only, since it holds the books of all companies. SQLite creates its
 * `-wal` and `-shm` files with the same mode.
 */
export function keepPrivate(file: string): void {
  mkdirSync(dirname(file), { recursive: true, mode: 0o700 });
  if (!existsSync(file)) appendFileSync(file, '', { mode: 0o600 });
  for (const part of [file, `${file}-wal`, `${file}-shm`].filter(existsSync)) chmodSync(part, 0o600);
}

/**
 * Whether the file is a restored backup: a copy made by `VACUUM INTO` that no service has opened yet. Byte 18 of its
 * header tells, since it changes when the file is switched to WAL mode.
 */
function isRestoredBackup(file: string): boolean {
  const header = Buffer.alloc(19);
  const opened = openSync(file, 'r');
  readSync(opened, header);
  closeSync(opened);
  return header[18] === 1;
}

/**
 * Renames the `-wal` and `-shm` files of the former database, which the restored backup replaces. Otherwise SQLite
 * would write the last changes of the former database into the restored backup.
 */
function setOldWalAside(file: string): void {
  for (const part of [`${file}-wal`, `${file}-shm`].filter(existsSync)) renameSync(part, `${part}.old`);
}

/**
 * The service's database file. Calls are synchronous: what a request reads and writes between two `await`s cannot mix
 * with other requests.
 */
export class Store {
  readonly file: string;
  /** Whether a backup was restored since the service last ran. */
  readonly isRestored: boolean;
  private readonly db: Database.Database;
  private readonly statements = new Map<string, Database.Statement<StoredValue[]>>();
  private readonly listeners = new EventEmitter().setMaxListeners(0);
  private readonly changed = new Set<string>();

  constructor(file = dataFile()) {
    this.file = file;
    if (file !== ':memory:') keepPrivate(file);
    this.isRestored = file !== ':memory:' && isRestoredBackup(file);
    if (this.isRestored) setOldWalAside(file);
    this.db = new Database(file);
    // Once an upload is answered, the device removes it from its upload queue. So every commit must survive a power
    // cut.
    for (const setting of ['journal_mode = WAL', 'synchronous = FULL', 'foreign_keys = ON']) this.db.pragma(setting);
    this.db.exec('CREATE TABLE IF NOT EXISTS migrations (area TEXT PRIMARY KEY, steps INTEGER NOT NULL) STRICT');
  }

  /**
   * Creates or updates the tables of one area. Each step runs once, in order. Never change a step, because existing
   * files have run it already: add a new one.
   */
  migrate(area: string, steps: readonly string[]): void {
    this.transaction(() => {
      const done = this.get<{ steps: number }>('SELECT steps FROM migrations WHERE area = ?', area)?.steps ?? 0;
      for (const step of steps.slice(done)) this.db.exec(step);
      // Never lower the count: if a newer version of the service ran on this file before, that version would later run
      // its own steps again and fail.
      this.run('INSERT OR REPLACE INTO migrations VALUES (?, ?)', area, Math.max(done, steps.length));
    });
  }

  /** The first row, or undefined. */
  get<T>(sql: string, ...params: StoredValue[]): T | undefined {
    return this.statement(sql).get(...params) as T | undefined;
  }

  all<T>(sql: string, ...params: StoredValue[]): T[] {
    return this.statement(sql).all(...params) as T[];
  }

  /** Gives the number of changed rows. */
  run(sql: string, ...params: StoredValue[]): number {
    return this.statement(sql).run(...params).changes;
  }

  /**
   * Runs `work` in a transaction: all of it is kept, or nothing. A nested transaction can fail without ending the outer
   * one.
   */
  transaction<T>(work: () => T): T {
    try {
      return this.db.transaction(work).immediate();
    } finally {
      if (!this.db.inTransaction) this.tell();
    }
  }

  /**
   * Runs `work` in the open transaction, or in a new one. Unlike `transaction` it sets no savepoint, which would be
   * slow for thousands of rows.
   */
  together<T>(work: () => T): T {
    return this.db.inTransaction ? work() : this.transaction(work);
  }

  /**
   * Wakes the listeners of `topic`. Within a transaction they are woken only at its end, since its changes may still be
   * rolled back.
   */
  announce(topic: string): void {
    this.changed.add(topic);
    if (!this.db.inTransaction) this.tell();
  }

  /** Calls `wake` each time `topic` is announced. Returns a function that ends this. */
  listen(topic: string, wake: () => void): () => void {
    this.listeners.on(topic, wake);
    return () => this.listeners.off(topic, wake);
  }

  close(): void {
    this.db.close();
  }

  private tell() {
    const topics = [...this.changed];
    this.changed.clear();
    for (const topic of topics) this.listeners.emit(topic);
  }

  private statement(sql: string) {
    let statement = this.statements.get(sql);
    if (!statement) {
      statement = this.db.prepare<StoredValue[]>(sql);
      this.statements.set(sql, statement);
    }
    return statement;
  }
}
