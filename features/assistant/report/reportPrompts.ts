/*
 * Builds the prompt for a required parameter that has no value yet. A missing name becomes a
 * search among the loaded records, and a missing enum becomes a list of its options, whose ids are
 * kept so that a pick can go straight back into the question.
 */
import type { T } from '@/core/messages/useT';
import type { ReportDef, ReportParamDef } from '@/domain/reports/reportDef';
import { catalogueLabel, reportParam } from '../../reports/model/reportDefs';
import { statusLabel } from '../../reports/model/reportLabels';
import { type AnswerPrompt, searchPrompt } from '../names/namePrompts';
import type { NameLists } from '../names/useNameLists';
import type { MissingParam } from './reportPlan';

export interface ParamPrompt extends AnswerPrompt {
  /** The parameter's id. */
  readonly key: string;
  readonly kind: MissingParam['kind'];
}

const ANY_STATUS = 'report_col_status';

/**
 * A label set by the report wins over the general status label. An option with neither gets the
 * generic status word.
 */
export const optionText = (param: ReportParamDef | null, option: string, t: T): string =>
  t(catalogueLabel(param?.option_labels?.[option] ?? statusLabel(option)?.label ?? ANY_STATUS));

export function paramPrompt(
  def: ReportDef | null,
  missing: MissingParam,
  lists: NameLists['lists'],
  typed: string,
  t: T,
): ParamPrompt {
  const { param: key, kind } = missing;
  if (kind === 'name') return { key, kind, ...searchPrompt(missing.field, lists[missing.field] ?? [], typed, t) };
  const param = reportParam(def, key);
  return {
    key,
    kind,
    title: t('assistant_whichOption', { label: t(catalogueLabel(param?.label ?? ANY_STATUS)) }),
    options: missing.options.map((id) => ({ id, label: optionText(param, id, t) })),
  };
}
