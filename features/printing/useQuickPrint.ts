import { useEffect, useRef, useState } from 'react';
import { type PrintOutcome, printRefused } from './output/printOutcome';
import { usePrintActions } from './usePrintActions';

interface Request {
  readonly id: string;
  readonly action: 'print' | 'pdf';
}

/** Prints a document, or saves it as a PDF, straight from a list. `onOutcome` gets the promise of the outcome. */
export function useQuickPrint(onOutcome: (pending: Promise<PrintOutcome>) => void) {
  const [request, setRequest] = useState<Request | null>(null);
  const started = useRef<Request | null>(null);
  const actions = usePrintActions(request?.id ?? null);

  useEffect(() => {
    if (!request || started.current === request || actions.isLoading || !actions.device.loaded || actions.busy) return;
    started.current = request;
    // A draft, or a document without lines, never gets ready, so it is refused here. Failed reads and missing rights
    // are reported by the actions themselves.
    const neverReady = !actions.ready && !actions.error && actions.allowed;
    const runAction = request.action === 'pdf' ? actions.pdf : actions.printDefault;
    const pending = neverReady ? Promise.resolve(printRefused('print_noPrinterHere')) : runAction();
    onOutcome(pending);
    void pending.then(() => setRequest((current) => (current === request ? null : current)));
  });

  return {
    /** A second tap is ignored while the same request is running. */
    start: (id: string, action: Request['action']) =>
      setRequest((current) => (current?.id === id && current.action === action ? current : { id, action })),
    busy: request !== null && !actions.notFound,
  };
}
