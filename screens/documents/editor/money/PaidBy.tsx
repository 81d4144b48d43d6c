import { memo, useCallback } from 'react';
import { View } from 'react-native';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import { paysWhole } from '@/features/documents/editor/state/editorRules';
import type { PaidRow } from '@/features/documents/editor/state/paidRow';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { type ReceiptModeOption, receiptModeOption, receiptModeOptions } from '@/features/shared/payments/paymentModes';
import { useStyles } from '@/ui/theme/useStyles';
import { ErrorText } from '../../../shared/fields/ErrorText';
import { BankPicker, ModePicker, paidStyles } from './PaidRowCard';

const wholeModes = receiptModeOptions.filter(({ id }) => paysWhole(id));

interface WayOfPayingProps {
  readonly modes?: readonly ReceiptModeOption[];
  readonly mode: string;
  /** Its cheque has been taken to the bank. */
  readonly locked: boolean;
  /** Null while they are being read. */
  readonly bankAccounts: DocumentEditor['received']['bankAccounts'] | null;
  readonly bankAccountId: string | null;
  readonly bankError: PlainMessageId | null;
  readonly setMode: (mode: ReceiptModeOption['id']) => void;
  readonly setBankAccount: (id: string) => void;
}

/** The one way in which all the money goes, for a `line` beside "Save": there it is in view while the form scrolls. */
export const WayOfPaying = memo(function WayOfPaying(props: WayOfPayingProps) {
  const { modes, mode, locked, bankAccounts, bankAccountId, bankError, setMode, setBankAccount } = props;
  const styles = useStyles(paidStyles);
  const t = useT();
  const bank = bankAccounts && receiptModeOption(mode).bankAccount && (
    <BankPicker accounts={bankAccounts} value={bankAccountId} onPick={setBankAccount} />
  );
  return (
    <>
      <View style={styles.mode}>
        <ModePicker modes={modes} value={receiptModeOption(mode).id} disabled={locked} onPick={setMode} />
      </View>
      {/* What leads to the first account is too long to stand beside the mode. */}
      {bank && <View style={bankAccounts.length > 0 ? styles.mode : styles.whole}>{bank}</View>}
      {bankError && (
        <View style={styles.whole}>
          <ErrorText>{t(bankError)}</ErrorText>
        </View>
      )}
    </>
  );
});

/** How a document is paid: where that is at once and as a whole, in cash until somebody says otherwise. */
export function PaidBy({ e, row }: { readonly e: DocumentEditor; readonly row: PaidRow }) {
  const { asWhole, bankAccounts, rowError, setRowMode, setRowBankAccount } = e.received;
  const { key } = row;
  const setMode = useCallback((mode: string) => setRowMode(key, mode), [key, setRowMode]);
  const setBankAccount = useCallback((id: string) => setRowBankAccount(key, id), [key, setRowBankAccount]);
  return (
    <WayOfPaying
      modes={asWhole ? wholeModes : receiptModeOptions}
      mode={row.mode}
      locked={e.chequeLock.rows.includes(key)}
      bankAccounts={bankAccounts}
      bankAccountId={row.bankAccountId}
      bankError={rowError(key, 'bank')}
      setMode={setMode}
      setBankAccount={setBankAccount}
    />
  );
}
