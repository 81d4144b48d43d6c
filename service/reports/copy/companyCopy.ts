import { createHash } from 'node:crypto';
import { rmSync, statSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { pathToFileURL } from 'node:url';
import Database from 'better-sqlite3';
import type { DbReader, Row, SqlValue } from '@/data/store/database';
import { keepPrivate } from '../../store/store';
import { copySchemaMark } from './copiedTables';
import { buildCopy, catchUpCopy, type LastOperation } from './takeIn';

/**
 * The file of a company's copy. Its name is a hash, since the company's id comes from a request and must never become
 * part of a path.
 */
export const copyFileOf = (storeFile: string, companyId: string): string =>
  join(dirname(storeFile), 'reports', `${createHash('sha256').update(companyId).digest('hex').slice(0, 32)}.db`);

/**
 * Thrown when a copy cannot be used any more, e.g. because its file is damaged. It can be deleted and built again from
 * the store.
 */
export class SpoiltCopy extends Error {
  override name = 'SpoiltCopy';
}

export const isSpoilt = (error: unknown): boolean =>
  error instanceof SpoiltCopy ||
  (error instanceof Database.SqliteError && /CORRUPT|NOTADB|DBMOVED|SHORT_READ/.test(error.code));

/** Attaches the store read-only. If it were attached by its plain path, the copy's connection could write to it. */
export const attachStore = (copy: Database.Database, storeFile: string): void =>
  void copy.prepare('ATTACH ? AS store').run(`${pathToFileURL(storeFile)}?mode=ro`);

const LAST_SQL = `SELECT op_id, checksum FROM store.company_rows
  WHERE op_id = (SELECT MAX(last_op) FROM store.buckets WHERE company_id = ?)`;

type Touched = readonly string[] | 'all' | null;

/** A copy of one company's rows in normal SQL tables, in a file beside the store. Reports run their queries on it. */
export class CompanyCopy implements DbReader {
  private readonly file: string;
  private readonly companyId: string;
  private readonly db: Database.Database;
  private readonly storeFile: string;

  constructor(storeFile: string, companyId: string) {
    this.storeFile = storeFile;
    this.companyId = companyId;
    this.file = copyFileOf(storeFile, companyId);
    keepPrivate(this.file);
    this.db = new Database(this.file);
  }

  /**
   * Updates the copy from the store. Returns the ids of the items whose stock or cost may have changed, "all" for a new
   * copy, or null if nothing has changed.
   */
  catchUp(): Touched {
    const { db } = this;
    attachStore(db, this.storeFile);
    try {
      db.pragma('query_only = OFF');
      return this.takeIn();
    } finally {
      // Reports must not write, nor reach the store, which holds the rows of all companies.
      db.exec('PRAGMA query_only = ON; DETACH store');
    }
  }

  private takeIn(): Touched {
    const { db, companyId } = this;
    // A deferred transaction only reads the store, from one snapshot. An immediate one would lock the store for all
    // writers.
    return db
      .transaction(() => {
        const last = db.prepare<[string], LastOperation>(LAST_SQL).get(companyId) ?? { op_id: 0, checksum: 0 };
        const reached = this.reached();
        if (reached?.op_id === last.op_id) return null;
        if (!reached) buildCopy(db, companyId);
        const touched = reached ? catchUpCopy(db, companyId, reached.op_id) : 'all';
        db.prepare('UPDATE copied SET op_id = ?, checksum = ?').run(last.op_id, last.checksum);
        return touched;
      })
      .deferred();
  }

  /** Returns the last operation that the copy contains, or null for a new, empty file. */
  private reached(): LastOperation | null {
    const { db } = this;
    const tables = db.prepare(`SELECT name FROM main.sqlite_master WHERE type = 'table'`).pluck().all();
    const pragma = (name: string) => Number(db.pragma(`main.${name}`, { simple: true }));
    // SQLite keeps pages in memory, so it would not notice that the file was deleted or cut short.
    if (statSync(this.file, { throwIfNoEntry: false })?.size !== pragma('page_count') * pragma('page_size')) {
      throw new SpoiltCopy('The copy is not whole.');
    }
    if (tables.length === 0) return null;
    const sql = `SELECT c.op_id, c.checksum FROM copied c JOIN store.company_rows r USING (op_id, checksum)
      WHERE c.schema = ? AND r.company_id = ?`;
    const reached = tables.includes('copied') && db.prepare(sql).get(copySchemaMark, this.companyId);
    if (!reached) throw new SpoiltCopy('The copy is of another schema or another store.');
    return reached as LastOperation;
  }

  async getAll(sql: string, params: readonly SqlValue[] = []): Promise<Row[]> {
    return this.db.prepare(sql).all(params) as Row[];
  }

  async getOptional(sql: string, params: readonly SqlValue[] = []): Promise<Row | null> {
    return (this.db.prepare(sql).get(params) as Row | undefined) ?? null;
  }

  async get(sql: string, params?: readonly SqlValue[]): Promise<Row> {
    const row = await this.getOptional(sql, params);
    if (!row) throw new Error('The query found no row.');
    return row;
  }

  close(): void {
    this.db.close();
  }

  remove(): void {
    this.close();
    for (const part of [this.file, `${this.file}-journal`]) rmSync(part, { force: true });
  }
}
