/*
 * Runs the app's SQL on real database files with better-sqlite3. Parameters pass through `toSql`
 * and result cells through `fromSql`, so that blobs change between Node's classes and those of the
 * app's engine. The asynchronous methods wrap the work in `engine.later`, so `engine.rests` waits
 * for it. On a writable connection, the extension must be loaded before the first `execute`,
 * because reporting changed tables calls a function that the extension adds.
 */
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import { getPowerSyncExtensionFilename } from '@powersync/node/worker.js';
import Database from 'better-sqlite3';
import type { Engine } from './engine';

type Params = readonly unknown[];

const syncCore = join(
  dirname(createRequire(import.meta.url).resolve('@powersync/node/package.json')),
  'lib',
  getPowerSyncExtensionFilename(),
);

/**
 * Replaces the phone's SQLite library by one for Node, with the sync client's real extension. The database files are in
 * `folder`.
 */
export function installDatabase(engine: Engine, folder: string): void {
  // The engine's `ArrayBuffer` is another class than Node's, so `instanceof` with Node's own would
  // miss the app's buffers.
  const { ArrayBuffer: AppArrayBuffer } = engine.globals;

  /**
   * Converts a value for SQLite. Whole numbers become integers. Throws an error for a value that the phone's library
   * would refuse.
   */
  function toSql(value: unknown) {
    if (value === undefined || value === null || typeof value === 'string') return value ?? null;
    if (typeof value === 'boolean') return value ? 1n : 0n;
    // better-sqlite3 stores a plain number as REAL, so 5 is passed as 5n, while 2.5 stays a
    // number.
    if (typeof value === 'number') return Number.isInteger(value) ? BigInt(value) : value;
    if (value instanceof AppArrayBuffer) return Buffer.from(value as ArrayBuffer);
    // Takes only the viewed part: a view of 4 bytes at offset 8 gives 4 bytes, however long its
    // buffer is.
    if (ArrayBuffer.isView(value)) return Buffer.from(value.buffer, value.byteOffset, value.byteLength);
    throw new Error(`SQLite takes no ${typeof value}`);
  }
  function fromSql(value: unknown) {
    // Because of `defaultSafeIntegers`, integers arrive as BigInt. Beyond 2^53 they lose precision
    // here.
    if (typeof value === 'bigint') return Number(value);
    return value instanceof Uint8Array ? engine.bytes(value).buffer : value;
  }

  function open({ name, readOnly = false }: { name: string; readOnly?: boolean }) {
    const db = new Database(join(folder, name), { readonly: readOnly }).defaultSafeIntegers();
    let onChange = (_: { table: string }) => {};

    function run(sql: string, params: Params = []) {
      const statement = db.prepare(sql);
      const values = params.map(toSql);
      if (statement.reader) {
        // Rows come as arrays, so two columns of the same name both survive.
        const rows = statement.raw().all(...values) as unknown[][];
        const columnNames = statement.columns().map(({ name }) => name);
        return { rowsAffected: 0, columnNames, rawRows: rows.map((row) => row.map(fromSql)) };
      }
      const { changes, lastInsertRowid } = statement.run(...values);
      return { rowsAffected: changes, insertId: Number(lastInsertRowid), columnNames: [], rawRows: [] };
    }
    function runAndReportChanges(sql: string, params?: Params) {
      const result = run(sql, params);
      if (!readOnly) {
        // The answer is a single cell with a JSON list of table names. It is read with `run`,
        // because `runAndReportChanges` would call itself without end.
        const [[tables]] = run("SELECT powersync_update_hooks('get')").rawRows as [[string]];
        for (const table of JSON.parse(tables)) onChange({ table });
      }
      return result;
    }

    return {
      execute: (sql: string, params?: Params) => engine.later(() => runAndReportChanges(sql, params)),
      executeRaw: (sql: string, params?: Params) => engine.later(() => runAndReportChanges(sql, params)),
      executeSync: runAndReportChanges,
      executeBatch: (commands: [string, Params?][]) =>
        engine.later(() => ({
          rowsAffected: commands.reduce((sum, [sql, params]) => sum + runAndReportChanges(sql, params).rowsAffected, 0),
        })),
      loadExtension(_file: string, entry: string) {
        // The types of `db.loadExtension` lack its second argument, the entry point, so a direct call would not
        // compile.
        Reflect.apply(db.loadExtension, db, [syncCore, entry]);
        if (!readOnly) run("SELECT powersync_update_hooks('install')");
      },
      updateHook(listener: typeof onChange) {
        onChange = listener;
      },
      rollbackHook() {},
      flushPendingReactiveQueries: async () => {},
      close: () => void db.close(),
    };
  }
  engine.globals.__OPSQLiteProxy = { open };
}
