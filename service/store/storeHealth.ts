import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { Worker } from 'node:worker_threads';
import type { Store } from './store';
import { storeFault } from './storeFault';

/** Each look leaves a copy behind. */
const lookedEveryMs = 3600_000;
/** A look through a large file takes longer than anybody waits for an answer. */
const waitMs = 2000;

/** Whether the file still serves: by what a look at all of it has found, and by what has failed since. */
export class StoreHealth {
  private readonly store: Store;
  private damage: string | null = null;
  private failure: string | null = null;
  private looking: Promise<void> = Promise.resolve();
  private lookedMs = 0;

  constructor(store: Store) {
    this.store = store;
  }

  /** Notes a failure, and gives its sentence if the file is to blame. */
  note(error: unknown): string | null {
    const fault = storeFault(error, this.store.file);
    if (fault) this.failure = fault;
    return fault;
  }

  /** Null when all is well. */
  async fault(): Promise<string | null> {
    if (Date.now() - this.lookedMs > lookedEveryMs) {
      this.lookedMs = Date.now();
      this.looking = this.look();
    }
    await Promise.race([this.looking, pause(waitMs, undefined, { ref: false })]);
    if (this.failure) this.tryAgain();
    return this.damage ?? this.failure;
  }

  /** Room may have been made since. */
  private tryAgain(): void {
    this.failure = null;
    try {
      this.store.transaction(() => this.store.run('UPDATE migrations SET steps = steps'));
    } catch (error) {
      if (!this.note(error)) throw error;
    }
  }

  private look(): Promise<void> {
    if (this.store.file === ':memory:') return Promise.resolve();
    const worker = new Worker(join(import.meta.dirname, 'lookThrough.ts'), { workerData: this.store.file });
    worker.unref();
    return new Promise((resolve) => {
      worker.on('message', (error: unknown) => {
        this.damage = error ? storeFault(error, this.store.file) : null;
        // Nothing fails before somebody reads at the damaged place, and meanwhile no new copy is made.
        if (this.damage) console.error(this.damage);
      });
      worker.on('error', () => resolve()).on('exit', () => resolve());
    });
  }
}
