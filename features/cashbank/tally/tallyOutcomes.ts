/*
 * Translates answers and errors of the Tally service into results with a message key and its
 * values. The functions are pure and keep no state; the hooks call the outcome functions for an
 * answer, and `tallyFailure` for a call that was rejected. In each function the first matching
 * case wins, so the order of the checks matters.
 */
import { ApiError, NetworkError } from '@/core/api/errors';
import type { TallyPushResult, TallyTestResult } from '@/core/api/tally';
import type { ActionResult } from '../../shared/editing/useAction';

const NO_TEXT = '—';

export function tallyOutcome({ masters, voucher }: TallyPushResult): ActionResult {
  // An error of the voucher is preferred to one of the masters, and only the first one is shown.
  const line = voucher.lineErrors[0] ?? masters.lineErrors[0];
  const text = voucher.text || NO_TEXT;
  if (voucher.exceptions > 0 && !line) return { ok: false, message: 'tally_exception', values: { reply: text } };
  // Without errors, a voucher that was neither created nor altered still counts as rejected, for
  // example if it was ignored.
  if (voucher.errors > 0 || voucher.created + voucher.altered === 0) {
    return { ok: false, message: 'tally_rejected', values: { error: line || text } };
  }
  return { ok: true, message: voucher.created === 0 ? 'tally_updated' : 'tally_sent' };
}

export function tallyTestOutcome(result: TallyTestResult): ActionResult {
  const { url, reply, company, companyFound } = result;
  const open = result.companies.join(', ');
  if (!result.reachable) return { ok: false, message: 'tally_testUnreachable', values: { url, error: reply } };
  // Compared with false, because an undefined `companyFound` means something else: it falls
  // through to the messages without a company name.
  if (companyFound === false) return { ok: false, message: 'tally_testCompanyMissing', values: { company, open } };
  if (companyFound) return { ok: true, message: 'tally_testCompanyOk', values: { company } };
  if (result.companies.length > 0) return { ok: true, message: 'tally_testOkCompanies', values: { open } };
  return { ok: true, message: 'tally_testOk', values: { reply: reply || 'TallyPrime' } };
}

/** Messages for errors that the user can solve in the settings, by the service's error code. */
export const tallySetupFailures: Readonly<Record<string, ActionResult>> = {
  TALLY_NOT_SET_UP: { ok: false, message: 'tally_notSetUp' },
  TALLY_OFF: { ok: false, message: 'tally_off' },
};

/** The message for a failed call. `known` has messages for certain error codes. */
export function tallyFailure(error: unknown, known: Readonly<Record<string, ActionResult>> = {}): ActionResult {
  if (error instanceof NetworkError) return { ok: false, message: 'report_err_offline' };
  // Any other error has neither code nor detail here, so it ends as `tally_failed` with an empty
  // text.
  const { code, detail } = error instanceof ApiError ? error : {};
  return known[code ?? ''] ?? { ok: false, message: 'tally_failed', values: { error: detail || code || '' } };
}
