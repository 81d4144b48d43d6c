/**
 * Keeps the caret in its place when the form changes the typed text, e.g. to capitals. Otherwise the browser would move
 * the caret to the end of the text, and the next letter would be typed there. Call this in the field's `onChange`.
 */
export function keepCaret(field: unknown): void {
  const input = field as HTMLInputElement;
  const { value: typed, selectionEnd } = input;
  // Some types of input, such as `email`, do not tell the caret's position.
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
