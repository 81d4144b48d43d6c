import { useState } from 'react';
import type { PlainMessageId } from '@/core/messages/useT';

/** The message of what is wrong with each field. */
export type FieldErrors<Form> = { readonly [Field in keyof Form]?: PlainMessageId };

interface FormState<Form> {
  /** The record that filled the form; null until it has arrived. */
  readonly filledBy: string | null;
  readonly form: Form;
  readonly baseline: Form;
  readonly left: ReadonlySet<keyof Form>;
  /** The form as the last save was tried; null before the first. */
  readonly attempted: Form | null;
}

export interface FormOptions<Form> {
  /** Names the record being edited. Another one fills the form afresh. */
  readonly id: string;
  /** Null while the record is still being read. */
  readonly loaded: Form | null;
  /** What the form holds until then. */
  readonly blank: Form;
  readonly check: (form: Form) => FieldErrors<Form>;
}

const filled = <Form>(filledBy: string | null, form: Form): FormState<Form> => ({
  filledBy,
  form,
  baseline: form,
  left: new Set(),
  attempted: null,
});

/**
 * What someone is typing about one record. The record fills the form once: when it is read again, because it changed on
 * another device, the typed text stays. A field's error shows when the field was left, or a save was tried.
 */
export function useForm<Form extends object>({ id, loaded, blank, check }: FormOptions<Form>) {
  const [state, setState] = useState(() => filled(loaded && id, loaded ?? blank));
  if (loaded && state.filledBy !== id) setState(filled(id, loaded));

  const { form, baseline, left, attempted } = state;
  const errors = check(form);
  const change = (next: (last: FormState<Form>) => Partial<FormState<Form>>) =>
    setState((last) => ({ ...last, ...next(last) }));

  return {
    form,
    ready: state.filledBy === id,
    isDirty: JSON.stringify(form) !== JSON.stringify(baseline),
    set: <Field extends keyof Form>(field: Field, value: Form[Field]) =>
      change((last) => ({ form: { ...last.form, [field]: value } })),
    /** For changes that touch several fields at once. */
    update: (next: (form: Form) => Form) => change((last) => ({ form: next(last.form) })),
    leave: (field: keyof Form) => change((last) => ({ left: new Set(last.left).add(field) })),
    errorOf: (field: keyof Form): PlainMessageId | undefined =>
      attempted !== null || left.has(field) ? errors[field] : undefined,
    /** Call it before saving: it shows all errors from here on, and gives the first, or null when all is well. */
    attempt(): PlainMessageId | null {
      change(() => ({ attempted: form }));
      return Object.values<PlainMessageId | undefined>(errors).find(Boolean) ?? null;
    },
    /** What was tried is saved, and no error is old. What was typed while the save ran is still unsaved. */
    saved: () => change((last) => ({ ...filled(last.filledBy, last.attempted ?? last.form), form: last.form })),
  };
}
