import { memo, useCallback } from 'react';
import { View } from 'react-native';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import { paysWhole } from '@/features/documents/editor/state/editorRules';
import type { PaidRow } from '@/features/documents/editor/state/paidRow';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { type ReceiptModeOption, receiptModeOption, receiptModeOptions } from '@/features/shared/payments/paymentModes';
import { useStyles } from '@/ui/theme/useStyles';
import { AddBankAccount } from '../../../cashbank/banks/AddBankAccount';
import { ErrorText } from '../../../shared/fields/ErrorText';
import { BankPicker, ModePicker, paidStyles } from './PaidRowCard';

const wholeModes = receiptModeOptions.filter(({ id }) => paysWhole(id));

interface WayOfPayingProps {
  readonly modes?: readonly ReceiptModeOption[];
  readonly mode: string;
  readonly disabled: boolean;
  readonly bankAccounts: DocumentEditor['received']['bankAccounts'];
  readonly bankAccountId: string | null;
  readonly setMode: (mode: ReceiptModeOption['id']) => void;
  readonly setBankAccount: (id: string) => void;
  readonly hint?: PlainMessageId;
}

/** Payment mode and bank account, shown with the save buttons so that they stay visible while the form scrolls. */
export const WayOfPaying = memo(function WayOfPaying(props: WayOfPayingProps) {
  const styles = useStyles(paidStyles);
  const { bankAccounts } = props;
  const mode = receiptModeOption(props.mode);
  return (
    <View style={styles.line}>
      <View style={styles.mode}>
        <ModePicker
          modes={props.modes}
          value={mode.id}
          disabled={props.disabled}
          onPick={props.setMode}
          hint={props.hint}
        />
      </View>
      {mode.bankAccount && bankAccounts.length > 0 && (
        <View style={styles.mode}>
          <BankPicker accounts={bankAccounts} value={props.bankAccountId} onPick={props.setBankAccount} />
        </View>
      )}
    </View>
  );
});

/**
 * Chooses the payment mode of a document, e.g. cash or UPI. The form's switch between "Credit" and "Cash" only says
 * whether a bill is paid in full at once. If it is, its payment mode can be chosen nowhere but here.
 */
export function PaidBy({ e, row }: { readonly e: DocumentEditor; readonly row: PaidRow }) {
  const t = useT();
  const { asWhole, bankAccounts, rowError, setRowMode, setRowBankAccount } = e.received;
  const { key, mode, bankAccountId } = row;
  const setMode = useCallback((id: string) => setRowMode(key, id), [key, setRowMode]);
  const setBankAccount = useCallback((id: string) => setRowBankAccount(key, id), [key, setRowBankAccount]);
  const lacksBank = asWhole && receiptModeOption(mode).bankAccount && bankAccounts.length === 0;
  const error = asWhole && rowError(key, 'bank');
  return (
    <>
      <WayOfPaying
        {...{ mode, bankAccounts, bankAccountId, setMode, setBankAccount }}
        modes={asWhole ? wholeModes : undefined}
        hint={asWhole ? 'sales_twoModes' : undefined}
        disabled={e.chequeLock.rows.includes(key)}
      />
      {lacksBank && <AddBankAccount />}
      {error && <ErrorText>{t(error)}</ErrorText>}
    </>
  );
}
