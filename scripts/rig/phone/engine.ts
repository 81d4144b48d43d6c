import { constants, createContext, runInContext } from 'node:vm';

/** What the phone's engine does not have. Whoever uses it fails here as there. */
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

/** Whoever waits this long or longer does something in the background: nobody looks at the screen for it. */
const BACKGROUND_MS = 1000;

type Task = (...args: unknown[]) => void;

// biome-ignore lint/suspicious/noExplicitAny: they belong to code that brings no types
export type Globals = Record<string, any>;

/**
 * The engine that runs the phone's bundle: the language with what the phone's one lacks taken out, and none of what Node
 * adds to it. It knows when the app has done all that it had to do.
 */
export class Engine {
  readonly globals: Globals = createContext(constants.DONT_CONTEXTIFY);
  private underWay = 0;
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

  /** Bytes that the app knows as its own kind. */
  bytes(from: Uint8Array): Uint8Array {
    return this.globals.Uint8Array.from(from);
  }

  /** A native call that is answered later. */
  readonly later = <Answer>(work: () => Answer | Promise<Answer>): Promise<Answer> => {
    const { Promise: ItsPromise, Error: ItsError } = this.globals;
    this.underWay += 1;
    return new ItsPromise((resolve: (answer: Answer) => void, reject: (error: unknown) => void) => {
      setImmediate(async () => {
        try {
          resolve(await work());
        } catch (error) {
          reject(new ItsError(error instanceof Error ? error.message : `${error}`));
        } finally {
          this.underWay -= 1;
        }
      });
    });
  };

  /** Whether the app comes to rest within the time: nothing that it began is still under way. */
  async rests(withinMs: number): Promise<boolean> {
    const end = performance.now() + withinMs;
    // What one answer sets off begins within the next turns.
    for (let calm = 0; calm < 4; calm = this.underWay === 0 ? calm + 1 : 0) {
      if (performance.now() > end) return false;
      await new Promise((next) => (this.underWay === 0 ? setImmediate(next) : setTimeout(next, 4)));
    }
    return true;
  }

  /** Ends every timer of the app. */
  stop(): void {
    for (const cancel of [...this.timers.values()]) cancel();
  }

  private start(task: Task, ms: number, args: unknown[] = []): number {
    const id = ++this.lastTimer;
    const awaited = ms < BACKGROUND_MS ? 1 : 0;
    const end = () => {
      clearTimeout(timer);
      if (this.timers.delete(id)) this.underWay -= awaited;
    };
    const timer = setTimeout(() => {
      this.call(task, args);
      end();
    }, ms);
    this.timers.set(id, end);
    this.underWay += awaited;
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

  /** What nobody catches goes to the app's own handler, as on a phone. */
  private call(task: Task, args: unknown[]) {
    try {
      task(...args);
    } catch (error) {
      this.globals.ErrorUtils.reportError(error);
    }
  }
}
