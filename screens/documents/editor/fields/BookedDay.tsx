import { useToday } from '@/core/calendar/clock';
import { useT } from '@/core/messages/useT';
import { isRealDay } from '@/domain/shared/dateShape';
import { DayInput } from '@/ui/fields/DayInput';
import { TextField, type TextFieldProps } from './TextField';

interface BookedDayProps extends Omit<TextFieldProps, 'as' | 'hint'> {
  /** False for documents that are not posted, such as orders and estimates: a future date is normal there. */
  readonly books?: boolean;
}

/**
 * The date of a document or payment. A hint warns of a future date, because balances such as the cash in hand include
 * the record at once.
 */
export function BookedDay({ books = true, ...field }: BookedDayProps) {
  const t = useT();
  const today = useToday();
  const isToCome = books && isRealDay(field.value) && field.value > today;
  return <TextField as={DayInput} hint={isToCome ? t('dayToCome') : undefined} {...field} />;
}
