import { CompanyRepository } from '@/data/company/companyRepository';
import { mapOpenNotices, openNoticesQuery } from '@/data/rejections/notices';
import { needsAttention } from '@/data/rejections/reasons';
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
  /** The number of changes that wait for upload. */
  readonly pending: number;
  readonly label: PlainMessageId;
  /** Says what must be done before this device can sync again. Null if nothing. */
  readonly note: PlainMessageId | null;
  /** Set if the waiting changes could not be counted. */
  readonly error: unknown;
  /** Counts the waiting changes again after an error. */
  readonly retry: () => void;
}

function syncState({ connected, dataFlowStatus }: SyncStatus, pending: number, rejected: number): SyncIndicatorState {
  // Otherwise the user would read "All saved" although a change of theirs was refused.
  if (rejected > 0 && pending === 0) return 'error';
  const { uploading, downloading, uploadError, downloadError } = dataFlowStatus;
  // The sync client keeps the error of its last upload until the next upload, which may be a day later. So the error
  // only counts while changes wait.
  const errors = [pending > 0 && uploadError, downloadError].filter((error) => error);
  // A device that has just lost its network still counts as connected when its first upload fails.
  const offline = !connected || (errors.length > 0 && errors.every(isNetworkError));
  if (offline) return pending > 0 ? 'pending' : 'offline';
  if (errors.length > 0) return 'error';
  if (uploading || downloading) return 'syncing';
  return pending > 0 ? 'pending' : 'synced';
}

/** Returns a note for the user if the service has lost data, since somebody must act to restore it. */
function noteOn({ dataFlowStatus: { downloadError } }: SyncStatus): PlainMessageId | null {
  if (isServiceCode(downloadError, 'BOOKS_BEHIND')) return 'sync_booksBehind';
  return isServiceCode(downloadError, 'USER_UNKNOWN') ? 'sync_booksLost' : null;
}

const pendingCount = CompanyRepository.pendingCountQuery();

export function useSyncIndicator(): SyncIndicator {
  const status = useObservable(useCompanyScope().status);
  const changes = useRepoQuery(pendingCount, CompanyRepository.mapCount);
  const rejected = useRejectedCount();
  const pending = changes.data;
  const { error, retry } = allReads(changes, { isLoading: false, ...rejected });
  // If the changes could not be counted, "synced" might be wrong.
  const state = error ? 'error' : syncState(status, pending, rejected.count);
  return { state, pending, label: `sync_${state}`, note: noteOn(status), error, retry };
}

const awayWork = awayQuery();

/**
 * The number of entries in the inbox that the user must deal with: refused changes, and users who must sign in again so
 * that their changes are uploaded. Notices that only inform don't count.
 */
export function useRejectedCount(): Pick<SyncIndicator, 'error' | 'retry'> & { readonly count: number } {
  const { companyId } = useCompanyScope().data;
  const notices = useRepoQuery(openNoticesQuery(companyId), mapOpenNotices);
  const away = useRepoQuery(awayWork, mapAway);
  const { error, retry } = allReads(notices, away);
  const urgent = notices.data.filter(({ reason }) => needsAttention(reason));
  return { count: urgent.length + away.data.length, error, retry };
}
