import { useEffect } from 'react';
import { useStore } from 'zustand';
import { createStore, type StoreApi } from 'zustand/vanilla';
import { usePlatform } from '@/core/app/accessors';
import type { KeyValueStore } from '@/core/device/platform';

interface RecordState<Value> {
  /** The stored record has been read, or could not be. */
  readonly loaded: boolean;
  readonly value: Value;
  load(): Promise<void>;
  /** Throws when the record could not be written; the change then holds until the app is closed. */
  update(changes: Partial<Value>): Promise<void>;
}

type Parse<Value> = (json: string | null) => Value;

function createRecord<Value>(prefs: KeyValueStore, key: string, parse: Parse<Value>) {
  /** The record in memory is the device's, or newer. */
  let known = false;
  let reading: Promise<void> | undefined;
  let lastWrite: Promise<unknown> = Promise.resolve();

  return createStore<RecordState<Value>>((set, get) => {
    async function read() {
      try {
        set({ value: parse(await prefs.get(key)), loaded: true });
        known = true;
      } catch {
        set({ loaded: true });
      }
    }
    function load() {
      if (known) return Promise.resolve();
      reading ??= read().finally(() => {
        reading = undefined;
      });
      return reading;
    }
    return {
      loaded: false,
      value: parse(null),
      load,
      async update(changes) {
        // A change made on top of the defaults would overwrite all that is stored.
        if (!known) await load();
        known = true;
        const value = { ...get().value, ...changes };
        set({ value });
        const write = lastWrite.then(() => prefs.set(key, JSON.stringify(value)));
        lastWrite = write.catch(() => {});
        await write;
      },
    };
  });
}

/** What this device keeps under a key, for all of its companies. A screen that stays open sees what another changes. */
export function deviceRecord<Value>(key: string, parse: Parse<Value>) {
  const stores = new WeakMap<KeyValueStore, StoreApi<RecordState<Value>>>();
  return (prefs: KeyValueStore): StoreApi<RecordState<Value>> => {
    const store = stores.get(prefs) ?? createRecord(prefs, key, parse);
    stores.set(prefs, store);
    return store;
  };
}

export function useDeviceRecord<Value>(recordOf: ReturnType<typeof deviceRecord<Value>>): RecordState<Value> {
  const record = useStore(recordOf(usePlatform().prefs));
  const { load } = record;
  useEffect(() => void load(), [load]);
  return record;
}
