const hourMs = 3600_000;
/** The most characters that one sender can add to the log in an hour. */
const maxPerAsker = 256 * 1024;
/**
 * The most characters that all senders together can add in an hour. Without this limit, error reports, which anybody
 * can send, could fill the disk, and no bill could be saved any more.
 */
const maxTotal = 4 * 1024 * 1024;

let hourStartMs = 0;
let writtenTotal = 0;
const writtenByAsker = new Map<string, number>();

/**
 * Call this before logging a text that strangers can cause, e.g. an error report. Returns false if the text would
 * exceed the limits of this hour.
 */
export function mayLog(asker: string, text: string): boolean {
  if (Date.now() - hourStartMs >= hourMs) {
    hourStartMs = Date.now();
    writtenTotal = 0;
    writtenByAsker.clear();
  }
  const writtenByThis = (writtenByAsker.get(asker) ?? 0) + text.length;
  if (writtenByThis > maxPerAsker || writtenTotal + text.length > maxTotal) return false;
  writtenByAsker.set(asker, writtenByThis);
  writtenTotal += text.length;
  return true;
}
