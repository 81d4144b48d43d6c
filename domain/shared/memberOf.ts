/** The value of a fixed set of texts that `text` is, or undefined: stored and synced texts may be of no known value. */
export function memberOf<T extends string>(members: Readonly<Record<string, T>>, text: unknown): T | undefined {
  return Object.values(members).find((member) => member === text);
}
