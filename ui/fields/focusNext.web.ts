const stops = 'input:not([type=checkbox], [readonly], :disabled), textarea:not([readonly], :disabled)';
const buttons = '[data-footer] [role=button]:not([aria-disabled=true])';

/** Enter leads to the next field of a form, and from the last to its main button. It never presses that itself. */
export function focusNext({ target }: { readonly target: unknown }): void {
  const field = target as HTMLElement;
  const form = field.closest('[role=dialog], [role=main]');
  if (!form) return;
  const fields = [...form.querySelectorAll<HTMLElement>(stops)].filter((stop) => stop.offsetParent !== null);
  const next = fields[fields.indexOf(field) + 1] ?? [...form.querySelectorAll<HTMLElement>(buttons)].at(-1);
  next?.focus();
}
