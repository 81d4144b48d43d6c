import type { ReportParams } from '@/core/api/reports';
import type { PlainMessageId, T } from '@/core/messages/useT';
import type { ReportDef, ReportParamDef } from '@/domain/reports/reportDef';
import type { FilterOption } from '../../shared/lists/columnFilters';
import { catalogueLabel } from '../model/reportDefs';
import { type NamedChoice, namedOption } from '../model/reportFilters';
import { type LabelTable, statusLabel } from '../model/reportLabels';
import { paramInView } from '../model/reportViews';

/** A report parameter that is set by a toggle or a select field. */
export interface ReportControl {
  readonly id: string;
  readonly kind: 'toggle' | 'select';
  readonly label: PlainMessageId;
  /** Empty if nothing is chosen. "1" for a toggle that is on. */
  readonly value: string;
  readonly anyLabel: PlainMessageId;
  readonly help?: PlainMessageId;
  readonly required?: boolean;
  readonly options: readonly FilterOption[];
}

export type ControlChoices = Readonly<Record<'banks' | 'categories' | 'partyGroups', readonly NamedChoice[]>>;

const anyLabels: LabelTable = {
  category_id: 'report_anyCategory',
  group_id: 'report_anyGroup',
  doc_type: 'report_anyType',
  direction: 'report_bothDirections',
  balance: 'report_anyBalance',
};

const helps: LabelTable = {
  remove_einvoice: 'gstr1_removeEinvoiceHelp',
  non_tax_exempt: 'gstr1_nonTaxExemptHelp',
  section: 'gstr1_sectionHelp',
};

type Look = Pick<ReportControl, 'kind' | 'label' | 'options' | 'required'>;

/**
 * Returns the kind, label and options of the control for a parameter. Null if the parameter has a picker of its own or
 * no control at all.
 */
function lookOf(param: ReportParamDef, { banks, categories, partyGroups }: ControlChoices, t: T): Look | null {
  const kind = 'select';
  switch (param.type) {
    case 'toggle':
      return { kind: 'toggle', label: catalogueLabel(param.label ?? 'report_view'), options: [] };
    case 'bank':
      return { kind, label: 'report_bank', required: true, options: banks.map(namedOption) };
    case 'category':
      return { kind, label: 'report_col_category', options: categories.map(namedOption) };
    case 'party_group':
      return partyGroups.length > 0 ? { kind, label: 'report_col_group', options: partyGroups.map(namedOption) } : null;
    case 'enum': {
      const labelOf = (id: string) => param.option_labels?.[id] ?? statusLabel(id)?.label ?? 'report_col_status';
      const options = (param.options ?? []).map((id) => ({ id, label: t(catalogueLabel(labelOf(id))) }));
      return { kind, label: catalogueLabel(param.label ?? 'report_col_status'), required: param.required, options };
    }
    default:
      return null;
  }
}

/** `params` are the parameters of the request, which include the defaults of required parameters. */
export const reportControls = (
  def: ReportDef,
  { view, params }: { readonly view: string | null; readonly params: ReportParams },
  choices: ControlChoices,
  t: T,
): ReportControl[] =>
  def.params.flatMap((param) => {
    const { id, hidden, any_label, help } = param;
    const look = !hidden && paramInView(param, view) && lookOf(param, choices, t);
    if (!look) return [];
    return {
      id,
      value: params[id] ?? '',
      anyLabel: catalogueLabel(any_label ?? anyLabels[id] ?? 'report_anyStatus'),
      help: help ? catalogueLabel(help) : helps[id],
      ...look,
    };
  });

/** Label of the chosen option. Empty if none is chosen. */
export const controlValueText = ({ value, options }: ReportControl): string =>
  options.find(({ id }) => id === value)?.label ?? value;
