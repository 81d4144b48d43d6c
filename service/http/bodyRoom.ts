import { Problem } from './problem';

const megabyte = 1024 * 1024;

/** Two uploads of the largest size, since a person may have two devices that were offline for long. */
const perAsker = 128 * megabyte;
const inAll = 384 * megabyte;

/** Bytes received of unfinished request bodies, by sender. They stay in memory until the body is complete. */
const held = new Map<string, number>();
let heldInAll = 0;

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
    const own = (held.get(this.asker) ?? 0) + bytes;
    const share = Math.min(perAsker, heldInAll + bytes > inAll ? inAll / (held.size + 1) : perAsker);
    if (own > share) throw new Problem(429, 'TOO_MUCH_AT_ONCE', 'Too much is being sent at once. Wait for the rest.');
    this.bytes += bytes;
    heldInAll += bytes;
    held.set(this.asker, own);
  }

  free(): void {
    const left = (held.get(this.asker) ?? 0) - this.bytes;
    if (left > 0) held.set(this.asker, left);
    else held.delete(this.asker);
    heldInAll -= this.bytes;
    this.bytes = 0;
  }
}
