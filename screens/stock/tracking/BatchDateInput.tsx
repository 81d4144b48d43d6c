import type { BatchDateForm } from '@/domain/stock/batchDate';
import { batchDatePickedText, batchDatePickMode, batchDateSelected } from '@/features/stock/tracking/batchDates';
import { CalendarButton } from '@/ui/fields/CalendarButton';
import { Input } from '@/ui/fields/Input';

interface BatchDateInputProps {
  readonly form: BatchDateForm;
  /** Names the calendar; the frame around the field draws it. */
  readonly label: string;
  readonly value: string;
  readonly onChangeText: (text: string) => void;
  readonly invalid?: boolean;
  readonly onBlur?: () => void;
  /** Is given a date from the calendar, in place of `onChangeText`. */
  readonly onPick?: (text: string) => void;
}

/** An expiry or manufacturing date, typed as the pack has it or picked from the calendar. */
export function BatchDateInput({ form, label, onPick, ...input }: BatchDateInputProps) {
  const calendar = (
    <CalendarButton
      mode={batchDatePickMode(form)}
      value={batchDateSelected(input.value, form)}
      label={label}
      onPick={(picked) => (onPick ?? input.onChangeText)(batchDatePickedText(picked, form))}
    />
  );
  return (
    <Input
      keyboardType="numbers-and-punctuation"
      takesNoCode
      autoComplete="off"
      autoCorrect={false}
      placeholder={form.replaceAll('_', '/')}
      button={calendar}
      {...input}
    />
  );
}
