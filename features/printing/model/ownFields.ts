import type { T } from '@/core/messages/useT';
import type { PrintCustomValue } from '@/data/printing/printingRepository';
import type { PrintPair } from '@/printing/model/printPair';
import type { DocumentRecords } from './documentRecords';
import { printDate } from './printFormats';

function valueText({ type, value }: PrintCustomValue, t: T): string {
  // Prints "Yes" for a ticked checkbox, because receipt printers have no tick. Unticked ones are not read at all.
  if (type === 'checkbox') return t('print_yes');
  return type === 'date' ? printDate(value) : value;
}

/** The custom fields of a record that are marked for printing. */
export const ownFields = (
  { customValues }: Pick<DocumentRecords, 'customValues'>,
  recordId: string | null,
  t: T,
  isWanted: (field: PrintCustomValue) => boolean = () => true,
): PrintPair[] =>
  customValues
    .filter((field) => field.recordId === recordId && field.showOnPrint && isWanted(field))
    .map((field) => ({ label: field.label, value: valueText(field, t) }));
