import { createStore, type StoreApi } from 'zustand/vanilla';
import type { KeyValueStore } from '@/core/device/platform';
import {
  defaultPrinterConfig,
  PRINTER_PREFS_KEY,
  type PrinterConfig,
  parsePrinterConfig,
} from '@/core/settings/printerConfig';

interface PrinterState {
  /** The stored record has been read, or could not be. */
  readonly loaded: boolean;
  readonly config: PrinterConfig;
  load(): Promise<void>;
  /** Throws when the record could not be written; the change then holds until the app is closed. */
  update(changes: Partial<PrinterConfig>): Promise<void>;
}

function createPrinterStore(prefs: KeyValueStore) {
  /** The record in memory is the device's, or newer. */
  let known = false;
  let reading: Promise<void> | undefined;
  let lastWrite: Promise<unknown> = Promise.resolve();

  return createStore<PrinterState>((set, get) => {
    async function read() {
      try {
        set({ config: parsePrinterConfig(await prefs.get(PRINTER_PREFS_KEY)), loaded: true });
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
      config: defaultPrinterConfig,
      load,
      async update(changes) {
        // A change made on top of the defaults would overwrite all that is stored.
        if (!known) await load();
        known = true;
        const config = { ...get().config, ...changes };
        set({ config });
        const write = lastWrite.then(() => prefs.set(PRINTER_PREFS_KEY, JSON.stringify(config)));
        lastWrite = write.catch(() => {});
        await write;
      },
    };
  });
}

const stores = new WeakMap<KeyValueStore, StoreApi<PrinterState>>();

/** One record for the device: a screen that stays open prints with what the settings say now. */
export function printerStoreOf(prefs: KeyValueStore): StoreApi<PrinterState> {
  const store = stores.get(prefs) ?? createPrinterStore(prefs);
  stores.set(prefs, store);
  return store;
}
