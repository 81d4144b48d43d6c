import type { Context } from 'hono';
import { HTTPException } from 'hono/http-exception';
import { mayLog } from './logRoom';

export interface FieldProblem {
  readonly field: string;
  readonly message: string;
}

interface ProblemExtras {
  readonly type?: string;
  readonly errors?: readonly FieldProblem[];
  readonly min_version?: string;
  readonly download_url?: string;
}

/** Thrown by a route to answer with an error. The app picks its text by `code`, else by `status`. */
export class Problem extends Error {
  override name = 'Problem';
  readonly status: number;
  readonly code: string;
  readonly extras: ProblemExtras;

  constructor(status: number, code: string, detail = '', extras: ProblemExtras = {}) {
    super(detail);
    this.status = status;
    this.code = code;
    this.extras = extras;
  }
}

/** `fault` explains what is wrong with the service's database file, if that caused the error. */
function problemOf(error: unknown, fault?: string | null): Problem {
  if (error instanceof Problem) return error;
  if (error instanceof HTTPException) return new Problem(error.status, 'REQUEST_REFUSED', error.message);
  if (fault) {
    if (mayLog('', fault)) console.error(fault);
    return new Problem(503, 'STORE_FAILED', 'The service cannot use its file. Its log says more.');
  }
  console.error(error);
  return new Problem(500, 'INTERNAL', 'The service failed. Its log says more.');
}

/**
 * Limits for the details of an error answer. The details quote the request, so without limits the answer could be
 * larger than the request.
 */
const maxFindings = 10;
const maxTextLength = 200;
const shorten = (text: string) => text.slice(0, maxTextLength);

export function problemDocument(error: unknown, fault?: string | null) {
  const { status, code, message, extras } = problemOf(error, fault);
  const errors = extras.errors
    ?.slice(0, maxFindings)
    .map((error) => ({ field: shorten(error.field), message: shorten(error.message) }));
  const detail = shorten(message) || undefined;
  return { type: 'about:blank', title: code, status, detail, code, ...extras, errors };
}

/** Answers any error with a problem document (`application/problem+json`) and its HTTP status. */
export function answerProblem(error: unknown, c: Context, fault?: string | null): Response {
  const body = problemDocument(error, fault);
  c.header('Content-Type', 'application/problem+json');
  return c.body(JSON.stringify(body), body.status as 400);
}
