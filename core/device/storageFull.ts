import { textOf } from '../app/describeError';

// Includes "disk", because a browser's database reports a full disk only as a "disk I/O error".
const words = /disk|quota|no space/i;

/** Whether an error probably means that the device has no storage left. */
export function isStorageFull(error: unknown): boolean {
  // An error from a browser's worker arrives as a plain object.
  const { name = '', message = textOf(error) } = Object(error) as Partial<Error>;
  return words.test(`${name} ${message}`);
}
