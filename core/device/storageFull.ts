import { textOf } from '../app/describeError';

// A browser's database calls a full disk an input or output error, and says no more.
const words = /disk|quota|no space/i;

/** Whether a failure looks like one of a device that has no room left. */
export function isStorageFull(error: unknown): boolean {
  // A browser's worker passes its errors on as plain records.
  const { name = '', message = textOf(error) } = Object(error) as Partial<Error>;
  return words.test(`${name} ${message}`);
}
