import { useEffect, useState } from 'react';
import { ApiError, SessionExpiredError } from '@/core/api/errors';
import type { ImportJob } from '@/core/api/imports';
import { toUserError, type UserError } from '@/core/api/userError';
import { useApi } from '@/core/app/accessors';
import { useCompanyData } from '@/core/company/companyContext';

const POLL_MS = 1500;

const isAtWork = ({ status }: ImportJob) => status === 'checking' || status === 'importing';

/**
 * Errors that end the polling: the job no longer exists, or this user or app version has no access to it. Other errors
 * may be temporary.
 */
const isFinal = (error: unknown) =>
  error instanceof SessionExpiredError ||
  (error instanceof ApiError && [401, 403, 404, 410, 426].includes(error.status));

/** The company's unfinished import. Polls the service while it checks or imports the backup. */
export function useImportJob() {
  const api = useApi();
  const { companyId } = useCompanyData();
  const [job, setJob] = useState<ImportJob | null>(null);
  const [error, setError] = useState<UserError | null>(null);
  const [loading, setLoading] = useState(true);

  useEffect(() => {
    let open = true;
    api
      .listImports(companyId)
      .then((jobs) => {
        const unfinished = jobs.find((each) => isAtWork(each) || each.status === 'checked') ?? null;
        // Keeps the job of a backup that was uploaded while the list of jobs was loading: this job is newer than the
        // list.
        if (open) setJob((sent) => sent ?? unfinished);
      })
      .catch((failure) => open && setError(toUserError(failure)))
      .finally(() => open && setLoading(false));
    return () => {
      open = false;
      setJob(null);
    };
  }, [api, companyId]);

  useEffect(() => {
    if (!job || !isAtWork(job)) return;
    let wanted = true;
    const poll = async () => {
      try {
        const next = await api.getImport(companyId, job.id);
        if (!wanted) return;
        setError(null);
        setJob(next);
      } catch (failure) {
        if (!wanted) return;
        setError(toUserError(failure));
        if (!isFinal(failure)) timer = setTimeout(poll, POLL_MS);
      }
    };
    let timer = setTimeout(poll, POLL_MS);
    return () => {
      wanted = false;
      clearTimeout(timer);
    };
  }, [api, companyId, job]);

  return { job, setJob, error, setError, loading };
}
