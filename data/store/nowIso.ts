/**
 * The current time in the format in which the app stores timestamps: UTC with milliseconds, so that they sort by time
 * as text.
 */
export function nowIso(): string {
  return new Date().toISOString();
}
