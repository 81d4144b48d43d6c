import { EventEmitter } from 'node:events';
import { appendFileSync, chmodSync, closeSync, existsSync, mkdirSync, openSync, readSync, renameSync } from 'node:fs';
import { dirname, join } from 'node:path';
import Database from 'better-sqlite3';

// The reports attach this file as "file:…?mode=ro". The driver looks once, when it loads, whether SQLite takes such names.
process.env.SQLITE_USE_URI = '1';

export type StoredValue = string | number | null | Uint8Array;

/** Where the service keeps its data, unless told otherwise. Git ignores it. */
export const dataFile = () => join(process.env.KELVARA_DATA ?? '.data', 'kelvara.db');

/** Every company's books are in the file. SQLite gives the two that it makes beside it the same mode. */
export function keepPrivate(file: string): void {
  mkdirSync(dirname(file), { recursive: true, mode: 0o700 });
  if (!existsSync(file)) appendFileSync(file, '', { mode: 0o600 });
  for (const part of [file, `${file}-wal`, `${file}-shm`].filter(existsSync)) chmodSync(part, 0o600);
}

/** Whether SQLite made the file as a copy that nobody has written to since. Its header says so, also once it was moved. */
function isFreshCopy(file: string): boolean {
  const header = Buffer.alloc(19);
  const opened = openSync(file, 'r');
  readSync(opened, header);
  closeSync(opened);
  return header[18] === 1;
}

/** SQLite would write the last changes of the lost file into the copy that has taken its place. */
function leaveOldChanges(file: string): void {
  for (const part of [`${file}-wal`, `${file}-shm`].filter(existsSync)) renameSync(part, `${part}.old`);
}

/** The service's one file. Calls are synchronous: what a request reads and writes between two awaits happens at once. */
export class Store {
  readonly file: string;
  /** A copy was put in place of a lost file since the service last ran. */
  readonly isPutBack: boolean;
  private readonly db: Database.Database;
  private readonly statements = new Map<string, Database.Statement<StoredValue[]>>();
  private readonly listeners = new EventEmitter().setMaxListeners(0);
  private readonly changed = new Set<string>();

  constructor(file = dataFile()) {
    this.file = file;
    if (file !== ':memory:') keepPrivate(file);
    this.isPutBack = file !== ':memory:' && isFreshCopy(file);
    if (this.isPutBack) leaveOldChanges(file);
    this.db = new Database(file);
    // A device forgets a bill once its upload is answered, so what was answered must outlive a power cut.
    for (const setting of ['journal_mode = WAL', 'synchronous = FULL', 'foreign_keys = ON']) this.db.pragma(setting);
    this.db.exec('CREATE TABLE IF NOT EXISTS migrations (area TEXT PRIMARY KEY, steps INTEGER NOT NULL) STRICT');
  }

  /**
   * Brings the tables of one area up to date. Each step runs once, in order. A file in use may already hold it, so a step
   * never changes afterwards: add another.
   */
  migrate(area: string, steps: readonly string[]): void {
    this.transaction(() => {
      const done = this.get<{ steps: number }>('SELECT steps FROM migrations WHERE area = ?', area)?.steps ?? 0;
      for (const step of steps.slice(done)) this.db.exec(step);
      // A later version may have been here before: counted down, its steps would run again and fail.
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

  /** Everything in `work` is kept, or nothing. One inside another can fail by itself. */
  transaction<T>(work: () => T): T {
    try {
      return this.db.transaction(work).immediate();
    } finally {
      if (!this.db.inTransaction) this.tell();
    }
  }

  /** A part of the open transaction, or one of its own. Thousands of rows that come together need no savepoint each. */
  together<T>(work: () => T): T {
    return this.db.inTransaction ? work() : this.transaction(work);
  }

  /** Wakes who listens to `topic`, once the open transaction has ended: before that there is nothing to see. */
  announce(topic: string): void {
    this.changed.add(topic);
    if (!this.db.inTransaction) this.tell();
  }

  /** Gives what ends the listening. */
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
