/**
 * Selects the text of a field that got the focus, at once. React Native for the web does this in a timer, which a busy
 * browser may run only after the first keys. These keys would be selected and overwritten: 200 typed as a price would
 * become 0.
 */
export function selectText(field: unknown): void {
  const input = field as HTMLInputElement;
  input.select();
  // Some browsers place the caret only after the focus event of a click, which removes the selection.
  const again = setTimeout(() => document.activeElement === input && input.select());
  input.addEventListener('input', () => clearTimeout(again), { once: true });
}
