import { createHash } from 'node:crypto';
import { rmSync, statSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { pathToFileURL } from 'node:url';
import Database from 'better-sqlite3';
import type { DbReader, Row, SqlValue } from '@/data/store/database';
import { keepPrivate } from '../../store/store';
import { copySchemaMark } from './copiedTables';
import { buildCopy, catchUpCopy, type LastOperation } from './takeIn';

/** The id came from outside, so it never becomes part of a path. */
export const copyFileOf = (storeFile: string, companyId: string): string =>
  join(dirname(storeFile), 'reports', `${createHash('sha256').update(companyId).digest('hex').slice(0, 32)}.db`);

/** The file is of no use any more, but the store has all that it held. */
export class SpoiltCopy extends Error {
  override name = 'SpoiltCopy';
}

export const isSpoilt = (error: unknown): boolean =>
  error instanceof SpoiltCopy ||
  (error instanceof Database.SqliteError && /CORRUPT|NOTADB|DBMOVED|SHORT_READ/.test(error.code));

/** Attached by its plain name, the store could be written like the copy itself. */
export const attachStore = (copy: Database.Database, storeFile: string): void =>
  void copy.prepare('ATTACH ? AS store').run(`${pathToFileURL(storeFile)}?mode=ro`);

const LAST_SQL = `SELECT op_id, checksum FROM store.company_rows
  WHERE op_id = (SELECT MAX(last_op) FROM store.buckets WHERE company_id = ?)`;

type Touched = readonly string[] | 'all' | null;

/** One company's rows in tables that can be searched and added up, in a file beside the store. */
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
   * Brings the copy to where the store stands. Gives null when it stood there, else the items that were touched: all of
   * them when it was built anew.
   *
   * The store holds every company's rows. So it is in reach only for these few statements, and a report can write nothing
   * at all.
   */
  catchUp(): Touched {
    const { db } = this;
    attachStore(db, this.storeFile);
    try {
      db.pragma('query_only = OFF');
      return this.takeIn();
    } finally {
      db.exec('PRAGMA query_only = ON; DETACH store');
    }
  }

  private takeIn(): Touched {
    const { db, companyId } = this;
    // Deferred, so that the store is only read, from one snapshot. An immediate transaction would lock it for all writers.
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

  /** Null for a file that holds nothing yet. */
  private reached(): LastOperation | null {
    const { db } = this;
    const tables = db.prepare(`SELECT name FROM main.sqlite_master WHERE type = 'table'`).pluck().all();
    const pragma = (name: string) => Number(db.pragma(`main.${name}`, { simple: true }));
    // Pages that were read before stay in memory, and would hide that the file is gone or was cut short.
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
