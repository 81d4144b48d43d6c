/**
 * What is typed may come back changed, in capitals or without its blanks. The browser then puts the caret at the end, and
 * the next letter of a correction with it. Call it while a field tells of its new text.
 */
export function keepCaret(field: unknown): void {
  const input = field as HTMLInputElement;
  const { value: typed, selectionEnd } = input;
  // Some kinds of fields, as those for e-mail, do not tell where their caret is.
  if (selectionEnd === null) return;
  const before = typed.slice(0, selectionEnd).toUpperCase();
  const behind = typed.length - selectionEnd;
  queueMicrotask(() => {
    const { value } = input;
    if (value === typed) return;
    const caret = value.toUpperCase().startsWith(before) ? before.length : Math.max(0, value.length - behind);
    input.setSelectionRange(caret, caret);
  });
}
