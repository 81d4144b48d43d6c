import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { Worker } from 'node:worker_threads';
import type { Store } from './store';
import { storeFault } from './storeFault';

/** Time between two checks of the database file. If a check finds no damage, it also copies the file. */
const checkIntervalMs = 3600_000;
/** How long a request waits for the check, which takes long for a large file. */
const maxWaitMs = 2000;

/** Tells whether the database file is usable, from a check of the whole file and from errors since then. */
export class StoreHealth {
  private readonly store: Store;
  private damage: string | null = null;
  private failure: string | null = null;
  private checking: Promise<void> = Promise.resolve();
  private lastCheckMs = 0;

  constructor(store: Store) {
    this.store = store;
  }

  /**
   * Remembers an error that the database file caused, and returns its explanation. Returns null for any other error.
   */
  note(error: unknown): string | null {
    const fault = storeFault(error, this.store.file);
    if (fault) this.failure = fault;
    return fault;
  }

  /** Returns an explanation of what is wrong with the file, or null if all is well. */
  async fault(): Promise<string | null> {
    if (Date.now() - this.lastCheckMs > checkIntervalMs) {
      this.lastCheckMs = Date.now();
      this.checking = this.check();
    }
    await Promise.race([this.checking, pause(maxWaitMs, undefined, { ref: false })]);
    if (this.failure) this.retryWrite();
    return this.damage ?? this.failure;
  }

  /** Tries to write again, e.g. because disk space may have been freed since the failure. */
  private retryWrite(): void {
    this.failure = null;
    try {
      this.store.transaction(() => this.store.run('UPDATE migrations SET steps = steps'));
    } catch (error) {
      if (!this.note(error)) throw error;
    }
  }

  private check(): Promise<void> {
    if (this.store.file === ':memory:') return Promise.resolve();
    const worker = new Worker(join(import.meta.dirname, 'lookThrough.ts'), { workerData: this.store.file });
    worker.unref();
    return new Promise((resolve) => {
      worker.on('message', (error: unknown) => {
        this.damage = error ? storeFault(error, this.store.file) : null;
        // Log the damage now. Requests fail only when they read the damaged part, and until then nobody would notice
        // that the service no longer makes backup copies.
        if (this.damage) console.error(this.damage);
      });
      worker.on('error', () => resolve()).on('exit', () => resolve());
    });
  }
}
