import { type ReactNode, useState } from 'react';
import { CompanyRepository } from '@/data/company/companyRepository';
import { useObservable } from '../app/accessors';
import { useCompanyScope } from '../company/companyContext';
import { useRepoQuery } from '../company/useRepoQuery';
import { isStorageFull } from '../device/storageFull';

/** Progress of a company's first download to this device. */
export interface FirstSyncProgress {
  readonly companyName: string;
  /** From 0 to 100. Null while the size of the download is unknown. */
  readonly percent: number | null;
  /**
   * The download failed, and the device has no connection to the service. The download continues once it has a
   * connection.
   */
  readonly waiting: boolean;
  /** The device has too little free storage for the download. */
  readonly full?: boolean;
}

type FirstSyncPhase = { readonly phase: 'ready' } | { readonly phase: 'setup'; readonly progress: FirstSyncProgress };

interface FirstSyncState {
  readonly companyName: string;
  readonly hasSynced: boolean;
  readonly connected: boolean;
  /** From 0 to 1. Null while no download runs. */
  readonly downloadedFraction: number | null;
  readonly downloadFailed: boolean;
  readonly storageFull?: boolean;
}

function percentOf(fraction: number | null): number | null {
  if (fraction === null || !Number.isFinite(fraction)) return null;
  return Math.min(Math.max(Math.floor(fraction * 100), 0), 100);
}

export function firstSyncPhase(state: FirstSyncState): FirstSyncPhase {
  const { companyName, hasSynced, connected, downloadedFraction, downloadFailed, storageFull: full = false } = state;
  if (hasSynced) return { phase: 'ready' };
  const percent = percentOf(downloadedFraction);
  return { phase: 'setup', progress: { companyName, percent, waiting: !connected && downloadFailed && !full, full } };
}

interface GateProps {
  readonly render: (progress: FirstSyncProgress) => ReactNode;
  readonly children?: ReactNode;
}

const isAny = (rows: readonly unknown[]) => rows.length > 0;

/**
 * Shows the progress of the first download until it is complete and the company's own row has arrived. Right after a
 * company was created, the first sync may end without this row.
 */
export function FirstSyncGate({ render, children }: GateProps) {
  const { data, status } = useCompanyScope();
  const { connected, hasSynced = false, downloadProgress, dataFlowStatus } = useObservable(status);
  const companyRow = useRepoQuery(CompanyRepository.companyQuery(data.companyId), isAny);
  const [hasSeenRow, setHasSeenRow] = useState(false);
  if (companyRow.data && !hasSeenRow) setHasSeenRow(true);
  // The row does not count as missing while the query is running. Otherwise a company that was opened before would show
  // the progress of a first download for a moment.
  const isMissing = !hasSeenRow && !companyRow.data && !companyRow.isLoading && !companyRow.error;
  const current = firstSyncPhase({
    companyName: data.membership.companyName,
    hasSynced: hasSynced && !isMissing,
    connected,
    downloadedFraction: downloadProgress?.downloadedFraction ?? null,
    downloadFailed: dataFlowStatus.downloadError !== undefined,
    storageFull: isStorageFull(dataFlowStatus.downloadError),
  });
  const [ready, setReady] = useState(false);
  const [highest, setHighest] = useState<number | null>(null);
  if (ready && !isMissing) return children;
  if (current.phase === 'ready') {
    setReady(true);
    return children;
  }
  // The percentage can fall, e.g. because there is more to download. The progress shown never goes down.
  const percent = current.progress.percent === null ? highest : Math.max(current.progress.percent, highest ?? 0);
  if (percent !== highest) setHighest(percent);
  return render({ ...current.progress, percent });
}
