import { CompanyRepository } from '@/data/company/companyRepository';
import { LedgerQueries } from '@/data/ledger/ledgerQueries';
import type { SyncStatus } from '@/data/store/database';
import { awayQuery, mapAway } from '@/data/unsent/waiting';
import { useObservable } from '../app/accessors';
import { useCompanyScope } from '../company/companyContext';
import { allReads, useRepoQuery } from '../company/useRepoQuery';
import type { PlainMessageId } from '../messages/useT';
import { isNetworkError } from './networkError';
import { isServiceCode } from './serviceCode';

type SyncIndicatorState = 'synced' | 'syncing' | 'pending' | 'offline' | 'error';

export interface SyncIndicator {
  readonly state: SyncIndicatorState;
  /** Changes that wait for their upload. */
  readonly pending: number;
  readonly label: PlainMessageId;
  /** What somebody has to do before this device can sync again. */
  readonly note: PlainMessageId | null;
  /** Why the waiting changes could not be counted. */
  readonly error: unknown;
  /** Counts them again, after a failure. */
  readonly retry: () => void;
}

function syncState({ connected, dataFlowStatus }: SyncStatus, pending: number): SyncIndicatorState {
  const { uploading, downloading, uploadError, downloadError } = dataFlowStatus;
  // The client keeps the error of its last upload until the next one, which may be a day away.
  const errors = [pending > 0 && uploadError, downloadError].filter((error) => error);
  // A device that has just lost its network still counts as connected when its first upload fails.
  const offline = !connected || (errors.length > 0 && errors.every(isNetworkError));
  if (offline) return pending > 0 ? 'pending' : 'offline';
  if (errors.length > 0) return 'error';
  if (uploading || downloading) return 'syncing';
  return pending > 0 ? 'pending' : 'synced';
}

/** What a service has lost does not come back by itself: somebody has to know. */
function noteOn({ dataFlowStatus: { downloadError } }: SyncStatus): PlainMessageId | null {
  if (isServiceCode(downloadError, 'BOOKS_BEHIND')) return 'sync_booksBehind';
  return isServiceCode(downloadError, 'USER_UNKNOWN') ? 'sync_booksLost' : null;
}

const pendingCount = CompanyRepository.pendingCountQuery();

export function useSyncIndicator(): SyncIndicator {
  const status = useObservable(useCompanyScope().status);
  const { data: pending, error, retry } = useRepoQuery(pendingCount, CompanyRepository.mapCount);
  // Changes that could not be counted must not pass for saved ones.
  const state = error ? 'error' : syncState(status, pending);
  return { state, pending, label: `sync_${state}`, note: noteOn(status), error, retry };
}

const awayWork = awayQuery();

/** How many changes the server has sent back that the user has not dealt with, and how many people have to sign in for theirs. */
export function useRejectedCount(): Pick<SyncIndicator, 'error' | 'retry'> & { readonly count: number } {
  const { companyId } = useCompanyScope().data;
  const notices = useRepoQuery(LedgerQueries.rejectedDocumentsQuery(companyId), LedgerQueries.mapRejectedDocuments);
  const away = useRepoQuery(awayWork, mapAway);
  const { error, retry } = allReads(notices, away);
  return { count: notices.data.length + away.data.length, error, retry };
}
