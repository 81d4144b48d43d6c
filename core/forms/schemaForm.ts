import { useMemo, useState } from 'react';
import * as v from 'valibot';
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import type { PlainMessageId } from '../messages/useT';
import { changeControl, noControlChanges } from './controlChanges';

type Values = Readonly<Record<string, unknown>>;
type FormSchema = v.GenericSchema<Values, Values>;

/** The first error message of each field. */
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

/** An input box on the screen. */
interface Control {
  focus(): void;
}

const isBlank = (value: unknown) => value == null || (typeof value === 'string' && value.trim() === '');

/** The state of a form. `schema` contains the rules, with message ids as their messages. */
function createSchemaForm<Schema extends FormSchema>(schema: Schema, initial: v.InferInput<Schema>) {
  type Fields = v.InferInput<Schema>;
  const pristine = { touched: new Set<keyof Fields>() as ReadonlySet<keyof Fields>, submitted: false };
  const startState = (values: Fields) => ({
    ...pristine,
    values,
    baseline: values,
    controlChanges: noControlChanges<Fields>(),
  });
  const store = createStore(() => startState(initial));
  const controls = new Map<keyof Fields, Control>();

  return {
    store,
    set<Field extends keyof Fields>(field: Field, value: Fields[Field]) {
      store.setState(({ values }) => ({ values: { ...values, [field]: value } }));
    },
    /**
     * Changes a field that also sets other fields, e.g. the GSTIN, which sets the state. When the field gets a former
     * value again, the other fields are restored, unless they were edited since.
     */
    changeControl(control: keyof Fields, next: (values: Fields) => Fields) {
      store.setState((last) => {
        const { form: values, controlChanges } = changeControl(last.controlChanges, last.values, control, next);
        return { values, controlChanges };
      });
    },
    touch(field: keyof Fields) {
      store.setState(({ touched }) => ({ touched: new Set(touched).add(field) }));
    },
    /** Restores the initial values, or starts the form again with new ones. */
    reset(next?: Fields) {
      store.setState(({ baseline }) => startState(next ?? baseline));
    },
    /** A `ref` callback for the input box of a field, which `focus` needs. */
    control: (field: keyof Fields) => (control: Control | null) => {
      if (control) controls.set(field, control);
      else controls.delete(field);
    },
    focus: (field: keyof Fields) => controls.get(field)?.focus(),
    /**
     * Returns the validated values. If there is an error, returns null, and the first field with an error gets the
     * focus.
     */
    validate(): v.InferOutput<Schema> | null {
      store.setState({ submitted: true });
      const { values } = store.getState();
      const result = v.safeParse(schema, values);
      if (result.success) return result.output;
      const firstInvalid = Object.keys(formErrors(schema, values)).find((field) => controls.has(field));
      if (firstInvalid) controls.get(firstInvalid)?.focus();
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
    /** Before the form is submitted, an empty field shows no error, because the user may not have come to it yet. */
    visibleError(field: keyof v.InferInput<Schema>): PlainMessageId | null {
      const shown = submitted || (touched.has(field) && !isBlank(values[field as string]));
      return (shown && errors[field]) || null;
    },
  };
}
