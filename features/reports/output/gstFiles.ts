import { ApiError } from '@/core/api/errors';
import type { ReportParams } from '@/core/api/reports';
import type { PlainMessageId } from '@/core/messages/useT';
import { XLSX_MIME } from '@/printing/sheets/xlsx';
import type { LabelTable } from '../model/reportLabels';
import { entryFor } from '../model/rowValues';
import { type OutputJob, outputFailed, outputRefused, type ReportFileResult } from './outputJob';
import { gstFileStem } from './reportFileNames';

export type GstFormat = 'gst-json' | 'xlsx';

const fileKinds = {
  'gst-json': { ending: 'json', mimeType: 'application/json' },
  xlsx: { ending: 'xlsx', mimeType: XLSX_MIME },
};

const refusals: LabelTable = { GST_FIRM_REQUIRED: 'gstr1_err_pickFirm', GST_ONE_MONTH: 'gstr1_err_oneMonth' };

/**
 * Why a file of GSTR-1 cannot be made: it must cover one firm, and the JSON file for the GST portal also a single
 * month.
 */
export function gstExportBlock(
  { firm_id, from = '', to = '' }: ReportParams,
  format: GstFormat,
): PlainMessageId | null {
  if (!firm_id) return 'gstr1_err_pickFirm';
  return format === 'gst-json' && from.slice(0, 7) !== to.slice(0, 7) ? 'gstr1_err_oneMonth' : null;
}

/** Downloads and saves GSTR-1 in each of the formats, one after the other. */
export async function saveGstFiles(job: OutputJob, formats: readonly GstFormat[]): Promise<ReportFileResult> {
  // Leaves out the chosen section and the column filters: the files must contain the whole return.
  const { section: _section, filters: _filters, ...params } = job.params;
  const names: string[] = [];
  try {
    for (const format of formats) {
      const { ending, mimeType } = fileKinds[format];
      const fileName = `${gstFileStem(params)}.${ending}`;
      const bytes = await job.api.exportGstReturn(job.companyId, job.def.id, { params, format });
      const saved = await job.platform.files?.save(bytes, { fileName, mimeType });
      if (saved || formats.length > 1) names.push(saved?.fileName ?? fileName);
    }
    return { ok: true, savedAs: names.join(', ') || null };
  } catch (error) {
    const refusal = error instanceof ApiError && entryFor(refusals, error.code);
    return refusal ? outputRefused(refusal) : outputFailed(error, 'report_err_export');
  }
}
