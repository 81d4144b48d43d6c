import type { Context } from 'hono';
import { HTTPException } from 'hono/http-exception';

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

function problemOf(error: unknown): Problem {
  if (error instanceof Problem) return error;
  if (error instanceof HTTPException) return new Problem(error.status, 'REQUEST_REFUSED', error.message);
  console.error(error);
  return new Problem(500, 'INTERNAL', 'The service failed. Its log says more.');
}

/** Findings quote what was sent, so without these limits an answer could be larger than its question. */
const maxFindings = 10;
const maxTextLength = 200;
const shortened = (text: string) => text.slice(0, maxTextLength);

export function problemDocument(error: unknown) {
  const { status, code, message, extras } = problemOf(error);
  const errors = extras.errors
    ?.slice(0, maxFindings)
    .map((error) => ({ field: shortened(error.field), message: shortened(error.message) }));
  const detail = shortened(message) || undefined;
  return { type: 'about:blank', title: code, status, detail, code, ...extras, errors };
}

/** Every failure leaves as a problem document whose status is that of the reply. */
export function answerProblem(error: unknown, c: Context): Response {
  const body = problemDocument(error);
  c.header('Content-Type', 'application/problem+json');
  return c.body(JSON.stringify(body), body.status as 400);
}
