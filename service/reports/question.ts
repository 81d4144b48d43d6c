import * as v from 'valibot';
import { type ColumnFilter, type ColumnFilters, isNumberText } from '@/data/store/columnFilter';
import { readJson } from '@/data/store/jsonText';
import { Perm } from '@/domain/company/permissions';
import type { ReportColumnDef, ReportDef, ReportParamDef } from '@/domain/reports/reportDef';
import { isRealDay } from '@/domain/shared/dateShape';
import { isJsonObject } from '@/domain/shared/isJsonObject';
import { Problem } from '../http/problem';
import type { Membership } from '../team/membership';
import type { ReportQuestion } from './engine/job';
import type { Params } from './engine/report';
import { shownColumns } from './engine/shownColumns';

/**
 * Whether a member may see the whole report, or only the member's own bills in it. Returns null if the member may not
 * open the report.
 */
export function accessTo(def: ReportDef, { permissions }: Membership): 'whole' | 'own' | null {
  if (def.cost && !permissions.has(Perm.costView)) return null;
  if (permissions.has(def.perm)) return 'whole';
  return def.own_perm && permissions.has(def.own_perm) ? 'own' : null;
}

function refuse(param: string, message: string): never {
  const errors = [{ field: `params.${param}`, message }];
  throw new Problem(422, 'VALIDATION_FAILED', 'Some fields are missing or wrong.', { errors });
}

type Sent = Readonly<Record<string, unknown>>;

function sentText(sent: Sent, id: string): string {
  const value = sent[id] ?? '';
  return typeof value === 'string' ? value : refuse(id, 'Must be a text.');
}

/** Checks the value of a parameter. An empty text means that nothing was chosen. */
function paramValue({ id, type, required, options = [] }: ReportParamDef, value: string): string {
  if (value === '') return required ? refuse(id, 'Is required.') : '';
  if (type === 'date' && !isRealDay(value)) refuse(id, 'Is no day of the calendar.');
  if (type === 'enum' && !options.includes(value)) refuse(id, 'Is none of the options.');
  if (type !== 'toggle') return value;
  return value === '1' ? value : value === '0' ? '' : refuse(id, 'Is "1" when on.');
}

function paramsOf(def: ReportDef, sent: Sent): Params {
  const view = def.views ? sentText(sent, 'view') || (def.views[0] ?? '') : '';
  if (def.views && !def.views.includes(view)) refuse('view', 'Is no view of this report.');
  const chosen = def.params.flatMap((param) => {
    const value = paramValue(param, sentText(sent, param.id));
    return value && (!param.views || param.views.includes(view)) ? [[param.id, value]] : [];
  });
  const params: Params = { ...Object.fromEntries(chosen), ...(view && { view }) };
  if ((params.from ?? '') > (params.to ?? '')) refuse('from', 'Lies after the end of the period.');
  return params;
}

const bounded = <Kind extends string>(kind: Kind, fits: (text: string) => boolean) => {
  const bound = v.pipe(v.string(), v.maxLength(40), v.check(fits));
  const op = v.picklist(['eq', 'lt', 'gt', 'range']);
  return v.object({ kind: v.literal(kind), op, value: bound, to: v.exactOptional(bound) });
};

const filterSchema = v.variant('kind', [
  v.object({ kind: v.literal('text'), op: v.picklist(['contains', 'exact']), value: v.string() }),
  bounded('number', isNumberText),
  bounded('date', isRealDay),
  v.object({ kind: v.literal('status'), value: v.string() }),
  v.object({ kind: v.literal('list'), values: v.pipe(v.array(v.string()), v.maxLength(500)) }),
]);

function filterKinds({ type, filter }: ReportColumnDef): readonly ColumnFilter['kind'][] {
  if (filter === 'none' || ['line', 'breakup', 'gst_section', 'gst_line'].includes(type)) return [];
  if (filter === 'list' || type === 'payment_types' || type === 'state') return ['list'];
  if (type === 'status') return ['status', 'list'];
  if (type === 'text' || type === 'bank_txn') return ['text'];
  return type === 'date' ? ['date'] : ['number'];
}

/**
 * Checks the column filters. `columns` has only those that the member may see: by trying filters on a hidden cost,
 * somebody could find it out.
 */
function filtersOf(columns: readonly ReportColumnDef[], json: string): ColumnFilters {
  if (json === '') return {};
  const sent = readJson(json);
  if (!isJsonObject(sent)) refuse('filters', 'Is no JSON object.');
  const isStatement = columns.some(({ type }) => type === 'line');
  const filters = Object.entries(sent).map(([id, value]) => {
    const column = columns.find((each) => each.id === id);
    if (!column || isStatement) refuse('filters', `${id} is no column of this report.`);
    const read = v.safeParse(filterSchema, value);
    const fits = read.success && filterKinds(column).includes(read.output.kind);
    return fits ? [id, read.output] : refuse('filters', `The filter of ${id} does not fit the column.`);
  });
  return Object.fromEntries(filters);
}

/** Checks the request of a member who may open the report. Throws a `Problem` if a parameter or filter is wrong. */
export function questionOf(def: ReportDef, member: Membership, sent: Sent): ReportQuestion {
  const ownOnly = accessTo(def, member) === 'own';
  const seesCosts = member.permissions.has(Perm.costView);
  const params = { ...paramsOf(def, sent), ...(ownOnly && { user_id: member.userId }) };
  const filters = filtersOf(shownColumns(def, params, seesCosts), sentText(sent, 'filters'));
  const at = new Date().toISOString();
  return { companyId: member.companyId, reportId: def.id, params, filters, seesCosts, ownOnly, at };
}
