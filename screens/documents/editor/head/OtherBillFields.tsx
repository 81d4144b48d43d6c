import { memo } from 'react';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { DayInput } from '@/ui/fields/DayInput';
import { DAY_WIDTH, FieldCell, FieldRow } from '@/ui/fields/FieldRow';
import { Note } from '@/ui/text/Note';
import { codeInput, TextField, type TextFieldProps } from '../fields/TextField';

/**
 * Maximum number of characters in the text box. It is higher than the limit for a bill number: a number that is too
 * long then shows an error, instead of being cut off unnoticed.
 */
const TYPED_NUMBER_MAX = 60;

function NumberAndDate({ number, date }: { readonly number: TextFieldProps; readonly date: TextFieldProps }) {
  return (
    <FieldRow>
      <FieldCell width={DAY_WIDTH}>
        <TextField {...codeInput} takesNoCode maxLength={TYPED_NUMBER_MAX} {...number} />
      </FieldCell>
      <FieldCell width={DAY_WIDTH}>
        <TextField as={DayInput} {...date} />
      </FieldCell>
    </FieldRow>
  );
}

/** Number and date of the bill whose goods a credit or debit note returns. */
export const ReturnRefFields = memo(function ReturnRefFields({
  returnRef: bill,
}: {
  readonly returnRef: NonNullable<DocumentEditor['returnRef']>;
}) {
  const t = useT();
  return (
    <NumberAndDate
      number={{
        label: bill.numberLabel,
        help: bill.numberHelp,
        error: bill.numberError,
        hint: bill.isStored ? t('ret_billIsStored', { action: t('ret_convertToReturn') }) : undefined,
        value: bill.number,
        onChangeText: bill.setNumber,
      }}
      date={{
        label: bill.dateLabel,
        help: bill.dateHelp,
        error: bill.dateError,
        value: bill.date,
        onChangeText: bill.setDate,
      }}
    />
  );
});

interface SupplierBillFieldsProps {
  readonly bill: DocumentEditor['supplierBill'];
  readonly noError: PlainMessageId | null;
  readonly dateError: PlainMessageId | null;
}

/** Number and date that the supplier has printed on the bill. */
export const SupplierBillFields = memo(function SupplierBillFields({
  bill,
  noError,
  dateError,
}: SupplierBillFieldsProps) {
  const t = useT();
  return (
    <>
      <NumberAndDate
        number={{
          label: 'purchase_billNo',
          help: 'purchase_billNoHelp',
          error: noError,
          value: bill.no,
          onChangeText: bill.setNo,
        }}
        date={{
          label: 'purchase_billDate',
          help: 'purchase_billDateHelp',
          error: dateError,
          value: bill.date,
          onChangeText: bill.setDate,
        }}
      />
      {bill.duplicate && (
        <Note icon="alert" tone="danger">
          {t('purchase_duplicateBill', { billNo: bill.no.trim(), number: bill.duplicate.number })}
        </Note>
      )}
    </>
  );
});
