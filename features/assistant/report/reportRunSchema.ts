/*
 * Defines which arguments a `report.run` intent may carry. The allowed words are gathered from the
 * report definitions and period list when the module loads, so a new report widens the schema
 * without a change here. Because words of all reports are pooled, a parsed intent is well formed
 * but may still pair a report with a status, toggle or column of another one.
 */
import * as v from 'valibot';
import { rankColumns } from '@/domain/reports/rankColumns';
import type { ReportDef, ReportParamType } from '@/domain/reports/reportDef';
import { isRealDay } from '@/domain/shared/dateShape';
import { reportDefs } from '../../reports/model/reportDefs';
import { reportPeriods } from '../../reports/model/reportPeriods';
import { spokenNameSchema, vocabularyOf } from '../intentSchema';
import { nameFields } from './nameFields';

export const REPORT_RUN = 'report.run';

export const paramsOfType = (def: ReportDef, type: ReportParamType) => def.params.filter((each) => each.type === type);

const NO_WORDS = 'report catalogue gave an empty enum';
const wordsOfReports = (wordsOf: (def: ReportDef) => readonly string[]) =>
  vocabularyOf(reportDefs.flatMap(wordsOf), NO_WORDS);

export const reportRunReportIds = wordsOfReports(({ id }) => [id]);
/**
 * 'custom' is left out because own dates come as the `range` object in the `period` union. The
 * bare word would name a period without its dates.
 */
export const reportRunPeriods = vocabularyOf(
  reportPeriods.map(({ id }) => id).filter((id) => id !== 'custom'),
  NO_WORDS,
);
/**
 * An enum parameter without `options` adds no words.
 */
export const reportRunStatuses = wordsOfReports((def) =>
  paramsOfType(def, 'enum').flatMap(({ options }) => options ?? []),
);
export const reportRunAsks = wordsOfReports(({ summary }) => summary.map(({ id }) => id));
export const reportRunTopColumns = wordsOfReports(rankColumns);
export const reportRunToggles = wordsOfReports((def) => paramsOfType(def, 'toggle').map(({ id }) => id));

const day = v.pipe(v.string(), v.check(isRealDay));
/**
 * The days are compared as strings, which matches date order only while the year comes first and
 * all parts are zero-padded. A range of one day passes, since `from` may equal `to`.
 */
const range = v.pipe(
  v.strictObject({ from: day, to: day }),
  v.check(({ from, to }) => from <= to, 'from after to'),
);

/**
 * Accepts every value that any report supports. `fitReportIntent` then removes the arguments that the chosen report
 * does not support.
 */
export const reportRunSchema = v.strictObject({
  report: v.picklist(reportRunReportIds),
  period: v.union([v.picklist(reportRunPeriods), range]),
  ...v.entriesFromList(nameFields, v.optional(spokenNameSchema)),
  status: v.optional(v.picklist(reportRunStatuses)),
  toggles: v.optional(v.strictObject(v.entriesFromList(reportRunToggles, v.optional(v.boolean())))),
  ask: v.optional(v.picklist(reportRunAsks)),
  top: v.optional(
    v.strictObject({ by: v.picklist(reportRunTopColumns), order: v.optional(v.picklist(['desc', 'asc'])) }),
  ),
});

export type ReportRunArgs = v.InferOutput<typeof reportRunSchema>;
