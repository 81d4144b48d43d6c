/** Nothing to do on a phone: it keeps the caret's place by itself. */
export function keepCaret(_field: unknown): void {}
