/**
 * Selects the text of a field that has just taken the focus. The platform does so only from a timer, which a busy browser
 * runs after the first keys: it would select those, and of a price typed as 200 the last 0 would be left.
 */
export function selectText(field: unknown): void {
  const input = field as HTMLInputElement;
  input.select();
  // Some browsers set their caret after the focus that a click gives.
  const again = setTimeout(() => document.activeElement === input && input.select());
  input.addEventListener('input', () => clearTimeout(again), { once: true });
}
