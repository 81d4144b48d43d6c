import { memo } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { paysWhole } from '@/features/documents/editor/state/editorRules';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { receiptModeOption, receiptModeOptions } from '@/features/shared/payments/paymentModes';
import { useStyles } from '@/ui/theme/useStyles';
import { ErrorText } from '../../../shared/fields/ErrorText';
import { BankPicker, ModePicker, paidStyles } from './PaidRowCard';

const modes = receiptModeOptions.filter(({ id }) => paysWhole(id));

const paidByView = ({ received: { rows, ...received } }: DocumentEditor) => ({
  rowKey: `${rows[0]?.key}`,
  mode: receiptModeOption(`${rows[0]?.mode}`),
  bankAccountId: rows[0]?.bankAccountId ?? null,
  bankError: received.rowError(`${rows[0]?.key}`, 'bank'),
  bankAccounts: received.bankAccounts,
  setRowMode: received.setRowMode,
  setRowBankAccount: received.setRowBankAccount,
});

const PaidByFields = memo(function PaidByFields(view: ReturnType<typeof paidByView>) {
  const { rowKey, mode, bankError, bankAccounts } = view;
  const styles = useStyles(paidStyles);
  const t = useT();
  const bank = mode.bankAccount && (
    <BankPicker
      accounts={bankAccounts}
      value={view.bankAccountId}
      onPick={(id) => view.setRowBankAccount(rowKey, id)}
    />
  );
  // What leads to the first account is too long to stand beside the mode.
  const beside = bankAccounts.length > 0;
  return (
    <>
      <View style={styles.line}>
        <View style={styles.mode}>
          <ModePicker modes={modes} value={mode.id} onPick={(id) => view.setRowMode(rowKey, id)} />
        </View>
        {beside && bank && <View style={styles.mode}>{bank}</View>}
      </View>
      {!beside && bank}
      {bankError && <ErrorText>{t(bankError)}</ErrorText>}
    </>
  );
});

/** How a bill is paid that is paid at once: in cash, until somebody says otherwise. */
export function PaidBy({ e }: { readonly e: DocumentEditor }) {
  return <PaidByFields {...paidByView(e)} />;
}
