import { NetworkError } from '@/core/api/errors';
import type { GarvelApi } from '@/core/api/garvelApi';
import type { ReportResult, ReportRow } from '@/core/api/reports';
import { toUserError, type UserError } from '@/core/api/userError';
import type { Platform } from '@/core/device/platform';
import type { PlainMessageId, T } from '@/core/messages/useT';
import type { Party } from '@/data/parties/partyList';
import type { ReportDef } from '@/domain/reports/reportDef';
import type { ActionResult } from '../../shared/editing/useAction';
import type { ReportRequest } from '../run/reportQuestion';

/** A report's state at the moment when a print or export is started. */
export interface OutputJob extends ReportRequest {
  readonly api: Pick<GarvelApi, 'runReport' | 'exportReport' | 'exportGstReturn'>;
  readonly platform: Pick<Platform, 'kind' | 'print' | 'files'>;
  readonly t: T;
  readonly companyId: string;
  readonly today: string;
  readonly costView: boolean;
  readonly def: ReportDef;
  readonly ready: boolean;
  readonly lazy: boolean;
  readonly subtitle: string;
  readonly party: Party | null;
  /**
   * The loaded rows. Null until the rows for the current parameters are loaded: earlier ones would be printed under the
   * wrong heading.
   */
  readonly shown: { readonly result: ReportResult; readonly rows: readonly ReportRow[] } | null;
}

export type ReportFileResult =
  | { readonly ok: true; readonly savedAs?: string | null }
  | { readonly ok: false; readonly message: PlainMessageId; readonly error?: UserError };

export const outputRefused = (message: PlainMessageId): ReportFileResult => ({ ok: false, message });

export const outputFailed = (error: unknown, otherwise: PlainMessageId): ReportFileResult => ({
  ok: false,
  message: error instanceof NetworkError ? 'report_err_offline' : otherwise,
  error: toUserError(error),
});

/** The message after a print or export. There is none after a successful print. */
export function reportFileMessage(result: ReportFileResult): ActionResult {
  if (!result.ok) return { ok: false, message: result.message };
  return result.savedAs ? { ok: true, message: 'report_exported', values: { file: result.savedAs } } : { ok: true };
}
