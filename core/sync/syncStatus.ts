import type { CompanyDatabase, SyncStatus } from '@/data/store/database';
import { describeError } from '../app/describeError';
import type { Observable } from '../device/platform';

type SyncDirection = 'upload' | 'download';

/**
 * In a browser the sync client runs in a worker, and its errors arrive as plain objects. Turns them into errors again.
 */
function asError(error: unknown): unknown {
  if (error instanceof Error || typeof error !== 'object' || error === null || !('message' in error)) return error;
  return Object.assign(new Error(), error);
}

/**
 * Follows the status of the sync client. `onError` is called once for each error, although the client repeats it with
 * every change of its status.
 */
export function observeSync(
  db: CompanyDatabase,
  onError: (direction: SyncDirection, error: unknown) => void,
): { readonly status: Observable<SyncStatus>; stop(): void } {
  const listeners = new Set<() => void>();
  const reported = { upload: '', download: '' };
  let current = db.currentStatus;

  function report(direction: SyncDirection, failure: unknown) {
    const error = asError(failure);
    const message = error ? describeError(error).message : '';
    if (message && message !== reported[direction]) onError(direction, error);
    reported[direction] = message;
  }

  const stop = db.registerListener({
    statusChanged(status) {
      current = status;
      report('upload', status.dataFlowStatus.uploadError);
      report('download', status.dataFlowStatus.downloadError);
      for (const listener of listeners) listener();
    },
  });
  const subscribe = (listener: () => void) => {
    listeners.add(listener);
    return () => void listeners.delete(listener);
  };
  return { status: { get: () => current, subscribe }, stop };
}
