/** Runs work in the order in which it was asked for. One piece that fails does not hold up the next. */
export class WorkQueue {
  private tail: Promise<unknown> = Promise.resolve();

  run<Result>(work: () => Promise<Result>): Promise<Result> {
    const result = this.tail.then(work);
    this.waitFor(result);
    return result;
  }

  /** Lets all later work wait for something that is already under way. */
  waitFor(running: Promise<unknown>): void {
    this.tail = Promise.allSettled([this.tail, running]).then(() => {});
  }
}
