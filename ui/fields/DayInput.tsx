import { useT } from '@/core/messages/useT';
import { themed, useStyles } from '../theme/useStyles';
import { CalendarButton } from './CalendarButton';
import { useField } from './FieldContext';
import { Input, type InputProps } from './Input';

export interface DayInputProps extends Omit<InputProps, 'value' | 'onChangeText' | 'right'> {
  /** YYYY-MM-DD, or whatever is typed on the way there: the form judges it with `isRealDay`. */
  readonly value: string;
  readonly onChangeText: (text: string) => void;
}

const dayStyles = themed(() => ({ digits: { fontVariant: ['tabular-nums'] } }));

/** A day that is typed or picked from the calendar. */
export function DayInput({ style, ...input }: DayInputProps) {
  const t = useT();
  const field = useField();
  const label = input.accessibilityLabel ?? field?.label ?? '';
  const disabled = input.editable === false;
  return (
    <Input
      keyboardType="numbers-and-punctuation"
      autoComplete="off"
      maxLength={10}
      placeholder={t('dayShape')}
      style={[useStyles(dayStyles).digits, style]}
      button={
        <CalendarButton mode="day" value={input.value} onPick={input.onChangeText} label={label} disabled={disabled} />
      }
      {...input}
    />
  );
}
