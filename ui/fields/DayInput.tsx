import { useState } from 'react';
import type { BlurEvent } from 'react-native';
import { shownDay, storedDay } from '@/core/calendar/typedDay';
import { useT } from '@/core/messages/useT';
import { themed, useStyles } from '../theme/useStyles';
import { CalendarButton } from './CalendarButton';
import { useField } from './FieldContext';
import { Input, type InputProps } from './Input';

interface DayInputProps extends Omit<InputProps, 'value' | 'onChangeText' | 'right'> {
  /** The date as YYYY-MM-DD, or an unfinished text. The form has to check it, e.g. with `isRealDay`. */
  readonly value: string;
  /**
   * Receives a complete date as YYYY-MM-DD, even if it was typed as 25/12/2026. Any other text is passed on as typed.
   */
  readonly onChangeText: (text: string) => void;
}

const dayStyles = themed(() => ({ digits: { fontVariant: ['tabular-nums'] } }));

/** A text box for a date, with a calendar. It shows dates as 25/12/2026, like the rest of the app. */
export function DayInput({ style, value, onChangeText, onBlur, ...input }: DayInputProps) {
  const t = useT();
  const field = useField();
  const [typed, setTyped] = useState<string | null>(null);
  const label = input.accessibilityLabel ?? field?.label ?? '';
  // While the user types, the box keeps the typed text: 25/12/20 is a valid date, and expanding it to 25/12/2020 would
  // prevent typing 25/12/2026.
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
