import { useEffect } from 'react';
import { useStore } from 'zustand';
import { createStore, type StoreApi } from 'zustand/vanilla';
import { usePlatform } from '@/core/app/accessors';
import type { KeyValueStore } from '@/core/device/platform';

interface RecordState<Value> {
  /** True once the stored record was read, or could not be read. */
  readonly loaded: boolean;
  readonly value: Value;
  load(): Promise<void>;
  /** Throws if the record cannot be stored. The change is then only kept in memory. */
  update(changes: Partial<Value>): Promise<void>;
}

type Parse<Value> = (json: string | null) => Value;

function createRecord<Value>(prefs: KeyValueStore, key: string, parse: Parse<Value>) {
  /** False while `value` has the defaults, because the stored record has not been read yet. */
  let hasStored = false;
  let reading: Promise<void> | undefined;
  let lastWrite: Promise<unknown> = Promise.resolve();

  return createStore<RecordState<Value>>((set, get) => {
    async function read() {
      try {
        set({ value: parse(await prefs.get(key)), loaded: true });
        hasStored = true;
      } catch {
        set({ loaded: true });
      }
    }
    function load() {
      if (hasStored) return Promise.resolve();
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
        // Reads the stored record first. Otherwise the changes would be applied to the defaults, and the result would
        // overwrite the stored record.
        if (!hasStored) await load();
        hasStored = true;
        const value = { ...get().value, ...changes };
        set({ value });
        const write = lastWrite.then(() => prefs.set(key, JSON.stringify(value)));
        lastWrite = write.catch(() => {});
        await write;
      },
    };
  });
}

/** A record that this device keeps under a key, shared by all companies. All open screens show a change at once. */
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
