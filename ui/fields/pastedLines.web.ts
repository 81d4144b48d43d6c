/**
 * Pastes several lines into a one-line box as a list with commas. The browser would join the lines: three serial
 * numbers would become one.
 */
export function keepLinesApart(event: ClipboardEvent): void {
  const pasted = event.clipboardData?.getData('text') ?? '';
  const lines = pasted.split(/[\r\n]+/).flatMap((line) => line.trim().replace(/,$/, '') || []);
  if (lines.length < 2 || !(event.target instanceof HTMLInputElement)) return;
  event.preventDefault();
  // Inserts the text as if it were typed, so that undo works and the form gets its change event.
  document.execCommand('insertText', false, lines.join(', '));
}
