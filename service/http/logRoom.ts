const hourMs = 3600_000;
/** More than a phone sends that reports an error on every page. */
const perAsker = 256 * 1024;
/** Anybody can send error reports. Unlimited, they could fill the disk, and no bill could be saved any more. */
const inAll = 4 * 1024 * 1024;

let began = 0;
let writtenInAll = 0;
const written = new Map<string, number>();

/** Whether a text that strangers can cause may still be logged in this hour. */
export function mayLog(asker: string, text: string): boolean {
  if (Date.now() - began >= hourMs) {
    began = Date.now();
    writtenInAll = 0;
    written.clear();
  }
  const own = (written.get(asker) ?? 0) + text.length;
  if (own > perAsker || writtenInAll + text.length > inAll) return false;
  written.set(asker, own);
  writtenInAll += text.length;
  return true;
}
