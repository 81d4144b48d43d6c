import { memo, type ReactNode } from 'react';
import { View } from 'react-native';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import type { PaidRow } from '@/features/documents/editor/state/paidRow';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { type ReceiptModeOption, receiptModeOption, receiptModeOptions } from '@/features/shared/payments/paymentModes';
import { Button } from '@/ui/controls/Button';
import { DayInput } from '@/ui/fields/DayInput';
import { MoneyInput } from '@/ui/fields/MoneyInput';
import { OptionPicker } from '@/ui/fields/OptionPicker';
import { AmountText } from '@/ui/text/AmountText';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { bankOptions } from '../../../cashbank/AccountField';
import { AddBankAccount } from '../../../cashbank/banks/AddBankAccount';
import { ErrorText } from '../../../shared/fields/ErrorText';

type Received = DocumentEditor['received'];

type Shared = 'bankAccounts' | 'postDated' | 'wholeTotal' | 'removeRow';

export interface PaidRowCardProps
  extends Pick<Received, Shared | 'setRowMode' | 'setRowAmount' | 'setRowBankAccount' | 'setRowChequeDate'> {
  readonly row: PaidRow;
  readonly first: boolean;
  /** Whether the row can't be changed because its cheque has been deposited or withdrawn. */
  readonly locked: boolean;
  readonly placeholder: string;
  readonly amountError: PlainMessageId | null;
  readonly dateError: PlainMessageId | null;
  readonly otherError: PlainMessageId | null;
  /** Shown below the payment mode and the bank account, e.g. a text box for the reference. */
  readonly children?: ReactNode;
}

export const paidStyles = themed(({ borderWidth, colors, radius, space, target }) => ({
  card: { gap: space[2] },
  later: { marginTop: space[2], paddingTop: space[3], borderTopWidth: borderWidth, borderTopColor: colors.border },
  // On a narrow phone the amount wraps to a line of its own, so that its last digits are not cut off.
  line: { flexDirection: 'row', flexWrap: 'wrap', gap: space[2] },
  end: { flexDirection: 'row', gap: space[2] },
  amount: { flexGrow: 1, flexBasis: 142 },
  amountAndBin: { flexGrow: 1, flexBasis: 182 },
  share: { flex: 1 },
  mode: { flexGrow: 1, flexBasis: 148 },
  remove: { marginHorizontal: -space[2] },
  advance: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[2],
    minHeight: target.min,
    paddingHorizontal: space[3],
    borderRadius: radius.md,
    backgroundColor: colors.surfaceMuted,
  },
}));

/** The advance that was paid on an order. The order's bill takes it over unchanged. */
export function AdvanceRow({ amount, order }: { readonly amount: string; readonly order: string | undefined }) {
  const styles = useStyles(paidStyles);
  const t = useT();
  return (
    <View style={styles.advance}>
      <Icon name="lock" size={16} />
      <Text style={styles.share}>{order ? t('src_advanceFrom', { number: order }) : t('src_advanceRow')}</Text>
      <AmountText value={amount || '0.00'} />
    </View>
  );
}

interface BankPickerProps {
  readonly accounts: Received['bankAccounts'];
  readonly value: string | null;
  readonly onPick: (id: string) => void;
}

/** Chooses the bank account of a payment. Offers to add one if the company has none. */
export function BankPicker({ accounts, ...picker }: BankPickerProps) {
  const t = useT();
  if (accounts.length === 0) return <AddBankAccount />;
  return (
    <OptionPicker
      label={t('payPrint_bankAccount')}
      options={bankOptions(accounts)}
      placeholder={t('pay_noBankAccount')}
      {...picker}
    />
  );
}

interface ModePickerProps {
  readonly modes?: readonly ReceiptModeOption[];
  readonly value: string;
  readonly disabled?: boolean;
  readonly onPick: (mode: ReceiptModeOption['id']) => void;
  /** Shown below the modes. */
  readonly hint?: PlainMessageId;
}

export function ModePicker({ modes = receiptModeOptions, hint, ...picker }: ModePickerProps) {
  const t = useT();
  return (
    <OptionPicker
      label={t('payPrint_mode')}
      extra={hint && (() => <Text variant="muted">{t(hint)}</Text>)}
      options={modes.map(({ id, label, icon }) => ({ value: id, label: t(label), icon }))}
      {...picker}
    />
  );
}

/** One part of the money paid with a document or in a payment, with its payment mode and amount. */
export const PaidRowCard = memo(function PaidRowCard(props: PaidRowCardProps) {
  const { row, first, locked, bankAccounts, amountError, dateError } = props;
  const styles = useStyles(paidStyles);
  const t = useT();
  const mode = receiptModeOption(row.mode);
  const error = amountError ?? props.otherError ?? dateError;
  return (
    <View style={[styles.card, !first && styles.later]}>
      <View style={styles.line}>
        <View style={styles.mode}>
          <ModePicker value={mode.id} disabled={locked} onPick={(id) => props.setRowMode(row.key, id)} />
        </View>
        {(!props.wholeTotal || !first) && (
          <View style={[styles.end, !props.wholeTotal && (first ? styles.amount : styles.amountAndBin)]}>
            {!props.wholeTotal && (
              <View style={styles.share}>
                <MoneyInput
                  accessibilityLabel={t('pay_rowAmount')}
                  placeholder={props.placeholder}
                  invalid={amountError !== null}
                  editable={!locked}
                  value={row.amount}
                  onChangeText={(text) => props.setRowAmount(row.key, text)}
                />
              </View>
            )}
            {!first && (
              <Button
                variant="ghost"
                icon="trash"
                accessibilityLabel={t('pay_removePaymentType')}
                disabled={locked}
                style={styles.remove}
                onPress={() => props.removeRow(row.key)}
              />
            )}
          </View>
        )}
      </View>
      {mode.bankAccount && (
        <BankPicker
          accounts={bankAccounts}
          value={row.bankAccountId}
          onPick={(id) => props.setRowBankAccount(row.key, id)}
        />
      )}
      {props.children}
      {mode.id === 'cheque' && props.postDated && (
        <DayInput
          accessibilityLabel={t('pay_chequeDate')}
          placeholder={`${t('pay_chequeDate')} (${t('dayShape')})`}
          invalid={dateError !== null}
          editable={!locked}
          value={row.chequeDate}
          onChangeText={(text) => props.setRowChequeDate(row.key, text)}
        />
      )}
      {locked && <Text variant="caption">{t('chq_lockedRow')}</Text>}
      {error && <ErrorText>{t(error)}</ErrorText>}
    </View>
  );
});
