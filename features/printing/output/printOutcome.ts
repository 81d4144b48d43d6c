import { textOf } from '@/core/app/describeError';
import type { SavedFile } from '@/core/device/platform';
import { SilentPrinterError } from '@/core/device/silentPrinterError';

export type PrintRefusal =
  'print_noPrinterHere' | 'print_noThermalHere' | 'print_noThermalConfigured' | 'err_noPermission';

/** The result of printing, saving a PDF or sharing. Failures are returned, not thrown. */
export type PrintOutcome =
  /**
   * "dismissed" means that nothing was printed or shared, e.g. because the user closed the share sheet or tapped twice.
   */
  | { readonly ok: true; readonly kind: 'printed' | 'thermal' | 'dismissed' }
  | {
      readonly ok: true;
      readonly kind: 'pdf' | 'shared';
      /** Null if no PDF was written, e.g. because the device cannot do it. */
      readonly file: SavedFile | null;
      /** The page was saved as a PDF, because there is no printer. */
      readonly noPrinter?: true;
    }
  | { readonly ok: false; readonly message: PrintRefusal | 'print_failed' | 'print_silent'; readonly detail?: string };

export const printRefused = (message: PrintRefusal): PrintOutcome => ({ ok: false, message });

export const failureText = (error: unknown): string => (error instanceof Error ? error.message : textOf(error));

export const printFailed = (error: unknown): PrintOutcome => ({
  ok: false,
  message: error instanceof SilentPrinterError ? 'print_silent' : 'print_failed',
  detail: failureText(error),
});

/** Turns any error of the device or a renderer into a failed outcome. */
export async function outcomeOf(steps: () => Promise<PrintOutcome>): Promise<PrintOutcome> {
  try {
    return await steps();
  } catch (error) {
    return printFailed(error);
  }
}
