const stops = 'input:not([type=checkbox], [readonly], :disabled), textarea:not([readonly], :disabled)';
const buttons = '[data-footer] [role=button]:not([aria-disabled=true])';

/**
 * Moves the focus on Enter to the form's next field, and from the last field to the main button. If there is a button
 * marked `onward`, it is pressed instead.
 */
export function focusNext({ target }: { readonly target: unknown }): void {
  const field = target as HTMLElement;
  const form = field.closest('[role=dialog], [role=main]');
  if (!form) return;
  const fields = [...form.querySelectorAll<HTMLElement>(stops)].filter((stop) => stop.offsetParent !== null);
  const footer = [...form.querySelectorAll<HTMLElement>(buttons)];
  const onward = footer.find((button) => button.dataset.onward);
  const next = fields[fields.indexOf(field) + 1];
  if (!next && onward) onward.click();
  else (next ?? footer.at(-1))?.focus();
}
