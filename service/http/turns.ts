import { Problem } from './problem';

interface TurnsOptions {
  readonly atOnce: number;
  /** How many tasks of one asker may wait. Further ones are refused with status 429. */
  readonly waiting: number;
}

/**
 * Runs only a few costly tasks at once. Each asker has a queue and the queues take turns, so that nobody waits until
 * all tasks of another asker are done.
 */
export class Turns {
  private readonly options: TurnsOptions;
  /** Waiting tasks by asker. The first queue is served next. */
  private readonly queues = new Map<string, (() => void)[]>();
  private running = 0;

  constructor(options: TurnsOptions) {
    this.options = options;
  }

  async run<T>(asker: string, work: () => Promise<T>): Promise<T> {
    await this.wait(asker);
    try {
      return await work();
    } finally {
      this.end();
    }
  }

  /** Resolves when the asker's task may start. Call `end` when it is done. */
  wait(asker: string): Promise<void> {
    if (this.running < this.options.atOnce) {
      this.running += 1;
      return Promise.resolve();
    }
    const queue = this.queues.get(asker) ?? [];
    if (queue.length >= this.options.waiting) {
      throw new Problem(429, 'TOO_MANY_ATTEMPTS', 'Too much was asked at once. Wait a moment.');
    }
    this.queues.set(asker, queue);
    return new Promise((resolve) => queue.push(resolve));
  }

  end(): void {
    const [first] = this.queues;
    if (!first) {
      this.running -= 1;
      return;
    }
    const [asker, queue] = first;
    const next = queue.shift();
    this.queues.delete(asker);
    if (queue.length > 0) this.queues.set(asker, queue);
    next?.();
  }
}
