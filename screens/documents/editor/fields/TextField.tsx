import { type ComponentType, memo } from 'react';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input, type InputProps } from '@/ui/fields/Input';

export interface TextFieldProps extends InputProps {
  readonly label: PlainMessageId;
  readonly help?: PlainMessageId;
  readonly error?: PlainMessageId | null;
  /** Stands below the box, unless there is an error. */
  readonly hint?: string;
  readonly required?: boolean;
  readonly value: string;
  readonly onChangeText: (text: string) => void;
  /** The kind of box, unless it takes plain text. */
  readonly as?: ComponentType<InputProps & Pick<TextFieldProps, 'value' | 'onChangeText'>>;
}

/** A box with its label, help, error and hint. */
export const TextField = memo(function TextField(props: TextFieldProps) {
  const { label, help, error, hint, required, as: Box = Input, ...input } = props;
  const t = useT();
  return (
    <FieldWithHelp
      label={t(label)}
      help={help && t(help)}
      error={error ? t(error) : undefined}
      hint={hint}
      required={required}
    >
      <Box invalid={Boolean(error)} {...input} />
    </FieldWithHelp>
  );
});

/** For the number of a bill or an order. */
export const codeInput = { autoCapitalize: 'characters', autoComplete: 'off', autoCorrect: false } as const;

/** For an amount that may be below zero: the plain number pad has no minus. */
export const signedInput = { inputMode: undefined, keyboardType: 'numbers-and-punctuation' } as const;
