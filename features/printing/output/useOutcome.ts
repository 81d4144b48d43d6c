import { useCallback } from 'react';
import { usePlatform } from '@/core/app/accessors';
import type { T } from '@/core/messages/useT';
import { type ActionResult, showResult } from '../../shared/editing/useAction';
import { type PrintOutcome, printFailed } from './printOutcome';

/** The message that the user sees for an outcome. */
export function printResult(outcome: PrintOutcome): ActionResult {
  if (!outcome.ok) return { ok: false, message: outcome.message, values: { detail: outcome.detail ?? '' } };
  switch (outcome.kind) {
    case 'printed':
      return { ok: true, message: 'print_sentToDialog' };
    case 'thermal':
      return { ok: true, message: 'print_receiptSent' };
    case 'pdf':
      if (outcome.noPrinter) return { ok: true, message: 'print_noPrinterPdf' };
      return { ok: true, message: outcome.file ? 'print_pdfSaved' : 'print_pdfInDialog' };
    case 'shared':
      return { ok: true, message: outcome.file ? 'print_sharedFile' : 'print_sharedText' };
    case 'dismissed':
      return { ok: true };
  }
}

/** Returns a function that waits for a print, a PDF or a share, and shows the user how it ended. */
export function useOutcome(t: T): (pending: Promise<PrintOutcome>) => void {
  const { print } = usePlatform();
  return useCallback(
    (pending) => {
      async function report() {
        const outcome = await pending;
        showResult(t, printResult(outcome));
        if (!outcome.ok || outcome.kind !== 'pdf' || !outcome.file || outcome.noPrinter) return;
        // A phone writes the PDF into a cache that the user cannot open. The share sheet lets the user save or send it.
        await print?.share?.(outcome.file, { channel: 'other', title: outcome.file.fileName, text: '' });
      }
      report().catch((error) => showResult(t, printResult(printFailed(error))));
    },
    [t, print],
  );
}
