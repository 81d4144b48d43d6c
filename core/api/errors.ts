/** An error in one field of the request. */
export interface FieldError {
  readonly field: string;
  readonly message: string;
}

interface ApiErrorFields {
  readonly status: number;
  readonly type?: string;
  readonly title?: string;
  readonly detail?: string;
  /** The service's code for the error, such as "EMAIL_TAKEN". */
  readonly code?: string;
  readonly errors?: readonly FieldError[];
  /** The oldest app version that the service accepts. `downloadUrl` leads to a newer version. */
  readonly minVersion?: string;
  readonly downloadUrl?: string;
}

/** The body of an error response: "problem details" (RFC 9457) with some fields of this service. */
export interface ProblemDocument {
  readonly type?: string;
  readonly title?: string;
  readonly status: number;
  readonly detail?: string;
  readonly code?: string;
  readonly errors?: readonly FieldError[];
  readonly min_version?: string;
  readonly download_url?: string;
}

function problemIn(text: string): ProblemDocument | null {
  try {
    const body = JSON.parse(text) as ProblemDocument | null;
    return Number.isInteger(body?.status) ? body : null;
  } catch {
    return null;
  }
}

const textOrNothing = (value: unknown) => (typeof value === 'string' ? value : undefined);

function fieldErrorsIn(errors: unknown): FieldError[] {
  if (!Array.isArray(errors)) return [];
  return errors.map((error) => ({ field: `${error?.field ?? ''}`, message: `${error?.message ?? ''}` }));
}

/** The service answered with an error. */
export class ApiError extends Error {
  override name = 'ApiError';
  readonly status: number;
  readonly type: string;
  readonly title: string;
  readonly detail?: string;
  readonly code?: string;
  readonly errors: readonly FieldError[];
  readonly minVersion?: string;
  readonly downloadUrl?: string;

  constructor(fields: ApiErrorFields) {
    const title = fields.title ?? `HTTP ${fields.status}`;
    const detail = fields.detail ? `: ${fields.detail}` : '';
    super(`ApiError(${fields.status} ${fields.code || title}${detail})`);
    this.status = fields.status;
    this.type = fields.type ?? 'about:blank';
    this.title = title;
    this.errors = fields.errors ?? [];
    this.detail = fields.detail;
    this.code = fields.code;
    this.minVersion = fields.minVersion;
    this.downloadUrl = fields.downloadUrl;
  }

  /** If the body is not a problem document, e.g. the error page of a proxy, only the HTTP status is known. */
  static fromBody(status: number, text: string): ApiError {
    const problem = problemIn(text);
    if (!problem) return new ApiError({ status });
    return new ApiError({
      status: problem.status,
      type: textOrNothing(problem.type),
      title: textOrNothing(problem.title),
      detail: textOrNothing(problem.detail),
      code: textOrNothing(problem.code),
      errors: fieldErrorsIn(problem.errors),
      minVersion: textOrNothing(problem.min_version),
      downloadUrl: textOrNothing(problem.download_url),
    });
  }
}

/** The service could not be reached, or the connection broke. */
export class NetworkError extends Error {
  override name = 'NetworkError';
}

/** The session is over, e.g. because the service refused the refresh token or another user has signed in. */
export class SessionExpiredError extends Error {
  override name = 'SessionExpiredError';

  constructor() {
    super('session expired');
  }
}

/** The user's role does not allow a write. Thrown on this device, before anything is sent. */
export class NoPermissionError extends Error {
  override readonly name = 'NoPermissionError';
}
