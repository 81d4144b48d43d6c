/*
 * Shows the form that creates or changes a bank account. The form is mounted only while there is a
 * target; it then makes one editor with `useBankEditor` and hands it to the fields, the print
 * switches and the sheet that saves. Because they share that editor, turning on a print switch can
 * make the account number or the UPI ID required elsewhere in the form.
 */
import { useT } from '@/core/messages/useT';
import { type BankEditor, useBankEditor } from '@/features/cashbank/banks/useBankEditor';
import { utcToday } from '@/features/cashbank/utcToday';
import { Button } from '@/ui/controls/Button';
import { DayInput } from '@/ui/fields/DayInput';
import { MoneyInput } from '@/ui/fields/MoneyInput';
import { EditorField } from '../EditorField';
import { EditorSheet } from '../EditorSheet';
import { PrintSwitchSheet } from './PrintSwitchSheet';
import { PrintTick } from './PrintTick';

export interface BankEditorSheetProps {
  /** Null keeps the sheet closed. An `id` of null creates a new account. */
  readonly target: { readonly id: string | null } | null;
  readonly onClose: () => void;
}

function MoreFields({ editor }: { readonly editor: BankEditor }) {
  // Both kinds of print need the account number, but only the QR code needs the UPI ID. With
  // `printDetails` alone, `accountNo` is required and `upiId` is not.
  const { printUpiQr, printDetails } = editor.form;
  // Shared by the three code fields. Props written after the spread win, which is how `upiId`
  // turns capitals off again. `ifsc` also converts the text itself, as `autoCapitalize` merely
  // guides the keyboard and leaves pasted text alone: 'abcd0' reaches the editor as 'ABCD0'.
  const code = { editor, autoCapitalize: 'characters', autoCorrect: false } as const;
  return (
    <>
      <EditorField
        {...code}
        field="accountNo"
        label="bank_accountNo"
        help="helpBank_accountNo"
        required={printUpiQr || printDetails}
      />
      <EditorField
        {...code}
        field="ifsc"
        label="bank_ifsc"
        help="helpBank_ifsc"
        onChangeText={(text) => editor.set('ifsc', text.toUpperCase())}
      />
      <EditorField
        {...code}
        field="upiId"
        label="bank_upiId"
        help="helpBank_upiId"
        required={printUpiQr}
        autoCapitalize="none"
        keyboardType="email-address"
      />
      <EditorField editor={editor} field="bankName" label="bank_bankName" help="helpBank_bankName" />
      <EditorField editor={editor} field="holderName" label="bank_holderName" help="helpBank_holderName" />
    </>
  );
}

function OpenBankEditor({ id, onClose }: { readonly id: string | null; readonly onClose: () => void }) {
  const t = useT();
  const editor = useBankEditor({ id }, utcToday());
  return (
    <EditorSheet
      title={t(editor.isNew ? 'bank_addTitle' : 'bank_editTitle')}
      editor={editor}
      canSave={editor.canManage}
      savedMessage="bank_saved"
      onClose={onClose}
    >
      <EditorField editor={editor} field="name" label="bank_name" help="helpBank_name" required autoCorrect={false} />
      <EditorField
        editor={editor}
        field="openingAmount"
        label="bank_openingBalance"
        help="helpBank_openingBalance"
        hint={editor.isNew ? undefined : 'bank_openingHint'}
        as={MoneyInput}
        placeholder="0"
        // Not the decimal keyboard: on phones it has no minus sign, which an overdraft needs.
        inputMode={undefined}
        keyboardType="numbers-and-punctuation"
      />
      <EditorField editor={editor} field="openingAsOf" label="bank_asOfDate" help="helpBank_asOfDate" as={DayInput} />
      {editor.showMore ? (
        <MoreFields editor={editor} />
      ) : (
        <Button variant="ghost" icon="plus" label={t('bank_addMoreFields')} onPress={editor.addMoreFields} />
      )}
      <PrintTick editor={editor} kind="upi_qr" />
      <PrintTick editor={editor} kind="details" />
      <PrintSwitchSheet print={editor.print} />
    </EditorSheet>
  );
}

export function BankEditorSheet({ target, onClose }: BankEditorSheetProps) {
  // The key ties the form to one account: going from id 'a' to 'b' mounts a new form, while a new
  // target object with the same `id` keeps the current one. A null target unmounts the form.
  return target && <OpenBankEditor key={target.id} id={target.id} onClose={onClose} />;
}
