import type { PlainMessageId } from '@/core/messages/useT';
import { reportCatalogue, reportsById } from '@/domain/reports/reportCatalogue';
import type { ReportDef, ReportExportKind, ReportParamDef, ReportSectionDef } from '@/domain/reports/reportDef';

export { reportCatalogue };

export const reportDefs = reportCatalogue.reports;
export const reportGroups = reportCatalogue.groups;

/** The catalogue stores message ids as plain strings. A test checks that each of them has an English text. */
export const catalogueLabel = (id: string) => id as PlainMessageId;

export const reportDef = (id: string): ReportDef | null => reportsById.get(id) ?? null;

export const paramIds = (def: ReportDef): string[] => def.params.map(({ id }) => id);

export const reportParam = (def: ReportDef | null, id: string): ReportParamDef | null =>
  def?.params.find((param) => param.id === id) ?? null;

export const hasParam = (def: ReportDef | null, id: string): boolean => reportParam(def, id) !== null;

export const reportMonthly = (def: ReportDef | null): boolean => def?.period === 'month';

export const reportYearly = (def: ReportDef | null): boolean => def?.period === 'fy';

/** Whether the report always covers a single firm. */
export const firmFilterNoAll = (def: ReportDef | null): boolean =>
  def?.params.some(({ type, no_all }) => type === 'firm' && no_all) ?? false;

export const reportFirmShown = (def: ReportDef | null, filterShown: boolean): boolean =>
  filterShown && hasParam(def, 'firm_id');

export const reportExports = (def: ReportDef | null, kind: ReportExportKind): boolean =>
  def?.exports.includes(kind) ?? false;

export const reportExcelTitle = (def: ReportDef | null): PlainMessageId | null =>
  def?.excel ? catalogueLabel(def.excel.title) : null;

export const reportSections = (def: ReportDef | null): readonly ReportSectionDef[] => def?.sections ?? [];

export const reportGroupBy = (def: ReportDef | null): string | null => def?.group_by ?? null;

/** Whether the rows are the lines of a profit and loss statement or a balance sheet. */
export const isStatement = (def: ReportDef | null): boolean =>
  def?.columns.some(({ type }) => type === 'line') ?? false;
