import { Problem } from './problem';

const megabyte = 1024 * 1024;

/** Two of the largest uploads: a person may have two devices that were long away. */
const perAsker = 128 * megabyte;
const inAll = 384 * megabyte;

/** What has arrived of bodies that are still on their way, by who sends them. It waits in memory for the rest. */
const held = new Map<string, number>();
let heldInAll = 0;

/** Room for one body. Whoever takes it must `free` it. */
export class BodyRoom {
  private readonly asker: string;
  private bytes = 0;

  constructor(asker: string) {
    this.asker = asker;
  }

  /** When all room is taken, those who hold more than their share give way: a bill is small, and always finds its place. */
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
