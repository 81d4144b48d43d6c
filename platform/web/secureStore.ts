import type { KeyValueStore } from '@/core/device/platform';
import { ACCESS_TOKEN_KEY } from '@/core/session/tokenStore';

const ENTRIES = 'entries';

function resultOf<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}

function open(): Promise<IDBDatabase> {
  const request = indexedDB.open('garvel.secure', 1);
  request.onupgradeneeded = () => request.result.createObjectStore(ENTRIES);
  return resultOf(request);
}

let database: Promise<IDBDatabase> | undefined;
async function inTransaction<T>(
  mode: IDBTransactionMode,
  makeRequest: (entries: IDBObjectStore) => IDBRequest<T>,
): Promise<T> {
  database ??= open();
  return resultOf(makeRequest((await database).transaction(ENTRIES, mode).objectStore(ENTRIES)));
}

/**
 * Stores the tokens of the session, which all tabs share. `localStorage` does not work for this: a tab could still read
 * a token that another tab has replaced, and the service accepts a replaced token only for a short time.
 */
export function webSecureStore(onEnded: () => void): KeyValueStore {
  // If the session ends in one tab, it ends in all tabs.
  const tabs = new BroadcastChannel('garvel.session');
  tabs.onmessage = onEnded;

  return {
    get: async (key) => (await inTransaction<string | undefined>('readonly', (entries) => entries.get(key))) ?? null,
    set: async (key, value) => void (await inTransaction('readwrite', (entries) => entries.put(value, key))),
    async remove(key) {
      await inTransaction('readwrite', (entries) => entries.delete(key));
      if (key === ACCESS_TOKEN_KEY) tabs.postMessage('ended');
    },
    exclusively: (work) => navigator.locks.request('garvel.session', work),
  };
}
