/** The one form of timestamps in the store: UTC with milliseconds, so that their text order is their time order. */
export function nowIso(): string {
  return new Date().toISOString();
}
