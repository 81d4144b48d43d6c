const hourMs = 3600_000;
/** More than a phone with a fault in every page reports. */
const perAsker = 256 * 1024;
/** Anybody can send reports, and a disk that their log fills takes no bills. */
const inAll = 4 * 1024 * 1024;

let began = 0;
let writtenInAll = 0;
const written = new Map<string, number>();

/** Whether something that strangers can cause may still be written into the log in this hour. */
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
