/** A phone keeps its caret by itself. */
export function keepCaret(_field: unknown): void {}
