/** Into a box of one line a browser pastes a list as a single word: three serial numbers would become one. */
export function keepLinesApart(event: ClipboardEvent): void {
  const pasted = event.clipboardData?.getData('text') ?? '';
  const lines = pasted.split(/[\r\n]+/).flatMap((line) => line.trim().replace(/,$/, '') || []);
  if (lines.length < 2 || !(event.target instanceof HTMLInputElement)) return;
  event.preventDefault();
  // Like typing, it can be undone, and the form hears of it.
  document.execCommand('insertText', false, lines.join(', '));
}
