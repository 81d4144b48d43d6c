/*
 * Gathers everything a report screen can do with its report: print, export to Excel, share, and
 * save GST files. Each render packs the current question, rows and settings into one `OutputJob`,
 * which the returned functions hand on to the modules that do the work. Files pass `fileRefusal`
 * first, and only then are columns saved or anything requested. The returned functions keep the
 * job of their render, so callers should take them from the latest one.
 */
import { useApi, usePlatform, usePrefs } from '@/core/app/accessors';
import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import { Perm } from '@/domain/company/permissions';
import type { ReportExportKind } from '@/domain/reports/reportDef';
import { sharePage } from '../../printing/output/pageOutput';
import { catalogueLabel, reportExports } from '../model/reportDefs';
import type { ReportPreset } from '../run/reportChoices';
import type { ReportRequest, ReportSetting } from '../run/reportQuestion';
import { reportSubtitle, type SubtitleParts } from '../run/reportSubtitle';
import { exportWorkbook } from './exportWorkbook';
import { type GstFormat, gstExportBlock, saveGstFiles } from './gstFiles';
import { type OutputJob, outputRefused, type ReportFileResult } from './outputJob';
import { reportPrintOptions } from './printOptions';
import { printReport } from './printReport';

/**
 * `subtitle` holds only the parts that the hook can't work out itself; the definition, parameters
 * and lazy state are added when the text is made.
 */
interface Report extends Pick<OutputJob, 'def' | 'ready' | 'party' | 'shown'> {
  readonly question: ReportRequest;
  readonly preset: ReportPreset | null;
  readonly setting: ReportSetting;
  readonly subtitle: Pick<SubtitleParts, 'names' | 'controls' | 'filterTexts'>;
}

/**
 * In a browser and in the desktop app, opens an email to which the user can attach the saved file. On a phone, the app
 * has already opened the share sheet when it saved the file.
 */
async function mailAbout({ platform, def, t }: OutputJob, period: string, result: ReportFileResult) {
  // A refused or failed export opens no email and is passed on unchanged, so that its message is
  // still shown.
  if (result.ok && (platform.kind === 'web' || platform.kind === 'desktop')) {
    const title = t(catalogueLabel(def.title));
    const text = t('gstr1_shareText', { report: title, period, files: result.savedAs ?? '' });
    await sharePage(platform, null, { channel: 'email', title, text });
  }
  return result;
}

/** Print, Excel export, sharing and GST files of a report. */
export function useReportOutput({ question, preset, setting, subtitle: parts, ...report }: Report) {
  const t = useT();
  const api = useApi();
  const platform = usePlatform();
  const { companyId } = useCompanyData();
  const mayExport = useCan(Perm.reportsExport);
  const { def, ready } = report;
  const savedColumns = usePrefs((prefs) => prefs.reportColumns[def.id]);
  const saveColumns = usePrefs((prefs) => prefs.setReportColumns);

  const lazy = preset?.lazy ?? false;
  // `changes` come last and replace single parts, which lets sharing describe a wider selection
  // than the screen.
  const subtitleOf = (changes?: Partial<SubtitleParts>) =>
    reportSubtitle({ def, params: question.params, lazy, ...parts, ...changes }, t);
  const subtitle = subtitleOf();
  const { today, costView } = setting;
  const job: OutputJob = { ...question, ...report, api, platform, t, companyId, today, costView, lazy, subtitle };
  const allColumns = question.exportColumns.map(({ id }) => id);
  // Saved columns that the report doesn't have at present are ignored. If none are left, all
  // columns count as chosen.
  const validColumns = savedColumns?.filter((id) => allColumns.includes(id)) ?? [];
  // The button needs the permission, a platform that can save files, and a report that has this
  // kind of export.
  const offers = (kind: ReportExportKind) => mayExport && Boolean(platform.files) && reportExports(def, kind);

  // The order decides which message appears when several reasons apply: loading comes first, then
  // permission, the caller's own block, and the platform.
  function fileRefusal(block: PlainMessageId | null = null): ReportFileResult | null {
    if (!ready) return outputRefused('report_err_params');
    if (!mayExport) return outputRefused('err_noPermission');
    if (block) return outputRefused(block);
    return platform.files ? null : outputRefused('report_err_noFiles');
  }

  // Checked before the columns are saved, so a refused export doesn't change the remembered
  // choice.
  async function exportExcel(columnIds: readonly string[], optionIds?: readonly string[]) {
    const refusal = fileRefusal();
    if (refusal) return refusal;
    // The choice isn't remembered for reports with sections.
    if (!def.sections) saveColumns(def.id, columnIds);
    return exportWorkbook(job, columnIds, optionIds);
  }

  const exportAll = () => exportExcel(allColumns);

  // Only the first format is checked for a block. Sharing therefore names JSON first: its limit of
  // one month then stops both files.
  const gstFiles = async (...formats: [GstFormat, ...GstFormat[]]) =>
    fileRefusal(gstExportBlock(job.params, formats[0])) ?? saveGstFiles(job, formats);

  async function shareWithAccountant() {
    // The GST files ignore the open section and the column filters, so the email's text must not
    // mention them.
    const whole = subtitleOf({ controls: parts.controls.filter(({ id }) => id !== 'section'), filterTexts: [] });
    return mailAbout(job, whole, await gstFiles('gst-json', 'xlsx'));
  }

  return {
    subtitle,
    printOptions: reportPrintOptions(def, preset?.hideOptions),
    canPrint: reportExports(def, 'print'),
    // Printing doesn't pass `fileRefusal`, as it needs no export permission; `printReport` makes
    // its own checks.
    print: (optionIds: readonly string[] = []) => printReport(job, optionIds),
    chosenColumns: validColumns.length > 0 ? validColumns : allColumns,
    canExport: offers('xlsx'),
    vyaparExcel: def.excel !== undefined,
    exportExcel,
    exportAll,
    canShare: offers('share'),
    shareReport: async () => mailAbout(job, subtitle, await exportAll()),
    gstExports: offers('gst-json'),
    exportGst: (format: GstFormat) => gstFiles(format),
    shareWithAccountant,
  };
}
