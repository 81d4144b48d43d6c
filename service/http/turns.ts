import { Problem } from './problem';

interface TurnsOptions {
  readonly atOnce: number;
  /** How many of one asker may wait. Whoever comes after them is asked to come back later. */
  readonly waiting: number;
}

/** Costly work, a few at a time. Each asker has a queue of their own, so that nobody waits for all that another has sent. */
export class Turns {
  private readonly options: TurnsOptions;
  /** In the order in which they are served next. */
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

  /** Resolves when it is the asker's turn. Whoever got one must `end` it. */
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
