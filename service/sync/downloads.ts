import { setImmediate as others } from 'node:timers/promises';
import { Turns } from '../http/turns';

/** A line of a download takes the process some ten milliseconds, in which it answers nobody. */
const lineTurns = new Turns({ atOnce: 1, waiting: Number.POSITIVE_INFINITY });

/**
 * Gives the lines of a download one by one, in turn with those of other users. A device that is told of a single bill waits
 * for one line of each of them; who downloads two hundred times over waits mostly for himself.
 */
export async function* inTurns<T>(lines: Iterator<T>, userId: string): AsyncGenerator<T> {
  for (;;) {
    const { done, value } = await lineTurns.run(userId, async () => {
      await others();
      return lines.next();
    });
    if (done) return;
    yield value;
  }
}
