/*
 * Brings a backup of another app into a company, in steps that the service carries out.
 * `uploadVyaparBackup` sends the file and returns a job, `getImport` reads its state again while
 * the service works, and `commitImport` confirms the import with a start date and the users'
 * logins. Each call returns the job through `toImportJob`, so callers see the same shape at every
 * step. No state is kept here: the company id and the job id tie the steps together.
 */
import { apiPath, queryString } from './apiPath';
import type { ApiClient } from './client';

interface ImportUser {
  readonly vyaparId: string;
  readonly name: string;
  readonly login: string;
  readonly role: string;
  readonly joined: boolean;
  readonly active: boolean;
}

/**
 * The import of a backup from another app. The service first checks the backup, and the user must then confirm the
 * import.
 */
export interface ImportJob {
  readonly id: string;
  /**
   * "checking" and "importing" mean that the service is still at work. "checked" means that the check has ended and
   * nothing is imported yet.
   */
  readonly status: string;
  readonly fileName: string;
  readonly fileBytes: number;
  /**
   * Stays a string, unlike `createdAt` and `finishedAt`, which become `Date` objects.
   */
  readonly startDate: string | null;
  readonly error: string | null;
  readonly createdAt: Date;
  readonly finishedAt: Date | null;
  readonly report: {
    readonly version: number;
    /** Whether an import from this version of the other app was ever tested. False if the service does not say. */
    readonly versionTested: boolean;
    readonly counts: Readonly<Record<string, number>>;
    readonly notes: readonly unknown[];
    readonly problems: readonly unknown[];
    readonly unmappedSettings: readonly unknown[];
    readonly users: readonly ImportUser[];
  };
}

/**
 * A job as it arrives. The object `report` must be there, but each of its fields may be absent.
 */
interface WireImportJob {
  readonly id: string;
  readonly status: string;
  readonly file_name: string;
  readonly file_bytes: number;
  readonly start_date?: string | null;
  readonly error?: string | null;
  readonly created_at: string;
  readonly finished_at?: string | null;
  readonly report: {
    readonly version?: number;
    readonly version_tested?: boolean;
    readonly counts?: Readonly<Record<string, number>>;
    readonly notes?: readonly unknown[];
    readonly problems?: readonly unknown[];
    readonly unmapped_settings?: readonly unknown[];
    readonly users?: readonly (Omit<ImportUser, 'vyaparId'> & { readonly vyapar_id: string })[];
  };
}

/**
 * Fills whatever the service left out, so that screens can read counts and lists without checks: a
 * `report` of `{}` gives version 0, `versionTested` false, no counts and empty lists. `finishedAt`
 * is null as long as the job has no end time. This test matters, because `new Date(null)` would
 * give the year 1970.
 */
export const toImportJob = ({ report, ...wire }: WireImportJob): ImportJob => ({
  id: wire.id,
  status: wire.status,
  fileName: wire.file_name,
  fileBytes: wire.file_bytes,
  startDate: wire.start_date ?? null,
  error: wire.error ?? null,
  createdAt: new Date(wire.created_at),
  finishedAt: wire.finished_at ? new Date(wire.finished_at) : null,
  report: {
    version: report.version ?? 0,
    versionTested: report.version_tested ?? false,
    counts: report.counts ?? {},
    notes: report.notes ?? [],
    problems: report.problems ?? [],
    unmappedSettings: report.unmapped_settings ?? [],
    users: (report.users ?? []).map(({ vyapar_id, name, login, role, joined, active }) => ({
      vyaparId: vyapar_id,
      name,
      login,
      role,
      joined,
      active,
    })),
  },
});

/**
 * What the user confirms. Each entry in `users` links a user of the backup, by `vyaparId`, to the
 * email, role and password for this app.
 */
interface ImportCommit {
  readonly startDate: string;
  readonly users: readonly {
    readonly vyaparId: string;
    readonly email: string;
    readonly role: string;
    readonly password: string;
  }[];
}

export const importCalls = (client: ApiClient) => ({
  // The request body is the bare file, with no JSON around it, so the name travels in the query.
  // `queryString` encodes it: "Shop (2).vyb" becomes `Shop%20(2).vyb`.
  async uploadVyaparBackup(companyId: string, { name, data }: { name: string; data: Uint8Array<ArrayBuffer> }) {
    return toImportJob(
      await client.request({
        method: 'POST',
        path: apiPath`/v1/companies/${companyId}/imports/vyapar` + queryString({ file_name: name }),
        raw: { data, contentType: 'application/octet-stream' },
      }),
    );
  },

  // Reads the job once. A caller that waits for "checking" or "importing" to end must call it
  // repeatedly.
  async getImport(companyId: string, jobId: string) {
    return toImportJob(
      await client.request({ method: 'GET', path: apiPath`/v1/companies/${companyId}/imports/${jobId}` }),
    );
  },

  async listImports(companyId: string) {
    // `as const` keeps `method` the literal 'GET'. Without it, the type would widen to string.
    const call = { method: 'GET', path: apiPath`/v1/companies/${companyId}/imports` } as const;
    return (await client.request<WireImportJob[]>(call)).map(toImportJob);
  },

  // Meant for a job whose check has ended. The status is not tested here, so a refusal by the
  // service reaches the caller as an error. The body carries passwords and shouldn't be logged.
  async commitImport(companyId: string, jobId: string, { startDate, users }: ImportCommit) {
    return toImportJob(
      await client.request({
        method: 'POST',
        path: apiPath`/v1/companies/${companyId}/imports/${jobId}/commit`,
        body: {
          start_date: startDate,
          users: users.map(({ vyaparId, email, role, password }) => ({ vyapar_id: vyaparId, email, role, password })),
        },
      }),
    );
  },
});
