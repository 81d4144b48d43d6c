import { type ComponentType, memo } from 'react';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input, type InputProps } from '@/ui/fields/Input';

export interface TextFieldProps extends InputProps {
  readonly label: PlainMessageId;
  readonly help?: PlainMessageId;
  readonly error?: PlainMessageId | null;
  /** Shown below the text box, unless there is an error. */
  readonly hint?: string;
  readonly required?: boolean;
  readonly value: string;
  readonly onChangeText: (text: string) => void;
  /** The input component, if not a plain text box. */
  readonly as?: ComponentType<InputProps & Pick<TextFieldProps, 'value' | 'onChangeText'>>;
}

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

/** Props for a text box with a code, e.g. a bill number or a serial number. */
export const codeInput = { autoCapitalize: 'characters', autoComplete: 'off', autoCorrect: false } as const;

/** Props for an amount that can be negative, since the decimal keyboard of phones has no minus sign. */
export const signedInput = { inputMode: undefined, keyboardType: 'numbers-and-punctuation' } as const;
