import { textOf } from '@/core/app/describeError';
import type { SavedFile } from '@/core/device/platform';
import { SilentPrinterError } from '@/core/device/silentPrinterError';

export type PrintRefusal =
  'print_noPrinterHere' | 'print_noThermalHere' | 'print_noThermalConfigured' | 'err_noPermission';

/** How a print, a PDF or a share ended. None of them throws. */
export type PrintOutcome =
  /** Of the kind "dismissed" nothing has left the app: the user closed the share sheet, or tapped twice. */
  | { readonly ok: true; readonly kind: 'printed' | 'thermal' | 'dismissed' }
  | {
      readonly ok: true;
      readonly kind: 'pdf' | 'shared';
      /** Null where the device writes no PDF. */
      readonly file: SavedFile | null;
      /** The page was saved for want of a printer. */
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

/** Whatever the device or a renderer throws on the way becomes a failed outcome. */
export async function outcomeOf(steps: () => Promise<PrintOutcome>): Promise<PrintOutcome> {
  try {
    return await steps();
  } catch (error) {
    return printFailed(error);
  }
}
