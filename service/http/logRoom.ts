const hourMs = 3600_000;
/** More than a phone sends that reports an error on every page. */
const maxPerAsker = 256 * 1024;
/** Anybody can send error reports. Unlimited, they could fill the disk, and no bill could be saved any more. */
const maxTotal = 4 * 1024 * 1024;

let hourStartMs = 0;
let writtenTotal = 0;
const writtenByAsker = new Map<string, number>();

/** Whether a text that strangers can cause may still be logged in this hour. */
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
