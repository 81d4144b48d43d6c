import { memo } from 'react';
import { type PlainMessageId, type T, useT } from '@/core/messages/useT';
import type { DocType } from '@/domain/documents/documentTypes';
import { ADVANCE_MODE } from '@/domain/ledger/posting';
import { TYPED_REFERENCE_MAX } from '@/features/documents/editor/state/paidRow';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { familyLabels } from '@/features/documents/labels';
import { docFamilyOf, isReturn } from '@/features/shared/documents/docFamily';
import { openReturn } from '@/features/shared/documents/saleStatus';
import { Chip } from '@/ui/controls/Chip';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input } from '@/ui/fields/Input';
import { SwitchRow } from '@/ui/fields/SwitchRow';
import { Wrap } from '@/ui/page/Wrap';
import { AmountRow } from '@/ui/text/AmountRow';
import { Note } from '@/ui/text/Note';
import { Text } from '@/ui/text/Text';
import { FormCard } from '../fields/FormCard';
import { AddedMoneyNote } from './AddedMoneyNote';
import { AdvanceRow, PaidRowCard } from './PaidRowCard';
import { RefundDateNote } from './RefundDateNote';

/** Labels of the paid amount, where they differ from those of a bill. */
const amountLabels: Partial<Record<DocType, PlainMessageId>> = {
  credit_note: 'ret_paidAmount',
  debit_note: 'ret_totalReceived',
  sale_order: 'src_advanceAmount',
  purchase_order: 'src_advanceAmount',
};

/**
 * Labels of the switch for the whole amount, where they differ from those of a bill. On a sale return the shop pays, on
 * a purchase return the supplier does.
 */
const wholeAmountLabels: Partial<Record<DocType, PlainMessageId>> = {
  credit_note: 'purchase_paidAll',
  debit_note: 'sales_receivedAll',
  sale_order: 'src_receivedInAdvance',
  purchase_order: 'src_paidInAdvance',
};

const receivedView = (e: DocumentEditor) => ({
  received: e.received,
  docType: e.state.docType,
  /** An expense without GST is paid in full on saving, so it needs no balance and no switch for "paid in full". */
  plainExpense: e.expense.on && !e.expense.gst,
  due: ((e.loyalty.on && e.loyalty.remaining) || e.summary?.grandTotal)?.value,
  chequeLock: e.chequeLock,
  order: e.conversion?.sources.find(({ advanceMinor }) => Number(advanceMinor) > 0)?.number,
  isNew: e.isNew,
  moneyDates: e.moneyDates,
  error: e.error('received'),
});

/** Tells how the party's advance pays the bill, or how to use it. `label` is the label of the switch for a full payment. */
function advanceText(
  { received, docType }: ReturnType<typeof receivedView>,
  label: string,
  isInFull: boolean,
  t: T,
): string {
  const { advance, advanceCovers, besideAdvance, restIsAdvance } = received;
  const values = { amount: advance?.text ?? '', label, on: String(isInFull) };
  if (besideAdvance) return t('sales_advanceAndMoney', { ...values, paid: besideAdvance.text });
  if (restIsAdvance) return t('sales_advanceUsed', values);
  if (advanceCovers) return t('sales_advanceForBill', values);
  const button = t('sales_applyAdvance');
  // A saved expense opens in its editor, which has no such button. The menu of its row leads to it.
  if (docType === 'expense') return t('exp_advanceAfterSave', { ...values, history: t('exp_paymentHistory'), button });
  return t('sales_advanceAfterSave', { ...values, button });
}

const ReceivedFields = memo(function ReceivedFields(view: ReturnType<typeof receivedView>) {
  const { received, docType, plainExpense, error } = view;
  const { rows, linked, total, balance, rowError } = received;
  const t = useT();
  const labels = familyLabels(docFamilyOf(docType));
  const fullLabel = wholeAmountLabels[docType] ?? labels.receivedAll;
  const rowsLabel = rows.length > 1 ? 'pay_paymentTypes' : (amountLabels[docType] ?? labels.totalReceived);
  // A return that is set off completely refunds no money, so it has no switch for a full refund.
  const isSetOff = isReturn(docType) && linked !== null && linked.value === view.due;
  const isInFull = received.restIsAdvance || (total.value === received.inFull && total.value !== '0.00');
  const lockedRows = rows.filter(({ key }) => view.chequeLock.rows.includes(key));

  return (
    <FormCard>
      {!plainExpense && !isSetOff && (
        <SwitchRow
          label={t(fullLabel)}
          value={isInFull}
          onChange={(on) => (on ? received.receiveAll() : received.clear())}
        />
      )}
      {!isSetOff &&
        received.discounts.map((discount) => (
          <Note key={discount.number} icon="alert">
            {t('pay_discountIncluded', discount)}
          </Note>
        ))}
      {!isSetOff && received.discountLeft && (
        <Text variant="caption">
          {t('ret_discountLeftOut', { label: t(fullLabel), amount: received.discountLeft.text })}
        </Text>
      )}
      {received.advance && (
        <Note icon="wallet" tone="info">
          {advanceText(view, t(fullLabel), isInFull, t)}
        </Note>
      )}
      <FieldWithHelp
        label={t(received.wholeTotal ? 'pay_paymentTypes' : rowsLabel)}
        help={t(labels.receivedHelp)}
        error={error ? t(error) : undefined}
      >
        {rows.map((row, at) =>
          row.mode === ADVANCE_MODE ? (
            <AdvanceRow key={row.key} amount={row.amount} order={view.order} />
          ) : (
            <PaidRowCard
              key={row.key}
              row={row}
              first={at === 0}
              locked={lockedRows.includes(row)}
              // If payments or other bills are linked, the first row has an amount as its placeholder. On a bill, it is
              // the amount that these links settle. On a return, it is the balance that is left to refund.
              placeholder={at === 0 && linked ? (isReturn(docType) ? balance : linked).value : '0.00'}
              amountError={rowError(row.key, 'amount')}
              dateError={rowError(row.key, 'chequeDate')}
              otherError={rowError(row.key, 'reference') ?? rowError(row.key, 'bank')}
              bankAccounts={received.bankAccounts}
              postDated={received.postDated}
              wholeTotal={received.wholeTotal}
              setRowMode={received.setRowMode}
              setRowAmount={received.setRowAmount}
              setRowBankAccount={received.setRowBankAccount}
              setRowChequeDate={received.setRowChequeDate}
              removeRow={received.removeRow}
            />
          ),
        )}
      </FieldWithHelp>
      {!view.isNew && rows.some(({ mode }) => mode === ADVANCE_MODE) && (
        <Text variant="caption">{t('src_advanceStuck')}</Text>
      )}
      {received.showReference && (
        <Input
          accessibilityLabel={t('payPrint_reference')}
          placeholder={t('pay_referenceNo')}
          autoComplete="off"
          maxLength={TYPED_REFERENCE_MAX}
          editable={lockedRows.length === 0}
          value={received.reference}
          onChangeText={received.setReference}
        />
      )}
      <Wrap>
        <Chip on={false} icon="plus" label={t('pay_addPaymentType')} onPress={() => received.addRow()} />
      </Wrap>
      {rows.length > 1 && <AmountRow label={t('pay_totalPayment')} value={received.onBill.value} />}
      <AddedMoneyNote on={view.moneyDates.addedOn} record={plainExpense ? 'expense' : 'payment'} />
      <RefundDateNote on={view.moneyDates.refundedOn} docType={docType} plainExpense={plainExpense} />
      {linked && (
        <Note icon="link" tone="info">
          {t('sales_linkedAmount', { amount: linked.text })}
        </Note>
      )}
      {!plainExpense && (
        <AmountRow
          label={t(isReturn(docType) ? openReturn.label : 'sales_balanceDue')}
          value={balance.value}
          size="lg"
          tone={balance.negative ? 'payable' : 'plain'}
        />
      )}
    </FormCard>
  );
});

/** The money paid or received with the document, in one or more payment modes. */
export function ReceivedSection({ e }: { readonly e: DocumentEditor }) {
  return <ReceivedFields {...receivedView(e)} />;
}
