import { type Context, Hono } from 'hono';
import { v7 } from 'uuid';
import { MAX_BACKUP_BYTES } from '@/domain/company/backupLimit';
import { Perm } from '@/domain/company/permissions';
import { Problem } from '../http/problem';
import type { Store } from '../store/store';
import { requireMember } from '../team/membership';

export const openImports = (store: Store) =>
  store.migrate('imports', [
    `CREATE TABLE imports (
      id TEXT PRIMARY KEY,
      company_id TEXT NOT NULL,
      /** Only ever shown: no file is written under it. */
      file_name TEXT NOT NULL,
      file_bytes INTEGER NOT NULL,
      created_at TEXT NOT NULL,
      finished_at TEXT
    ) STRICT;
    CREATE INDEX imports_company ON imports (company_id);`,
  ]);

interface StoredJob {
  readonly id: string;
  readonly file_name: string;
  readonly file_bytes: number;
  readonly created_at: string;
  readonly finished_at: string | null;
}

/**
 * How long a new import has the status "checking". The service checks nothing: the delay only lets the app show this
 * status.
 */
const CHECK_MS = 1000;
const NAME_LENGTH = 255;
const JOB_SQL = 'SELECT id, file_name, file_bytes, created_at, finished_at FROM imports WHERE company_id = ?';

const unreadable = { code: 'BACKUP_UNREADABLE', message: 'This service cannot read backups.' };

function statusOf({ created_at, finished_at }: StoredJob) {
  if (finished_at) return 'replaced';
  const age = Date.now() - Date.parse(created_at);
  return age >= 0 && age < CHECK_MS ? 'checking' : 'checked';
}

function jobReply(job: StoredJob) {
  const status = statusOf(job);
  return { ...job, status, report: { counts: {}, users: [], problems: status === 'checking' ? [] : [unreadable] } };
}

const hasRecords = (store: Store, companyId: string) =>
  store.get(
    `SELECT 1 FROM company_rows WHERE company_id = ? AND data IS NOT NULL AND data ->> 'deleted_at' IS NULL
      AND name IN ('parties', 'items', 'invoices', 'payments', 'journal_entries') LIMIT 1`,
    companyId,
  ) !== undefined;

/** Counts the bytes of the body while they arrive, since its announced length may be wrong. The file is not stored. */
async function sizeOfBody(c: Context): Promise<number> {
  let size = 0;
  try {
    for await (const part of c.req.raw.body ?? []) {
      size += part.byteLength;
      if (size > MAX_BACKUP_BYTES) break;
    }
  } catch {
    throw new Problem(400, 'MALFORMED_BODY', 'The body broke off.');
  }
  if (size > MAX_BACKUP_BYTES) throw new Problem(413, 'FILE_TOO_LARGE', `At most ${MAX_BACKUP_BYTES} bytes are taken.`);
  return size;
}

/**
 * The routes for importing another app's backup. This service cannot read backups, so each check ends with the problem
 * `unreadable`.
 */
export function importRoutes(store: Store) {
  const app = new Hono();
  const manager = requireMember(store, Perm.companyManage);
  const path = '/companies/:company/imports';
  const jobsOf = (companyId: string) => store.all<StoredJob>(`${JOB_SQL} ORDER BY rowid DESC`, companyId);

  function jobOf(companyId: string, id: string): StoredJob {
    const job = store.get<StoredJob>(`${JOB_SQL} AND id = ?`, companyId, id);
    if (!job) throw new Problem(404, 'NOT_FOUND', 'There is no such import.');
    return job;
  }

  app.get(path, manager, (c) => c.json(jobsOf(c.var.member.companyId).map(jobReply)));

  app.get(`${path}/:job`, manager, (c) => c.json(jobReply(jobOf(c.var.member.companyId, c.req.param('job')))));

  app.post(`${path}/vyapar`, manager, async (c) => {
    const { companyId } = c.var.member;
    const name = (c.req.query('file_name') ?? '').slice(0, NAME_LENGTH);
    // Receives the file before the checks below: a browser that gets an answer while it is still sending reports a
    // network error.
    const size = await sizeOfBody(c);
    const [id, now] = [v7(), new Date().toISOString()];
    store.transaction(() => {
      if (hasRecords(store, companyId)) throw new Problem(409, 'COMPANY_NOT_EMPTY', 'The company already has records.');
      if (jobsOf(companyId).some((job) => statusOf(job) === 'checking')) {
        throw new Problem(409, 'IMPORT_RUNNING', 'Another backup is being checked.');
      }
      store.run('UPDATE imports SET finished_at = ? WHERE company_id = ? AND finished_at IS NULL', now, companyId);
      store.run('INSERT INTO imports VALUES (?, ?, ?, ?, ?, NULL)', id, companyId, name, size, now);
    });
    return c.json(jobReply(jobOf(companyId, id)), 201);
  });

  app.post(`${path}/:job/commit`, manager, (c) => {
    const status = statusOf(jobOf(c.var.member.companyId, c.req.param('job')));
    if (status !== 'checked') throw new Problem(409, 'NOT_CHECKED', 'This backup does not wait for its import.');
    throw new Problem(409, 'IMPORT_HAS_PROBLEMS', unreadable.message);
  });

  return app;
}
