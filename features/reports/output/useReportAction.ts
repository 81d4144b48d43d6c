import { useState } from 'react';
import { useAction } from '../../shared/editing/useAction';
import { type ReportFileResult, reportFileMessage } from './outputJob';

export type ReportActionKind = 'print' | 'export';

/** Runs one print or export at a time, and shows a message with its result. */
export function useReportAction() {
  const [kind, setKind] = useState<ReportActionKind>('print');
  const { busy, run } = useAction(async (started: ReportActionKind, work: () => Promise<ReportFileResult>) => {
    setKind(started);
    return reportFileMessage(await work());
  });
  return {
    running: busy ? kind : null,
    run: (started: ReportActionKind, work: () => Promise<ReportFileResult>) => void run(started, work),
  };
}

export type ReportAction = ReturnType<typeof useReportAction>;
