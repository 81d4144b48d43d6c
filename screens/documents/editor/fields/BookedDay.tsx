import { useToday } from '@/core/calendar/clock';
import { useT } from '@/core/messages/useT';
import { isRealDay } from '@/domain/shared/dateShape';
import { DayInput } from '@/ui/fields/DayInput';
import { TextField, type TextFieldProps } from './TextField';

interface BookedDayProps extends Omit<TextFieldProps, 'as' | 'hint'> {
  /** False for an order or an estimate, which may well be for another day. */
  readonly books?: boolean;
}

/** The day of what is in the books at once: the cash in hand counts it, also where its day is still to come. */
export function BookedDay({ books = true, ...field }: BookedDayProps) {
  const t = useT();
  const today = useToday();
  const isToCome = books && isRealDay(field.value) && field.value > today;
  return <TextField as={DayInput} hint={isToCome ? t('dayToCome') : undefined} {...field} />;
}
