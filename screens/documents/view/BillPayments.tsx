import { View } from 'react-native';
import { type PlainMessageId, type T, useT } from '@/core/messages/useT';
import type { IconName } from '@/core/theme/icons';
import type { DocType } from '@/domain/documents/documentTypes';
import { docTypeLabels, familyLabels } from '@/features/documents/labels';
import type { SaleViewRecord } from '@/features/documents/view/saleViewRecord';
import { docFamilyOf, moneyFamilyOf } from '@/features/shared/documents/docFamily';
import { useAction } from '@/features/shared/editing/useAction';
import { paymentTypesText } from '@/features/shared/payments/paymentModes';
import type { AmountView } from '@/features/shared/values/amounts';
import { dmyDate } from '@/features/shared/values/dmyDate';
import { Button } from '@/ui/controls/Button';
import { Touchable } from '@/ui/controls/Touchable';
import { AmountText } from '@/ui/text/AmountText';
import { Note } from '@/ui/text/Note';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useStyles } from '@/ui/theme/useStyles';
import { pointsLine } from './pointsLine';
import { RecordCard, recordStyles } from './RecordCard';
import type { BillProps } from './viewProps';

const moneyLabels = ({ docType }: SaleViewRecord) => familyLabels(moneyFamilyOf(docType));

/** Notes about a bill that has received too much or could be paid from an advance, with buttons to correct that. */
export function BillLinkFixes({ v: { view, can, payments, showsPrices } }: BillProps) {
  const t = useT();
  const fix = useAction(async (command: typeof payments.applyAdvance, message: PlainMessageId) => {
    const result = await command();
    return result.ok ? { ok: true, message } : result;
  });
  if (!view || !showsPrices) return null;
  const { overReceived, advanceAvailable, waitingAdvances } = view;
  return (
    <>
      {overReceived && (
        <Note icon="alert" tone="danger">
          {t(moneyLabels(view).over, { amount: overReceived.text })}
        </Note>
      )}
      {can.moveExtraToAdvance && (
        <Button
          variant="secondary"
          label={t('sales_moveExtraToAdvance')}
          busy={payments.busy}
          onPress={() => void fix.run(payments.moveExtraToAdvance, 'sales_movedToAdvance')}
        />
      )}
      {waitingAdvances.map(({ message, ...order }) => (
        <Note key={order.number} icon="wallet" tone="info">
          {t(message, order)}
        </Note>
      ))}
      {advanceAvailable && can.applyAdvance && (
        <>
          <Note icon="wallet" tone="info">
            {t('sales_advanceAvailable', { amount: advanceAvailable.text })}
          </Note>
          <Button
            variant="secondary"
            label={t('sales_applyAdvance')}
            busy={payments.busy}
            onPress={() => void fix.run(payments.applyAdvance, 'sales_advanceApplied')}
          />
        </>
      )}
    </>
  );
}

interface MoneyLineProps {
  readonly icon: IconName;
  readonly title: string;
  readonly caption: string;
  readonly amount: AmountView;
  readonly onPress?: () => void;
}

function MoneyLine({ icon, title, caption, amount, onPress }: MoneyLineProps) {
  const styles = useStyles(recordStyles);
  const content = (
    <>
      <Icon name={icon} size={20} />
      <View style={styles.texts}>
        <View style={styles.titled}>
          <Text style={[styles.strong, styles.shrinking]}>{title}</Text>
          {onPress && <Icon name="chevron-right" size={16} />}
        </View>
        <Text variant="caption">{caption}</Text>
      </View>
      <AmountText value={amount.value} />
    </>
  );
  if (!onPress) return <View style={styles.line}>{content}</View>;
  return (
    <Touchable
      accessibilityRole="button"
      accessibilityLabel={`${title}, ${amount.text}`}
      style={({ pressed }) => [styles.line, styles.touch, pressed && styles.pressed]}
      onPress={onPress}
    >
      {content}
    </Touchable>
  );
}

function takenWithBill({ receivedRows: rows, receivedOnBill: whole }: SaleViewRecord) {
  if (rows.length > 1) return rows;
  return whole ? [{ ...whole, reference: rows[0]?.reference ?? '' }] : [];
}

/**
 * Names the payment modes of a payment, e.g. "Cash". If the payment included a discount, also names the paid amount and
 * the discount.
 */
function settledBy({ types, paid, discount }: SaleViewRecord['receipts'][number], label: string, t: T): string {
  const way = paymentTypesText(types, t);
  return discount ? `${way} ${paid.text} · ${label} ${discount.text}` : way;
}

/** The credit or debit notes that return goods of this bill. */
export function BillReturnsCard({ v: { view, payments, showsPrices } }: BillProps) {
  const t = useT();
  if (!view || view.returns.length === 0 || !showsPrices) return null;
  return (
    <RecordCard title={t('ret_title')}>
      {view.returns.map((note) => (
        <MoneyLine
          key={note.invoiceId}
          icon="undo"
          title={note.number || t(docTypeLabels(note.docType as DocType, docFamilyOf(note.docType)).title)}
          caption={dmyDate(note.docDate)}
          amount={note.amount}
          onPress={() => payments.openBill(note)}
        />
      ))}
    </RecordCard>
  );
}

/** What settles a bill, e.g. money paid with it, later payments, and bills set off against it. */
export function BillPaymentsCard({ v: { view, payments, showsPrices } }: BillProps) {
  const t = useT();
  if (!view?.hasPayments || !showsPrices) return null;
  const labels = moneyLabels(view);
  return (
    <RecordCard title={t(labels.payments)}>
      {takenWithBill(view).map((row, at) => (
        <MoneyLine
          // biome-ignore lint/suspicious/noArrayIndexKey: the parts of a split have no ids
          key={at}
          icon={row.mode.icon}
          title={t(labels.onBill)}
          caption={paymentTypesText([row], t)}
          amount={row.amount}
        />
      ))}
      {view.loyalty && (
        <MoneyLine
          icon="star"
          title={t('ret_loyaltyReturned')}
          caption={pointsLine(view, t) ?? ''}
          amount={view.loyalty.value}
        />
      )}
      {view.receipts.map((payment) => (
        <MoneyLine
          key={payment.paymentId}
          icon={payment.mode.icon}
          title={payment.number}
          caption={`${dmyDate(payment.date)} · ${settledBy(payment, t(labels.discount), t)}`}
          amount={payment.amount}
          onPress={() => payments.openReceipt(payment.paymentId)}
        />
      ))}
      {view.linkedBills.map((bill) => (
        <MoneyLine
          key={bill.invoiceId}
          icon="link"
          title={[t(bill.typeLabel), bill.ref].filter(Boolean).join(' · ')}
          caption={`${dmyDate(bill.date)} · ${t('link_linkedBill')}`}
          amount={bill.amount}
          onPress={() => payments.openBill(bill)}
        />
      ))}
    </RecordCard>
  );
}
