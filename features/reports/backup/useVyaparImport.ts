/*
 * Drives the import from choosing a file to the running job. The job itself lives in
 * `useImportJob`, which polls it; this hook adds the start date, the editable user drafts and the
 * two requests. Upload and commit share `send`, so they can't overlap, and the job in each
 * response is put into the shared state, where a working status starts the polling. When a job
 * arrives as checked, its users become drafts, and the import can start once nothing blocks it.
 */
import { useState } from 'react';
import type { ImportJob } from '@/core/api/imports';
import { toUserError, type UserError } from '@/core/api/userError';
import { useApi } from '@/core/app/accessors';
import { todayIso } from '@/core/calendar/calendar';
import { useCompanyData } from '@/core/company/companyContext';
import { useOneAtATime } from '@/core/forms/oneAtATime';
import type { PlainMessageId } from '@/core/messages/useT';
import { plainText } from '../../shared/values/plainText';
import {
  blockers,
  countRows,
  defaultStartDate,
  type ImportUserDraft,
  importRoles,
  MAX_BACKUP_BYTES,
  stageOf,
  userDrafts,
  userProblem,
} from './importRules';
import { useImportJob } from './useImportJob';

export interface BackupFile {
  readonly name: string;
  readonly size: number;
  readonly data: Uint8Array<ArrayBuffer>;
}

type ImportResult = { readonly ok: true } | { readonly ok: false; readonly error: UserError };

/**
 * Tied to a job by its id, so drafts of an earlier backup are never shown or sent with another
 * one.
 */
interface Drafts {
  readonly jobId: string | null;
  readonly users: readonly ImportUserDraft[];
}

const noDrafts: Drafts = { jobId: null, users: [] };

const refused = (message: PlainMessageId, detail: string | null = null): ImportResult => ({
  ok: false,
  error: { message, detail },
});

/**
 * Imports a backup of another app into an empty company: the service checks the file, the user reviews the result, and
 * the service imports it.
 */
export function useVyaparImport() {
  const api = useApi();
  const { companyId } = useCompanyData();
  const { job, setJob, error, setError, loading } = useImportJob();
  const [startDate, setStartDate] = useState(() => defaultStartDate(todayIso()));
  const [drafts, setDrafts] = useState(noDrafts);
  // Tells the two requests apart: an upload shows as the stage "uploading", while a commit keeps
  // the stage and sets `busy`.
  const [sending, setSending] = useState<'backup' | 'commit' | null>(null);
  const { run: runExclusive } = useOneAtATime();

  // Takes the users from each job only once: a later response must not overwrite the user's changes.
  if (job?.status === 'checked' && drafts.jobId !== job.id) {
    // Set during rendering, so React renders again at once with the new drafts. The comparison of
    // ids above ends this after one round.
    setDrafts({ jobId: job.id, users: userDrafts(job.report.users) });
  }
  // With no job, the id is undefined and never equals the initial null, so the list is empty.
  const users = drafts.jobId === job?.id ? drafts.users : [];
  const changeUsers = (change: (user: ImportUserDraft) => ImportUserDraft) =>
    setDrafts((last) => ({ ...last, users: last.users.map(change) }));
  const blocked = blockers(job, users, startDate);

  async function send(what: 'backup' | 'commit', call: () => Promise<ImportJob>): Promise<ImportResult> {
    const result = await runExclusive(async (): Promise<ImportResult> => {
      setSending(what);
      setError(null);
      try {
        setJob(await call());
        return { ok: true };
      } catch (failure) {
        // The failure goes two ways: into the state for the screen, and back to the caller. The
        // previous job is kept, so the user can try again.
        const userError = toUserError(failure);
        setError(userError);
        return { ok: false, error: userError };
      } finally {
        setSending(null);
      }
    });
    // No result means that another request was still running and this one was not sent.
    return result ?? refused('import_err_running');
  }

  async function upload(file: BackupFile): Promise<ImportResult> {
    // Accepts the endings .vyb and .vyp in upper or lower case. Both checks run before `send`, so
    // a refused file neither makes a request nor clears an earlier error.
    if (!/\.vy[bp]$/i.test(file.name)) return refused('import_err_type', file.name);
    if (file.size > MAX_BACKUP_BYTES) return refused('import_err_tooLarge');
    return send('backup', () => api.uploadVyaparBackup(companyId, file));
  }

  async function start(): Promise<ImportResult> {
    if (!job || blocked.length > 0) return refused(blocked[0] ?? 'import_block_notChecked');
    // Only included users are sent, with the email in the same normalized form that drafts start
    // with, since the user may have typed it differently.
    const included = users.filter(({ include }) => include).map((user) => ({ ...user, email: plainText(user.email) }));
    const result = await send('commit', () => api.commitImport(companyId, job.id, { startDate, users: included }));
    // Passwords are dropped once the service has accepted them. After a failure they stay, so the
    // user needn't type them again.
    if (result.ok) changeUsers((user) => ({ ...user, password: '' }));
    return result;
  }

  return {
    loading,
    stage: stageOf(job, sending === 'backup'),
    job,
    busy: sending === 'commit',
    error,
    counts: countRows(job?.report.counts ?? {}),
    upload,
    startDate,
    setStartDate,
    users: users.map((user) => ({ ...user, problem: userProblem(user) })),
    roles: importRoles,
    // Changes the drafts only; nothing is sent before `start`. An unknown id changes no one.
    setUser: (vyaparId: string, changes: Partial<ImportUserDraft>) =>
      changeUsers((user) => (user.vyaparId === vyaparId ? { ...user, ...changes } : user)),
    blocked,
    start,
    // Returns the screen to choosing a file. It sends no request, so the job at the service is not
    // cancelled, and the chosen start date is kept.
    reset() {
      setJob(null);
      setError(null);
      setDrafts(noDrafts);
    },
  };
}
