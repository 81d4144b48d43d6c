import { constants, createContext, runInContext } from 'node:vm';

/**
 * Parts of JavaScript that the phone's engine does not have. They are removed here, so that code that uses them fails
 * as on a phone.
 */
const missing = {
  Array: ['fromAsync'],
  'Array.prototype': ['toSorted'],
  'Object.getPrototypeOf(Uint8Array.prototype)': ['toSorted', 'with'],
  Uint8Array: ['fromBase64', 'fromHex'],
  'Uint8Array.prototype': ['toBase64', 'toHex'],
  'ArrayBuffer.prototype': ['resize', 'transfer', 'transferToFixedLength'],
  RegExp: ['escape'],
  Math: ['f16round', 'sumPrecise'],
  JSON: ['rawJSON'],
  Intl: [
    'DisplayNames',
    'DurationFormat',
    'ListFormat',
    'Locale',
    'PluralRules',
    'RelativeTimeFormat',
    'Segmenter',
    'supportedValuesOf',
  ],
  globalThis: ['Atomics', 'Float16Array', 'SharedArrayBuffer', 'Temporal', 'WebAssembly'],
};

/** A timer of this length or longer counts as background work, and `rests` does not wait for it. */
const BACKGROUND_MS = 1000;

type Task = (...args: unknown[]) => void;

// biome-ignore lint/suspicious/noExplicitAny: they belong to code that brings no types
export type Globals = Record<string, any>;

/**
 * The engine that runs the phone app's bundle. Like the phone's engine, it lacks the parts of JavaScript in `missing`.
 */
export class Engine {
  readonly globals: Globals = createContext(constants.DONT_CONTEXTIFY);
  private pendingCount = 0;
  private lastTimer = 0;
  private readonly timers = new Map<number, () => void>();

  constructor() {
    const deletions = Object.entries(missing).flatMap(([owner, names]) =>
      names.map((name) => `delete (${owner}).${name};`),
    );
    this.run(deletions.join('\n'), 'engine.js');
    const cancel = (id: number) => this.timers.get(id)?.();
    const encode = (text: string) => this.bytes(Buffer.from(text));
    Object.assign(this.globals, {
      setTimeout: (task: Task, ms = 0, ...args: unknown[]) => this.start(task, ms, args),
      setInterval: (task: Task, ms = 0, ...args: unknown[]) => this.repeat(task, ms, args),
      requestAnimationFrame: (task: Task) => this.start(() => task(Date.now()), 16),
      clearTimeout: cancel,
      clearInterval: cancel,
      cancelAnimationFrame: cancel,
      HermesInternal: { hasPromise: () => true },
      atob,
      btoa,
      TextDecoder,
      TextEncoder: class {
        encode = (text = '') => encode(text);
      },
    });
  }

  run(code: string, filename: string): unknown {
    return runInContext(code, this.globals, { filename });
  }

  /** Copies bytes into the app's own `Uint8Array`, which is another class than Node's. */
  bytes(from: Uint8Array): Uint8Array {
    return this.globals.Uint8Array.from(from);
  }

  /**
   * Runs a native call asynchronously. Returns a promise of the app's own `Promise` class, which is another class than
   * Node's.
   */
  readonly later = <Answer>(work: () => Answer | Promise<Answer>): Promise<Answer> => {
    const { Promise: AppPromise, Error: AppError } = this.globals;
    this.pendingCount += 1;
    return new AppPromise((resolve: (answer: Answer) => void, reject: (error: unknown) => void) => {
      setImmediate(async () => {
        try {
          resolve(await work());
        } catch (error) {
          reject(new AppError(error instanceof Error ? error.message : `${error}`));
        } finally {
          this.pendingCount -= 1;
        }
      });
    });
  };

  /** Waits until the app has no pending work. Returns false if that takes longer than `withinMs`. */
  async rests(withinMs: number): Promise<boolean> {
    const end = performance.now() + withinMs;
    // The answer to a native call can start new work a few turns of the event loop later. So the app counts as idle
    // only after four turns without pending work.
    for (let calm = 0; calm < 4; calm = this.pendingCount === 0 ? calm + 1 : 0) {
      if (performance.now() > end) return false;
      await new Promise((next) => (this.pendingCount === 0 ? setImmediate(next) : setTimeout(next, 4)));
    }
    return true;
  }

  /** Cancels all timers of the app. */
  stop(): void {
    for (const cancel of [...this.timers.values()]) cancel();
  }

  private start(task: Task, ms: number, args: unknown[] = []): number {
    const id = ++this.lastTimer;
    const counted = ms < BACKGROUND_MS ? 1 : 0;
    const end = () => {
      clearTimeout(timer);
      if (this.timers.delete(id)) this.pendingCount -= counted;
    };
    const timer = setTimeout(() => {
      this.call(task, args);
      end();
    }, ms);
    this.timers.set(id, end);
    this.pendingCount += counted;
    return id;
  }

  private repeat(task: Task, ms: number, args: unknown[]): number {
    const id = ++this.lastTimer;
    const timer = setInterval(() => this.call(task, args), ms);
    this.timers.set(id, () => {
      clearInterval(timer);
      this.timers.delete(id);
    });
    return id;
  }

  /** Reports an uncaught error to the app's own handler, as on a phone. */
  private call(task: Task, args: unknown[]) {
    try {
      task(...args);
    } catch (error) {
      this.globals.ErrorUtils.reportError(error);
    }
  }
}
