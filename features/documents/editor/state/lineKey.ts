let last = 0;

/** Tells a line or a payment row from every other of this run. No key is ever stored. */
export function nextLineKey(): string {
  last += 1;
  return `l${last}`;
}

/** A key that was handed out in an earlier run must not be handed out again in this one. */
export function reserveLineKey(key: string): void {
  const number = Number(/^l(\d{1,15})$/.exec(key)?.[1] ?? 0);
  last = Math.max(last, number);
}
