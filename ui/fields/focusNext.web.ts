const stops = 'input:not([type=checkbox], [readonly], :disabled), textarea:not([readonly], :disabled)';
const buttons = '[data-footer] [role=button]:not([aria-disabled=true])';

/**
 * Moves the focus on Enter to the form's next field. After the last field, presses the button marked `onward`. If there
 * is none, focuses the main button.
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
