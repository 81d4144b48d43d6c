import { setTimeout as pause, setImmediate as waitingRequests } from 'node:timers/promises';
import { Turns } from '../http/turns';

/** Only one line of a download is created at a time, since this blocks the process for about 25 ms. */
const lineTurns = new Turns({ atOnce: 1, waiting: Number.POSITIVE_INFINITY });

/**
 * How many lines of downloads all devices of a user may leave unread. Each unread line takes megabytes of memory, ten
 * devices may share a login, and some devices disconnect without notice.
 */
const maxUnread = 12;
const patienceMs = 60_000;

interface UnreadLine {
  readonly sinceMs: number;
  hangUp(): void;
}
/** Unread lines by user id, the oldest first. */
const unread = new Map<string, Set<UnreadLine>>();

/**
 * Reserves room for one more unread line, and returns a function that frees it. While the user's devices have too many
 * unread lines, waits, and disconnects a device that has left a line unread for a minute.
 */
async function reserveLine(userId: string, hangUp: () => void): Promise<() => void> {
  for (;;) {
    const lines = unread.get(userId) ?? new Set();
    const [oldest] = lines;
    if (!oldest || lines.size < maxUnread) {
      const line: UnreadLine = { sinceMs: Date.now(), hangUp };
      unread.set(userId, lines.add(line));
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
 * Returns the lines of a download one by one, in turn with the downloads of other users. So a user with a long
 * download, or with many, hardly delays other users.
 */
export async function* inTurns<T>(lines: Iterator<T>, userId: string, hangUp: () => void): AsyncGenerator<T> {
  for (let isDone = false; !isDone; ) {
    const free = await reserveLine(userId, hangUp);
    try {
      const { done, value } = await lineTurns.run(userId, async () => {
        await waitingRequests();
        return lines.next();
      });
      isDone = done === true;
      if (!isDone) yield value;
    } finally {
      free();
    }
  }
}
