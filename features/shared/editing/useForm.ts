import { useMemo, useState } from 'react';
import { type ControlChanges, changeControl, noControlChanges } from '@/core/forms/controlChanges';
import type { PlainMessageId } from '@/core/messages/useT';

/**
 * The error message of each field. `Extra` names errors that belong to no field of the form, such as those of single
 * entries in a list.
 */
export type FieldErrors<Form, Extra extends string = never> = {
  readonly [Key in keyof Form | Extra]?: PlainMessageId;
};

interface FormState<Form> {
  /** Id of the record that filled the form. Null while it is loading. */
  readonly filledBy: string | null;
  /** Counts how often the form was filled. */
  readonly revision: number;
  readonly form: Form;
  readonly baseline: Form;
  readonly controlChanges: ControlChanges<Form>;
  readonly leftFields: ReadonlySet<PropertyKey>;
  /** The form at the last attempt to save. Null before the first attempt, and after a save. */
  readonly attempted: Form | null;
  /** The fields whose errors have prevented a save since the form was filled or last saved. */
  readonly refused: ReadonlySet<PropertyKey>;
}

interface FormOptions<Form, Extra extends string = never> {
  /** Id of the edited record. If it changes, the form is filled again. */
  readonly id: string;
  /** Null while the record is loading. */
  readonly loaded: Form | null;
  /** The form while the record is loading. */
  readonly blank: Form;
  /**
   * Returns the errors. If a save is refused, the first one is shown as the reason. `filled` is the form as it was
   * loaded or last saved.
   */
  readonly check: (form: Form, filled: Form) => FieldErrors<Form, NoInfer<Extra>>;
}

const filled = <Form>(filledBy: string | null, form: Form, revision: number): FormState<Form> => ({
  filledBy,
  revision,
  form,
  baseline: form,
  controlChanges: noControlChanges(),
  leftFields: new Set(),
  attempted: null,
  refused: new Set(),
});

/** The state of a form for one record. A change from another device does not replace the typed values. */
export function useForm<Form extends object, Extra extends string = never>(options: FormOptions<Form, Extra>) {
  const { id, loaded, blank, check } = options;
  const [state, setState] = useState(() => filled(loaded && id, loaded ?? blank, 0));
  if (loaded && state.filledBy !== id) setState(filled(id, loaded, state.revision + 1));

  // These functions never change, so that only changed fields are rendered again.
  const actions = useMemo(() => {
    const change = (next: (last: FormState<Form>) => Partial<FormState<Form>>) =>
      setState((last) => ({ ...last, ...next(last) }));
    return {
      set: <Field extends keyof Form>(field: Field, value: Form[Field]) =>
        change((last) => ({ form: { ...last.form, [field]: value } })),
      /** Changes several fields at once. */
      update: (next: (form: Form) => Form) => change((last) => ({ form: next(last.form) })),
      /**
       * Changes a control that also empties or changes other fields. When the user changes the control back, the other
       * fields get their former values again.
       */
      changeControl: (control: keyof Form | readonly (keyof Form)[], next: (form: Form) => Form) =>
        change((last) => changeControl(last.controlChanges, last.form, control, next)),
      /**
       * Keeps the values that a control has set in other fields, even if the control is changed back later. Call it
       * when the user types something that depends on these values.
       */
      settle: (control: keyof Form) =>
        change((last) => ({ controlChanges: new Map([...last.controlChanges].filter(([key]) => key !== control)) })),
      leave: (key: keyof Form | Extra) => change((last) => ({ leftFields: new Set(last.leftFields).add(key) })),
      /** Call it after a save. Hides all errors. What was typed while the save was running still counts as unsaved. */
      saved: () =>
        change((last) => ({ ...filled(last.filledBy, last.attempted ?? last.form, last.revision), form: last.form })),
      /**
       * Changes the values that the form is compared with to find unsaved changes, e.g. when a default arrives late, or
       * a save has stored only a part.
       */
      rebase: (next: (baseline: Form) => Form) => change((last) => ({ baseline: next(last.baseline) })),
      /** Starts again with this form, e.g. after "Save & new". */
      reset: (form: Form) => change((last) => filled(last.filledBy, form, last.revision + 1)),
    };
  }, []);

  const { form, baseline, revision, leftFields, attempted } = state;
  const errors = check(form, baseline);
  const isJudged = (key: keyof Form | Extra) => attempted !== null || leftFields.has(key);
  return {
    ...actions,
    form,
    baseline,
    revision,
    ready: state.filledBy === id,
    isDirty: JSON.stringify(form) !== JSON.stringify(baseline),
    /** Whether errors and warnings of the field may be shown. */
    isJudged,
    /**
     * Whether an error in the field has prevented a save. The form then shows the field even if it would otherwise be
     * hidden.
     */
    wasRefused: (key: keyof Form | Extra) => state.refused.has(key),
    errorOf: (key: keyof Form | Extra): PlainMessageId | undefined => (isJudged(key) ? errors[key] : undefined),
    /** Call it before saving. Shows all errors from now on, and returns the first one, or null if there is none. */
    attempt(): PlainMessageId | null {
      const invalid = Object.entries<PlainMessageId | undefined>(errors).filter(([, message]) => message);
      const refused = invalid.map(([key]) => key);
      setState((last) => ({ ...last, attempted: form, refused: new Set([...last.refused, ...refused]) }));
      return invalid[0]?.[1] ?? null;
    },
  };
}
