/**
 * The member of a fixed set of texts that equals `text`. Undefined if there is none, since stored and synced rows can
 * hold unknown values.
 */
export function memberOf<T extends string>(members: Readonly<Record<string, T>>, text: unknown): T | undefined {
  return Object.values(members).find((member) => member === text);
}
