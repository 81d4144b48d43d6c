import type { Platform, PrinterTarget } from '@/core/device/platform';
import type { Values } from '@/core/messages/useT';
import type { ActionResult } from '../../shared/editing/useAction';
import type { BarcodeOutput } from './barcodeOutput';

/** Maximum number of labels in one HTML document, since more could freeze a phone. TSPL commands have no limit. */
export const MAX_PAGE_LABELS = 5000;

export interface LabelsRefused {
  readonly ok: false;
  readonly message:
    | 'barcode_noLabels'
    | 'barcode_errLabels'
    | 'barcode_tooMany'
    | 'barcode_cannotPrint'
    | 'barcode_printFailed';
  readonly detail?: string | null;
}

export type LabelsResult =
  { readonly ok: true; readonly message?: 'barcode_savedPrn'; readonly file?: string } | LabelsRefused;

export const labelsRefused = (message: LabelsRefused['message']): LabelsRefused => ({ ok: false, message });

/** The message that the user sees for a result. */
export function labelsActionResult(result: LabelsResult): ActionResult {
  const values: Values = result.ok
    ? { file: result.file ?? '' }
    : { detail: result.detail ?? '', count: MAX_PAGE_LABELS };
  return result.message ? { ok: result.ok, message: result.message, values } : { ok: true };
}

/**
 * Prints labels. HTML pages open the print dialog. TSPL commands go to the chosen label printer, or into a file if none
 * is chosen.
 */
export async function sendLabels(
  platform: Pick<Platform, 'print' | 'files' | 'printerTransport'>,
  output: BarcodeOutput,
  target: PrinterTarget | null,
): Promise<LabelsResult> {
  const { fileName } = output;
  if (output.kind === 'html') {
    if (!platform.print) return labelsRefused('barcode_cannotPrint');
    const answer = await platform.print.html(output.html, { title: fileName, fileName, printerName: null });
    return answer?.savedAs ? { ok: true, file: answer.savedAs.fileName } : { ok: true };
  }
  const transport = target && platform.printerTransport?.(target);
  if (transport) {
    await transport.send(output.bytes);
    return { ok: true };
  }
  const saved = await platform.files?.save(output.bytes, { fileName, mimeType: 'application/octet-stream' });
  return saved ? { ok: true, message: 'barcode_savedPrn', file: saved.fileName } : labelsRefused('barcode_cannotPrint');
}
