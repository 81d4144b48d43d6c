/*
 * Serves a company's reports over HTTP: the list a member may open, one page of rows, a workbook,
 * a return file, and a check of that return. The POST handlers share one path: the membership
 * middleware, then `opened` for the definition and the member's access, then the body schema, then
 * `questionOf`, and last the injected `compute`, whose bytes are sent unchanged. Both export
 * routes demand `Perm.reportsExport` and record the export once the file exists.
 */
import { type Context, Hono } from 'hono';
import * as v from 'valibot';
import { Perm } from '@/domain/company/permissions';
import { reportCatalogue, reportsById } from '@/domain/reports/reportCatalogue';
import type { ReportDef } from '@/domain/reports/reportDef';
import { XLSX_MIME } from '@/printing/sheets/xlsx';
import { recordActivity } from '../activity/activity';
import { readBody } from '../http/body';
import { Problem } from '../http/problem';
import { readRow } from '../store/companyRows';
import type { Store } from '../store/store';
import { type Membership, requireMember } from '../team/membership';
import type { DoReportJob } from './engine/job';
import { accessTo, questionOf } from './question';

const JSON_MIME = 'application/json';
const maxPageRows = 1000;

const params = v.optional(v.record(v.string(), v.unknown()), {});
/**
 * Both bounds are inclusive, and fractions are refused: `whole(1, 1000)` accepts 1 and 1000, but
 * not 0 or 2.5.
 */
const whole = (least: number, most: number) => v.pipe(v.number(), v.integer(), v.minValue(least), v.maxValue(most));
/** A label is repeated in each row that contains its code, so a long one would make the file huge. */
const label = v.pipe(v.string(), v.maxLength(1000));
const labels = v.optional(v.record(v.string(), label), {});
/**
 * A list that is left out becomes an empty one, so handlers need no check for undefined. More than
 * 100 entries fail validation.
 */
const few = <Entry extends v.GenericSchema>(entry: Entry) => v.optional(v.pipe(v.array(entry), v.maxLength(100)), []);

const pageBody = v.object({
  params,
  offset: v.optional(whole(0, Number.MAX_SAFE_INTEGER), 0),
  limit: v.optional(whole(1, maxPageRows), 200),
  details: v.optional(v.boolean(), false),
});

const workbookBody = v.object({
  params,
  title: label,
  columns: few(v.object({ id: v.string(), label })),
  subtitle: v.optional(v.string(), ''),
  generated_label: v.optional(label, ''),
  summary_labels: labels,
  value_labels: labels,
  options: few(v.string()),
  head: few(v.object({ label, value: v.string() })),
});

/**
 * The format has no default, so the caller must name one of the two.
 */
const returnBody = v.object({ params, format: v.picklist(['gst-json', 'xlsx']) });

const checkBody = v.object({
  params,
  units_as_others: v.optional(v.boolean(), true),
  empty_state_intra: v.optional(v.boolean(), true),
});

/** The report that the path names. Throws if it does not exist, or if the member may not open it. */
function opened(c: Context, member: Membership, fits: (def: ReportDef) => boolean = () => true): ReportDef {
  const def = reportsById.get(c.req.param('report') ?? '');
  // A report that fails `fits` gets the same 404 as an unknown id, so the GST routes behave as if
  // other reports did not exist. This comes before the access check, so 403 is given only for a
  // report that the route could serve.
  if (!def || !fits(def)) throw new Problem(404, 'NOT_FOUND', 'There is no such report.');
  if (!accessTo(def, member)) throw new Problem(403, 'PERMISSION_DENIED', 'Your role does not allow this.');
  return def;
}

const isFiled = (def: ReportDef) => def.exports.includes('gst-json');

const reply = (c: Context, body: Uint8Array, type: string) =>
  c.body(body as Uint8Array<ArrayBuffer>, 200, { 'Content-Type': type });

export function reportRoutes(store: Store, compute: DoReportJob) {
  const app = new Hono();
  const reports = '/companies/:company/reports';
  const [anyMember, exporter] = [requireMember(store), requireMember(store, Perm.reportsExport)];

  // The label is what tells exports of one report apart in the activity log, because `rowId` holds
  // just the report's id.
  const logExport = ({ companyId, userId }: Membership, { id }: ReportDef, label: string) =>
    recordActivity(store, {
      companyId,
      userId,
      action: 'report.export',
      table: 'reports',
      rowId: id,
      after: { label },
    });

  app.get(reports, anyMember, (c) => {
    // A report without access adds an empty list, which `flatMap` drops. `own_only` marks those
    // where access is limited to `own`.
    const open = reportCatalogue.reports.flatMap((def) => {
      const access = accessTo(def, c.var.member);
      return access ? [{ id: def.id, own_only: access === 'own' }] : [];
    });
    return c.json({ reports: open });
  });

  app.post(`${reports}/:report`, anyMember, async (c) => {
    // The report is checked before the body is read, so a wrong id gives 404 even if the body is
    // invalid too.
    const def = opened(c, c.var.member);
    const { params, ...page } = await readBody(c, pageBody);
    return reply(c, await compute({ ...questionOf(def, c.var.member, params), kind: 'page', page }), JSON_MIME);
  });

  app.post(`${reports}/:report/export`, exporter, async (c) => {
    const { member } = c.var;
    const def = opened(c, member);
    const { params, ...workbook } = await readBody(c, workbookBody);
    // This is awaited before the export is logged, so a computation that throws leaves no entry.
    const file = await compute({ ...questionOf(def, member, params), kind: 'workbook', workbook });
    logExport(member, def, workbook.title);
    return reply(c, file, XLSX_MIME);
  });

  app.post(`${reports}/:report/gst-export`, exporter, async (c) => {
    const { member } = c.var;
    const def = opened(c, member, isFiled);
    const { params, format } = await readBody(c, returnBody);
    const question = questionOf(def, member, params);
    // These come from the question's params, not from the raw body, so the checks below see the
    // same values as the computation.
    const { firm_id: firmId = '', from = '', to = '' } = question.params;
    if (!readRow(store, member.companyId, 'firms', firmId)) {
      throw new Problem(422, 'GST_FIRM_REQUIRED', 'A return is filed for one firm.');
    }
    const isJson = format === 'gst-json';
    // The first seven characters are year and month: 2025-06-01 and 2025-06-30 both give 2025-06
    // and pass, while 2025-06-30 and 2025-07-01 do not. The workbook may cover several months.
    if (isJson && from.slice(0, 7) !== to.slice(0, 7)) {
      throw new Problem(422, 'GST_ONE_MONTH', 'The JSON file is for one month.');
    }
    const file = await compute({ ...question, kind: isJson ? 'gst-json' : 'gst-workbook' });
    logExport(member, def, 'GSTR-1');
    return reply(c, file, isJson ? JSON_MIME : XLSX_MIME);
  });

  // Being a member with access to the report is enough here, and nothing is logged, since this
  // returns a check and not an export.
  app.post(`${reports}/:report/gst-errors`, anyMember, async (c) => {
    const def = opened(c, c.var.member, isFiled);
    const { params, units_as_others: unitsAsOthers, empty_state_intra: emptyStateIntra } = await readBody(c, checkBody);
    const question = questionOf(def, c.var.member, params);
    return reply(c, await compute({ ...question, kind: 'gst-check', unitsAsOthers, emptyStateIntra }), JSON_MIME);
  });

  return app;
}
