/** Runs tasks one after the other, in the order in which they were added. A failed task does not stop the next ones. */
export class WorkQueue {
  private tail: Promise<unknown> = Promise.resolve();

  run<Result>(work: () => Promise<Result>): Promise<Result> {
    const result = this.tail.then(work);
    this.waitFor(result);
    return result;
  }

  /** Makes all later tasks wait for something that is already running. */
  waitFor(running: Promise<unknown>): void {
    this.tail = Promise.allSettled([this.tail, running]).then(() => {});
  }
}
