const stops = 'input:not([type=checkbox], [readonly], :disabled), textarea:not([readonly], :disabled)';
const buttons = '[data-footer] [role=button]:not([aria-disabled=true])';

/**
 * Enter leads to the next field of a form, and from the last to its main button. It never presses that itself: only one that
 * leads on to more boxes, as from a bill's line to the next.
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
