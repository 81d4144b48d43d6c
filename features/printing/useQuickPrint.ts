import { useEffect, useRef, useState } from 'react';
import { type PrintOutcome, printRefused } from './output/printOutcome';
import { usePrintActions } from './usePrintActions';

interface Request {
  readonly id: string;
  readonly action: 'print' | 'pdf';
}

/** Prints or saves a document straight from a list. Every request ends in one outcome, which `onOutcome` is handed. */
export function useQuickPrint(onOutcome: (pending: Promise<PrintOutcome>) => void) {
  const [request, setRequest] = useState<Request | null>(null);
  const started = useRef<Request | null>(null);
  const actions = usePrintActions(request?.id ?? null);

  useEffect(() => {
    if (!request || started.current === request || actions.isLoading || !actions.device.loaded || actions.busy) return;
    started.current = request;
    // A draft, or a document without lines, would be waited for in vain. The actions tell a failed read and a missing right.
    const hopeless = !actions.ready && !actions.error && actions.allowed;
    const act = request.action === 'pdf' ? actions.pdf : actions.printDefault;
    const pending = hopeless ? Promise.resolve(printRefused('print_noPrinterHere')) : act();
    onOutcome(pending);
    void pending.then(() => setRequest((current) => (current === request ? null : current)));
  });

  return {
    /** A second tap on what is under way changes nothing. */
    start: (id: string, action: Request['action']) =>
      setRequest((current) => (current?.id === id && current.action === action ? current : { id, action })),
    busy: request !== null && !actions.notFound,
  };
}
