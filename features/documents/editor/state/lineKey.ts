let lastNumber = 0;

/** Gives a key for a line or a payment row. It is unique while the app runs, and saved only in drafts. */
export function nextLineKey(): string {
  lastNumber += 1;
  return `l${lastNumber}`;
}

/** Reserves a key that a restored draft uses, so that `nextLineKey` never returns it for another line. */
export function reserveLineKey(key: string): void {
  const number = Number(/^l(\d{1,15})$/.exec(key)?.[1] ?? 0);
  lastNumber = Math.max(lastNumber, number);
}
