import type { BatchDateForm } from '@/domain/stock/batchDate';
import { batchDatePickedText, batchDatePickMode, batchDateSelected } from '@/features/stock/tracking/batchDates';
import { CalendarButton } from '@/ui/fields/CalendarButton';
import { Input } from '@/ui/fields/Input';

interface BatchDateInputProps {
  readonly form: BatchDateForm;
  /** Title of the calendar. The label above the field comes from its `FieldWithHelp`. */
  readonly label: string;
  readonly value: string;
  readonly onChangeText: (text: string) => void;
  readonly invalid?: boolean;
  readonly onBlur?: () => void;
  /** Called with a date picked from the calendar, instead of `onChangeText`. */
  readonly onPick?: (text: string) => void;
}

/** An expiry or manufacturing date, typed in the format `form` or picked from a calendar. */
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
