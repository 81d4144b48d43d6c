import { Problem } from './problem';

const megabyte = 1024 * 1024;

/** Enough for two large uploads, since a person may have two devices that were offline for long. */
const maxPerAsker = 128 * megabyte;
const maxTotal = 384 * megabyte;

/** Bytes received of unfinished request bodies, by sender. They stay in memory until the body is complete. */
const heldByAsker = new Map<string, number>();
let heldTotal = 0;

/** Counts the memory that one request body uses. Call `free` when the body is read. */
export class BodyRoom {
  private readonly asker: string;
  private bytes = 0;

  constructor(asker: string) {
    this.asker = asker;
  }

  /**
   * Refuses further bytes if this sender uses too much memory. Once the total limit is reached, only an equal share is
   * allowed to each sender, so that a small upload such as a bill still gets through.
   */
  take(bytes: number): void {
    const heldByThis = (heldByAsker.get(this.asker) ?? 0) + bytes;
    const share = Math.min(maxPerAsker, heldTotal + bytes > maxTotal ? maxTotal / (heldByAsker.size + 1) : maxPerAsker);
    if (heldByThis > share)
      throw new Problem(429, 'TOO_MUCH_AT_ONCE', 'Too much is being sent at once. Wait for the rest.');
    this.bytes += bytes;
    heldTotal += bytes;
    heldByAsker.set(this.asker, heldByThis);
  }

  free(): void {
    const remaining = (heldByAsker.get(this.asker) ?? 0) - this.bytes;
    if (remaining > 0) heldByAsker.set(this.asker, remaining);
    else heldByAsker.delete(this.asker);
    heldTotal -= this.bytes;
    this.bytes = 0;
  }
}
