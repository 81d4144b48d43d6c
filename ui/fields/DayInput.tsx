import { useState } from 'react';
import type { BlurEvent } from 'react-native';
import { shownDay, storedDay } from '@/core/calendar/typedDay';
import { useT } from '@/core/messages/useT';
import { themed, useStyles } from '../theme/useStyles';
import { CalendarButton } from './CalendarButton';
import { useField } from './FieldContext';
import { Input, type InputProps } from './Input';

interface DayInputProps extends Omit<InputProps, 'value' | 'onChangeText' | 'right'> {
  /** YYYY-MM-DD, or whatever is typed on the way to a day: the form judges it with `isRealDay`. */
  readonly value: string;
  /** Is given a day as YYYY-MM-DD, however it was typed. */
  readonly onChangeText: (text: string) => void;
}

const dayStyles = themed(() => ({ digits: { fontVariant: ['tabular-nums'] } }));

/** A day that is typed or picked from the calendar. It is shown as 25/12/2026, as on every page. */
export function DayInput({ style, value, onChangeText, onBlur, ...input }: DayInputProps) {
  const t = useT();
  const field = useField();
  const [typed, setTyped] = useState<string | null>(null);
  const label = input.accessibilityLabel ?? field?.label ?? '';
  // 25/12/20 is a day as well: shown in full at once, it would leave no room for the rest of 2026.
  const typing = typed !== null && storedDay(typed) === value;
  return (
    <Input
      keyboardType="numbers-and-punctuation"
      autoComplete="off"
      maxLength={10}
      takesNoCode
      placeholder={t('dayShape')}
      style={[useStyles(dayStyles).digits, style]}
      button={
        <CalendarButton
          mode="day"
          value={value}
          onPick={onChangeText}
          label={label}
          disabled={input.editable === false}
        />
      }
      {...input}
      value={typing ? typed : shownDay(value)}
      onChangeText={(text) => {
        setTyped(text);
        onChangeText(storedDay(text));
      }}
      onBlur={(event: BlurEvent) => {
        setTyped(null);
        onBlur?.(event);
      }}
    />
  );
}
