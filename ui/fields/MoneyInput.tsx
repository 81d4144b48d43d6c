import { Text } from '../text/Text';
import { Input, type InputProps } from './Input';

const digits = { fontVariant: ['tabular-nums' as const] };

/** For a quantity, a percent or a count. The text stays as it is typed: the form judges it. */
export function NumberInput({ style, ...input }: InputProps) {
  return <Input inputMode="decimal" autoComplete="off" selectTextOnFocus style={[digits, style]} {...input} />;
}

/** For an amount in rupees. */
export function MoneyInput(input: InputProps) {
  const sign = (
    <Text aria-hidden variant="muted">
      ₹
    </Text>
  );
  return <NumberInput left={sign} {...input} />;
}
