/*
 * Connects one named value of a form to the input that its caller renders. The caller's function
 * gets the ref, value, handlers and invalid flag, while the label, help and error text go to the
 * frame around it.
 */
import type { ReactNode, Ref } from 'react';
import type { TextInputInstance } from 'react-native';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import { FieldWithHelp, type FieldWithHelpProps } from '@/ui/fields/FieldWithHelp';

/**
 * The part of a form that a text field needs. `Name` ties the field name to the form's values, so
 * a misspelt name does not compile.
 */
interface TextForm<Name extends string> {
  readonly values: Readonly<Record<Name, string>>;
  set(field: Name, value: string): void;
  touch(field: Name): void;
  visibleError(field: Name): PlainMessageId | null;
  /**
   * Returns a ref callback, through which the form gets hold of the input.
   */
  control(field: Name): (control: TextInputInstance | null) => void;
}

interface FieldInput {
  readonly ref: Ref<TextInputInstance>;
  readonly value: string;
  readonly onChangeText: (text: string) => void;
  readonly onBlur: () => void;
  readonly invalid: boolean;
}

interface FormFieldProps<Name extends string> extends Omit<FieldWithHelpProps, 'error' | 'children'> {
  readonly form: TextForm<Name>;
  readonly name: Name;
  /** Renders the input with these props. */
  readonly children: (input: FieldInput) => ReactNode;
}

/** A text field of a form, with its validation error below. */
export function FormField<Name extends string>({ form, name, children, ...frame }: FormFieldProps<Name>) {
  const t = useT();
  // One lookup feeds both the message and the `invalid` flag.
  const error = form.visibleError(name);
  return (
    <FieldWithHelp {...frame} error={error ? t(error) : undefined}>
      {children({
        ref: form.control(name),
        value: form.values[name],
        onChangeText: (text) => form.set(name, text),
        onBlur: () => form.touch(name),
        invalid: error !== null,
      })}
    </FieldWithHelp>
  );
}
