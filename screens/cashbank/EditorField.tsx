/*
 * Draws one text field of an editor's form with its label, help and error, reading the text from
 * `editor.form` and writing changes back through `editor.set`.
 */
import type { ComponentType } from 'react';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input, type InputProps } from '@/ui/fields/Input';

type Typed = InputProps & { readonly value: string; readonly onChangeText: (text: string) => void };

interface EditorFieldProps<Field extends string> extends Omit<InputProps, 'value'> {
  /**
   * `NoInfer` leaves `field` as the one place `Field` is inferred from, so a name that the form
   * lacks is a type error and doesn't widen the type.
   */
  readonly editor: {
    readonly form: Readonly<Record<NoInfer<Field>, string>>;
    readonly set: (field: NoInfer<Field>, text: string) => void;
    readonly error?: (field: NoInfer<Field>) => PlainMessageId | undefined;
  };
  readonly field: Field;
  readonly label: PlainMessageId;
  readonly help: PlainMessageId;
  readonly hint?: PlainMessageId;
  readonly required?: boolean;
  /** The input component, if not a plain text box. */
  readonly as?: ComponentType<Typed>;
}

export function EditorField<Field extends string>(props: EditorFieldProps<Field>) {
  // `input` is spread after `value` and `invalid`, so a caller's `invalid` wins. `onChangeText`
  // comes last, as a missing handler must fall back to `editor.set`; a caller's own handler has to
  // store the text itself.
  const { editor, field, label, help, hint, required, as: Box = Input, ...input } = props;
  const t = useT();
  const error = editor.error?.(field);
  return (
    <FieldWithHelp label={t(label)} help={t(help)} error={error && t(error)} hint={hint && t(hint)} required={required}>
      <Box
        value={editor.form[field]}
        invalid={error !== undefined}
        {...input}
        onChangeText={input.onChangeText ?? ((text) => editor.set(field, text))}
      />
    </FieldWithHelp>
  );
}
