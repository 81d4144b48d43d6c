import { useMemo, useState } from 'react';
import { nothingTaken, type Taken, turned } from '@/core/forms/givenBack';
import type { PlainMessageId } from '@/core/messages/useT';

/** The message of what is wrong with each field. `Extra` names what is checked beside them, such as a list's entries. */
export type FieldErrors<Form, Extra extends string = never> = {
  readonly [Key in keyof Form | Extra]?: PlainMessageId;
};

interface FormState<Form> {
  /** The record that filled the form; null until it has arrived. */
  readonly filledBy: string | null;
  /** How often the form was filled afresh. */
  readonly revision: number;
  readonly form: Form;
  readonly baseline: Form;
  readonly taken: Taken<Form>;
  readonly left: ReadonlySet<PropertyKey>;
  /** The form as the last save was tried; null before the first. */
  readonly attempted: Form | null;
  /** What has kept the form from being saved since it was filled. */
  readonly refused: ReadonlySet<PropertyKey>;
}

interface FormOptions<Form, Extra extends string = never> {
  /** Names the record being edited. Another one fills the form afresh. */
  readonly id: string;
  /** Null while the record is still being read. */
  readonly loaded: Form | null;
  /** What the form holds until then. */
  readonly blank: Form;
  /** The error that it lists first is the one that a refused save tells. `filled` is what the form began with. */
  readonly check: (form: Form, filled: Form) => FieldErrors<Form, NoInfer<Extra>>;
}

const filled = <Form>(filledBy: string | null, form: Form, revision: number): FormState<Form> => ({
  filledBy,
  revision,
  form,
  baseline: form,
  taken: nothingTaken(),
  left: new Set(),
  attempted: null,
  refused: new Set(),
});

/**
 * What someone is typing about one record. The record fills the form once: when it is read again, because it changed on
 * another device, the typed text stays. A field's error shows when the field was left, or a save was tried.
 */
export function useForm<Form extends object, Extra extends string = never>(options: FormOptions<Form, Extra>) {
  const { id, loaded, blank, check } = options;
  const [state, setState] = useState(() => filled(loaded && id, loaded ?? blank, 0));
  if (loaded && state.filledBy !== id) setState(filled(id, loaded, state.revision + 1));

  // They stay the same functions, so that a field that a key has not changed need not be drawn again.
  const actions = useMemo(() => {
    const change = (next: (last: FormState<Form>) => Partial<FormState<Form>>) =>
      setState((last) => ({ ...last, ...next(last) }));
    return {
      set: <Field extends keyof Form>(field: Field, value: Form[Field]) =>
        change((last) => ({ form: { ...last.form, [field]: value } })),
      /** For changes that touch several fields at once. */
      update: (next: (form: Form) => Form) => change((last) => ({ form: next(last.form) })),
      /** For a control that empties or turns other fields: they come back with it. */
      turn: (control: keyof Form | readonly (keyof Form)[], next: (form: Form) => Form) =>
        change((last) => turned(last.taken, last.form, control, next)),
      /** What a control has taken stays gone: something was typed that counts on the form as it stands. */
      settle: (control: keyof Form) =>
        change((last) => ({ taken: new Map([...last.taken].filter(([called]) => called !== control)) })),
      leave: (key: keyof Form | Extra) => change((last) => ({ left: new Set(last.left).add(key) })),
      /** What was tried is saved, and no error is old. What was typed while the save ran is still unsaved. */
      saved: () =>
        change((last) => ({ ...filled(last.filledBy, last.attempted ?? last.form, last.revision), form: last.form })),
      /** Changes what the form is compared with: for a default that came late, or a save that stored only a part. */
      rebase: (next: (baseline: Form) => Form) => change((last) => ({ baseline: next(last.baseline) })),
      /** Begins again with this form, as after "Save & new". */
      reset: (form: Form) => change((last) => filled(last.filledBy, form, last.revision + 1)),
    };
  }, []);

  const { form, baseline, revision, left, attempted } = state;
  const errors = check(form, baseline);
  const isJudged = (key: keyof Form | Extra) => attempted !== null || left.has(key);
  return {
    ...actions,
    form,
    baseline,
    revision,
    ready: state.filledBy === id,
    isDirty: JSON.stringify(form) !== JSON.stringify(baseline),
    /** What is wrong with the field may be shown, a warning too. */
    isJudged,
    /**
     * A field that the company has switched off and that holds a save back has to come into view. It stays there once it
     * is right, or it would go while it is being typed into.
     */
    wasRefused: (key: keyof Form | Extra) => state.refused.has(key),
    errorOf: (key: keyof Form | Extra): PlainMessageId | undefined => (isJudged(key) ? errors[key] : undefined),
    /** Call it before saving: it shows all errors from here on, and gives the first, or null when all is well. */
    attempt(): PlainMessageId | null {
      const wrong = Object.entries<PlainMessageId | undefined>(errors).filter(([, message]) => message);
      const refused = wrong.map(([key]) => key);
      setState((last) => ({ ...last, attempted: form, refused: new Set([...last.refused, ...refused]) }));
      return wrong[0]?.[1] ?? null;
    },
  };
}
