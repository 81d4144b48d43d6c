import { Text } from '../text/Text';
import { Input, type InputProps } from './Input';

const digits = { fontVariant: ['tabular-nums' as const] };

/** For a quantity, percentage or count. Accepts any text; the form checks it. */
export function NumberInput({ style, ...input }: InputProps) {
  return (
    <Input takesNoCode inputMode="decimal" autoComplete="off" selectTextOnFocus style={[digits, style]} {...input} />
  );
}

/** A text box for an amount in rupees. */
export function MoneyInput(input: InputProps) {
  const sign = (
    <Text aria-hidden variant="muted">
      ₹
    </Text>
  );
  return <NumberInput left={sign} {...input} />;
}
