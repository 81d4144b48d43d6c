import { setImmediate as others, setTimeout as pause } from 'node:timers/promises';
import { Turns } from '../http/turns';

/** A line of a download takes the process some 25 milliseconds, in which it answers nobody. */
const lineTurns = new Turns({ atOnce: 1, waiting: Number.POSITIVE_INFINITY });

/** A line that its device has not taken yet holds megabytes. Ten devices may share a login, and some leave without a word. */
const mostUntaken = 12;
const patienceMs = 60_000;

interface Untaken {
  readonly sinceMs: number;
  hangUp(): void;
}
/** By user, the oldest first. */
const untaken = new Map<string, Set<Untaken>>();

/** Gives room for one more line, once a user has taken enough of the others. Who takes nothing for a minute is hung up on. */
async function roomFor(userId: string, hangUp: () => void): Promise<() => void> {
  for (;;) {
    const lines = untaken.get(userId) ?? new Set();
    const [oldest] = lines;
    if (!oldest || lines.size < mostUntaken) {
      const line: Untaken = { sinceMs: Date.now(), hangUp };
      untaken.set(userId, lines.add(line));
      return () => void lines.delete(line);
    }
    if (Date.now() - oldest.sinceMs < patienceMs) await pause(100);
    else {
      lines.delete(oldest);
      oldest.hangUp();
    }
  }
}

/**
 * Gives the lines of a download one by one, in turn with those of other users. A device that is told of a single bill waits
 * for one line of each of them; who downloads two hundred times over waits mostly for himself.
 */
export async function* inTurns<T>(lines: Iterator<T>, userId: string, hangUp: () => void): AsyncGenerator<T> {
  for (let isDone = false; !isDone; ) {
    const leave = await roomFor(userId, hangUp);
    try {
      const { done, value } = await lineTurns.run(userId, async () => {
        await others();
        return lines.next();
      });
      isDone = done === true;
      if (!isDone) yield value;
    } finally {
      leave();
    }
  }
}
