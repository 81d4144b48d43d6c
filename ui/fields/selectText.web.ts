/**
 * Selects the text of a focused field at once. React Native for the web does this in a timer, which could also select
 * the first typed digits: a price typed as 200 would become 0.
 */
export function selectText(field: unknown): void {
  const input = field as HTMLInputElement;
  input.select();
  // Some browsers place the caret only after the focus event of a click, which removes the selection.
  const again = setTimeout(() => document.activeElement === input && input.select());
  input.addEventListener('input', () => clearTimeout(again), { once: true });
}
