// @vitest-environment happy-dom
import { act, cleanup, renderHook, waitFor } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import type { CompanyDatabase, SyncStatus } from '@/data/store/database';
import { ApiError } from '../api/errors';
import { openTestScope, syncStatus } from '../company/testing';
import { changing } from '../testing';
import { isNetworkError } from './networkError';
import { useSyncIndicator } from './syncIndicator';
import { observeSync } from './syncStatus';

afterEach(cleanup);

test('an error of the sync client is reported once while it lasts, and again when it returns', () => {
  let setStatus = (_: SyncStatus) => {};
  const db = {
    currentStatus: syncStatus(),
    registerListener: ({ statusChanged }: { statusChanged: typeof setStatus }) => {
      setStatus = statusChanged;
      return () => {};
    },
  } as unknown as CompanyDatabase;
  const reported: string[] = [];
  const { status } = observeSync(db, (direction, error) => reported.push(`${direction} ${error}`));
  const upload = (message?: string) =>
    setStatus(syncStatus({ dataFlowStatus: message ? { uploadError: new Error(message) } : {} }));
  for (const message of ['full', 'full', undefined, 'full', 'gone']) upload(message);
  expect(reported).toEqual(['upload Error: full', 'upload Error: full', 'upload Error: gone']);
  expect(status.get().dataFlowStatus.uploadError?.message).toBe('gone');

  const fromWorker = { name: 'NetworkError', message: 'no way', stack: 'at …' };
  setStatus(syncStatus({ dataFlowStatus: { uploadError: fromWorker } }));
  expect(reported.at(-1)).toBe('upload NetworkError: no way');
});

test.each([
  [new TypeError('Failed to Fetch'), true],
  [new Error('request timed out'), true],
  [new Error('time out'), true],
  [new Error('connect ECONNREFUSED 127.0.0.1'), true],
  ['Connection closed by peer', true],
  [ApiError.fromBody(502, '<h1>502 Bad Gateway</h1>'), true],
  [new Error('HTTP Service Unavailable: <html>'), true],
  [ApiError.fromBody(503, '{ "status": 503, "code": "STORE_FAILED" }'), false],
  [new Error('UNIQUE constraint failed'), false],
  [null, false],
])('%s is a failure of the network: %s', (error, expected) => {
  expect(isNetworkError(error)).toBe(expected);
});

test('the indicator shows whether changes are uploaded, waiting or failing', async () => {
  const status = changing(syncStatus());
  const { data, wrapper } = await openTestScope({ status });
  const { result } = renderHook(useSyncIndicator, { wrapper });
  const becomes = async (next: Partial<SyncStatus>, state: string, pending: number) => {
    act(() => status.set(syncStatus(next)));
    await waitFor(() => expect(result.current).toMatchObject({ state, pending, error: null, label: `sync_${state}` }));
  };
  const error = { dataFlowStatus: { downloadError: new Error('refused') } };
  await becomes({}, 'offline', 0);
  await becomes({ connected: true }, 'synced', 0);
  await data.db.execute("INSERT INTO categories (id, name) VALUES ('a', 'A'), ('b', 'B'), ('c', 'C')");
  await becomes({}, 'pending', 3);
  await becomes({ connected: true }, 'pending', 3);
  await becomes({ connected: true, dataFlowStatus: { uploading: true } }, 'syncing', 3);
  await becomes({ connected: true, ...error }, 'error', 3);
  const cutOff = { uploadError: { name: 'NetworkError', message: 'POST failed' } as Error };
  await becomes({ connected: true, dataFlowStatus: cutOff }, 'pending', 3);
  await becomes(error, 'pending', 3);
  await (await data.db.getNextCrudTransaction())?.complete();
  // After an outage, the sync client still reports its last error.
  await becomes({ connected: true, dataFlowStatus: cutOff }, 'synced', 0);
  expect(result.current.note).toBeNull();
  // In a browser, errors of the sync client's worker arrive as plain objects.
  const downloadError = { name: 'Error', message: 'ApiError(403 BOOKS_BEHIND: Ask the owner.)' };
  await becomes({ dataFlowStatus: { downloadError } }, 'offline', 0);
  expect(result.current.note).toBe('sync_booksBehind');
});
