import { useT } from '@/core/messages/useT';
import { type PaidRow, TYPED_REFERENCE_MAX } from '@/features/documents/editor/state/paidRow';
import type { PaymentEditorModel } from '@/features/payments/editor/usePaymentEditor';
import { paymentLabels } from '@/features/payments/paymentLabels';
import { receiptModeOption } from '@/features/shared/payments/paymentModes';
import { Chip } from '@/ui/controls/Chip';
import { Segmented } from '@/ui/controls/Segmented';
import { DayInput } from '@/ui/fields/DayInput';
import { DAY_WIDTH, FieldCell, FieldRow } from '@/ui/fields/FieldRow';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input } from '@/ui/fields/Input';
import { MoneyInput } from '@/ui/fields/MoneyInput';
import { Wrap } from '@/ui/page/Wrap';
import { AmountRow } from '@/ui/text/AmountRow';
import { Note } from '@/ui/text/Note';
import { Text } from '@/ui/text/Text';
import { FormCard } from '../../documents/editor/fields/FormCard';
import { TextField } from '../../documents/editor/fields/TextField';
import { AddedMoneyNote } from '../../documents/editor/money/AddedMoneyNote';
import { BankPicker, PaidRowCard } from '../../documents/editor/money/PaidRowCard';

interface EditorProps {
  readonly e: PaymentEditorModel;
}

/** Warns if the payment is more than the amount that is owed, e.g. because of a zero too many. */
function AboveOwedNote({ e }: EditorProps) {
  const t = useT();
  return (
    e.aboveOwed && (
      <Note icon="alert" tone="info">
        {t('pay_aboveOwed', { amount: e.aboveOwed.text })}
      </Note>
    )
  );
}

function HeadRow({ e }: EditorProps) {
  const t = useT();
  const { state, mode } = e;
  const labels = paymentLabels(e.kind);
  const locked = e.chequeLock.head;
  const bankError = e.error('bank');
  return (
    <>
      <TextField
        as={MoneyInput}
        label={labels.amount}
        help={labels.amountHelp}
        required
        placeholder="0.00"
        error={e.error('amount')}
        editable={!locked}
        value={state.amount}
        onChangeText={e.setAmount}
      />
      {locked && <Text variant="caption">{t('chq_lockedRow')}</Text>}
      {e.moreRows.length === 0 && <AboveOwedNote e={e} />}
      <Segmented
        label={t('payPrint_mode')}
        options={e.modes.map(({ id, label, icon }) => ({ id, label: t(label), icon }))}
        value={mode.id}
        disabled={locked}
        onChange={e.setMode}
      />
      <FieldRow>
        {mode.bankAccount && !e.bankAccountsLoading && (
          <FieldCell width={240}>
            <FieldWithHelp
              label={t('payPrint_bankAccount')}
              help={t('pay_bankHelp')}
              required
              error={bankError ? t(bankError) : undefined}
            >
              <BankPicker accounts={e.bankAccounts} value={state.bankAccountId} onPick={e.setBankAccount} />
            </FieldWithHelp>
          </FieldCell>
        )}
        <FieldCell width={240}>
          <TextField
            label="payPrint_reference"
            help="pay_referenceHelp"
            placeholder={t(mode.referenceHint)}
            autoComplete="off"
            maxLength={TYPED_REFERENCE_MAX}
            error={e.error('reference')}
            editable={!locked}
            value={state.reference}
            onChangeText={e.setReference}
          />
        </FieldCell>
        {mode.id === 'cheque' && e.postDated && (
          <FieldCell width={DAY_WIDTH}>
            <TextField
              as={DayInput}
              label="pay_chequeDate"
              help="pay_chequeDateHelp"
              error={e.error('chequeDate')}
              editable={!locked}
              value={state.chequeDate}
              onChangeText={e.setChequeDate}
            />
          </FieldCell>
        )}
      </FieldRow>
    </>
  );
}

function MoreRow({ e, row }: EditorProps & { readonly row: PaidRow }) {
  const t = useT();
  const { bankAccounts, postDated, setRowMode, setRowAmount, setRowBankAccount, setRowChequeDate, removeRow } = e;
  const locked = e.chequeLock.rows.includes(row.key);
  const referenceError = e.payRowError(row.key, 'reference');
  return (
    <PaidRowCard
      {...{
        row,
        locked,
        bankAccounts,
        postDated,
        setRowMode,
        setRowAmount,
        setRowBankAccount,
        setRowChequeDate,
        removeRow,
      }}
      first={false}
      wholeTotal={false}
      placeholder="0.00"
      amountError={e.payRowError(row.key, 'amount')}
      dateError={e.payRowError(row.key, 'chequeDate')}
      otherError={referenceError ?? e.payRowError(row.key, 'bank')}
    >
      <Input
        accessibilityLabel={t('payPrint_reference')}
        placeholder={t(receiptModeOption(row.mode).referenceHint)}
        autoComplete="off"
        maxLength={TYPED_REFERENCE_MAX}
        invalid={referenceError !== null}
        editable={!locked}
        value={row.reference}
        onChangeText={(text) => e.setRowReference(row.key, text)}
      />
    </PaidRowCard>
  );
}

/** Amounts and payment modes of a payment, and its discount. */
export function PaymentMoney({ e }: EditorProps) {
  const t = useT();
  const { state, moreRows, totals } = e;
  return (
    <FormCard>
      <HeadRow e={e} />
      {moreRows.map((row) => (
        <MoreRow key={row.key} e={e} row={row} />
      ))}
      {e.chequeLock.addRow && (
        <Wrap>
          <Chip on={false} icon="plus" label={t('pay_addPaymentType')} onPress={e.addRow} />
        </Wrap>
      )}
      {moreRows.length > 0 && (
        <>
          <AmountRow label={t('pay_totalPayment')} value={totals.amount.value} />
          <AboveOwedNote e={e} />
        </>
      )}
      <AddedMoneyNote on={e.addedOn} />
      <TextField
        as={MoneyInput}
        label={paymentLabels(e.kind).discount}
        help="pay_discountHelp"
        placeholder="0.00"
        error={e.error('discount')}
        value={state.discount}
        onChangeText={e.setDiscount}
      />
      {state.discount.trim() !== '' && <AmountRow label={t('pay_totalWithDiscount')} value={totals.total.value} />}
    </FormCard>
  );
}
