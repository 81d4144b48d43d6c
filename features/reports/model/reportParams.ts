import type { ReportParams } from '@/core/api/reports';
import type { ReportDef } from '@/domain/reports/reportDef';
import { hasParam } from './reportDefs';
import type { ReportRange } from './reportPeriods';

export interface ReportParamInput {
  readonly date: string;
  readonly range: ReportRange;
  /** The chosen values, by the parameter's id. An empty string means no choice. */
  readonly filters: ReportParams;
  readonly view?: string | null;
  readonly firstBankId?: string | null;
  /** The column filters, serialized by `filtersParam`. */
  readonly filtersJson?: string;
}

export const paramDefaults = (def: ReportDef | null): ReportParams =>
  Object.fromEntries(def?.params.flatMap((param) => (param.default ? [[param.id, param.default]] : [])) ?? []);

/**
 * Builds the parameters of a report request. Keep their order: it is part of the cache key of the copy that is shown
 * offline.
 */
export function buildReportParams(def: ReportDef, input: ReportParamInput): ReportParams {
  const params: Record<string, string> = {};
  if (hasParam(def, 'date')) params.date = input.date;
  if (hasParam(def, 'from')) {
    params.from = input.range.from;
    params.to = input.range.to;
  }
  for (const [id, value] of Object.entries(input.filters)) {
    if (value && hasParam(def, id)) params[id] = value;
  }
  for (const { id, type } of def.params) {
    if (type === 'bank' && input.firstBankId) params[id] ??= input.firstBankId;
  }
  for (const { id, type, required, options } of def.params) {
    if (type === 'enum' && required) params[id] ??= options?.[0] ?? '';
  }
  if (input.view) params.view = input.view;
  if (input.filtersJson) params.filters = input.filtersJson;
  return params;
}
