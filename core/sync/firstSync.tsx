import { type ReactNode, useState } from 'react';
import { CompanyRepository } from '@/data/company/companyRepository';
import { useObservable } from '../app/accessors';
import { useCompanyScope } from '../company/companyContext';
import { useRepoQuery } from '../company/useRepoQuery';
import { isStorageFull } from '../device/storageFull';

/** How far a company's first download on this device has come. */
export interface FirstSyncProgress {
  readonly companyName: string;
  /** From 0 to 100; null while the size of the download is not known. */
  readonly percent: number | null;
  /** The download needs a network that is not there. */
  readonly waiting: boolean;
  /** It needs more room than the device has. */
  readonly full?: boolean;
}

type FirstSyncPhase = { readonly phase: 'ready' } | { readonly phase: 'setup'; readonly progress: FirstSyncProgress };

interface FirstSyncState {
  readonly companyName: string;
  readonly hasSynced: boolean;
  readonly connected: boolean;
  /** From 0 to 1; null while no download runs. */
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
 * Shows the company once it is on the device. From then on it stays, whatever the sync client says. Of a company that was
 * just made, a service that lags behind at first sends nothing, and calls that complete: the company's own row tells.
 */
export function FirstSyncGate({ render, children }: GateProps) {
  const { data, status } = useCompanyScope();
  const { connected, hasSynced = false, downloadProgress, dataFlowStatus } = useObservable(status);
  const own = useRepoQuery(CompanyRepository.companyQuery(data.companyId), isAny);
  const [seen, setSeen] = useState(false);
  if (own.data && !seen) setSeen(true);
  // One that was opened before is not held up by the question.
  const isMissing = !seen && !own.data && !own.isLoading && !own.error;
  const now = firstSyncPhase({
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
  if (now.phase === 'ready') {
    setReady(true);
    return children;
  }
  // A download that goes on in a second part counts anew. Nobody should see their progress shrink.
  const percent = now.progress.percent === null ? highest : Math.max(now.progress.percent, highest ?? 0);
  if (percent !== highest) setHighest(percent);
  return render({ ...now.progress, percent });
}
