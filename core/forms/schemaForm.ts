import { useMemo, useState } from 'react';
import * as v from 'valibot';
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import type { PlainMessageId } from '../messages/useT';
import { nothingTaken, turned } from './givenBack';

type Values = Readonly<Record<string, unknown>>;
type FormSchema = v.GenericSchema<Values, Values>;

/** The message of each field's first broken rule. */
type FormErrors<Fields> = { readonly [Field in keyof Fields]?: PlainMessageId };

export function formErrors<Schema extends FormSchema>(
  schema: Schema,
  values: v.InferInput<Schema>,
): FormErrors<v.InferInput<Schema>> {
  const { issues = [] } = v.safeParse(schema, values);
  const first = new Map<unknown, string>();
  for (const { path, message } of issues) {
    const field = path?.[0]?.key;
    if (!first.has(field)) first.set(field, message);
  }
  return Object.fromEntries(first) as FormErrors<v.InferInput<Schema>>;
}

/** A text field on the screen. */
interface Control {
  focus(): void;
}

const isBlank = (value: unknown) => value == null || (typeof value === 'string' && value.trim() === '');

/** What a form holds. The rules are a schema whose messages are message ids. */
function createSchemaForm<Schema extends FormSchema>(schema: Schema, initial: v.InferInput<Schema>) {
  type Fields = v.InferInput<Schema>;
  const pristine = { touched: new Set<keyof Fields>() as ReadonlySet<keyof Fields>, submitted: false };
  const begun = (values: Fields) => ({ ...pristine, values, baseline: values, taken: nothingTaken<Fields>() });
  const store = createStore(() => begun(initial));
  const controls = new Map<keyof Fields, Control>();

  return {
    store,
    set<Field extends keyof Fields>(field: Field, value: Fields[Field]) {
      store.setState(({ values }) => ({ values: { ...values, [field]: value } }));
    },
    /** For a control that turns other fields: they come back with it. */
    turn(control: keyof Fields, next: (values: Fields) => Fields) {
      store.setState((last) => {
        const { form: values, taken } = turned(last.taken, last.values, control, next);
        return { values, taken };
      });
    },
    touch(field: keyof Fields) {
      store.setState(({ touched }) => ({ touched: new Set(touched).add(field) }));
    },
    /** Goes back to the values that the form began with, or begins anew with others. */
    reset(next?: Fields) {
      store.setState(({ baseline }) => begun(next ?? baseline));
    },
    /** Keeps hold of the control of a field, as its `ref`. */
    control: (field: keyof Fields) => (control: Control | null) => {
      if (control) controls.set(field, control);
      else controls.delete(field);
    },
    focus: (field: keyof Fields) => controls.get(field)?.focus(),
    /**
     * The values in their final form, or null while a rule is broken. From here on every field shows its error, and the
     * first of them is gone to: on a small screen it may be out of sight.
     */
    validate(): v.InferOutput<Schema> | null {
      store.setState({ submitted: true });
      const { values } = store.getState();
      const result = v.safeParse(schema, values);
      if (result.success) return result.output;
      const wrong = Object.keys(formErrors(schema, values)).find((field) => controls.has(field));
      if (wrong) controls.get(wrong)?.focus();
      return null;
    },
  };
}

export function useSchemaForm<Schema extends FormSchema>(schema: Schema, initial: v.InferInput<Schema>) {
  const [{ store, ...actions }] = useState(() => createSchemaForm(schema, initial));
  const { values, baseline, touched, submitted } = useStore(store);
  const errors = useMemo(() => formErrors(schema, values), [schema, values]);

  return {
    ...actions,
    values,
    errors,
    isValid: Object.keys(errors).length === 0,
    isDirty: JSON.stringify(values) !== JSON.stringify(baseline),
    /** Nobody is told off for a field that they have not filled in yet. */
    visibleError(field: keyof v.InferInput<Schema>): PlainMessageId | null {
      const shown = submitted || (touched.has(field) && !isBlank(values[field as string]));
      return (shown && errors[field]) || null;
    },
  };
}
