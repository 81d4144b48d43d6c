/*
 * Lists the details of a payment as pairs of label and value. It gets the loaded view and reads
 * nothing itself; optional details are left out instead of being shown empty.
 */
import { useT } from '@/core/messages/useT';
import { paymentLabels } from '@/features/payments/paymentLabels';
import type { PaymentView } from '@/features/payments/view/paymentViewRecord';
import { paymentTypesText } from '@/features/shared/payments/paymentModes';
import { Fact } from '@/ui/text/Fact';
import { RecordCard } from '../../documents/view/RecordCard';

/** A card with the details of a payment, e.g. its mode, reference and notes. */
export function PaymentFacts({ view }: { readonly view: PaymentView }) {
  const t = useT();
  const labels = paymentLabels(view.kind);
  // One line for each part of the payment, e.g. "Cheque · City Bank: 500.00", or "Cash: 200.00" if
  // the part has no bank account.
  const types = view.rows.map(
    (row) => `${[paymentTypesText([row], t), row.bankAccount].filter(Boolean).join(' · ')}: ${row.amount.text}`,
  );
  // The lines with amounts are used only from two parts on. A single part needs just its mode,
  // because its amount is the amount of the whole payment. A missing bank account is null, while a
  // missing reference or note is an empty text, hence the different checks.
  return (
    <RecordCard title={t('parties_details')}>
      <Fact label={t(labels.party)} value={view.partyName} />
      <Fact label={t('parties_phone')} value={view.phone} />
      {types.length > 1 ? (
        <Fact label={t('pay_paymentTypes')} value={types.join('\n')} />
      ) : (
        <Fact label={t('payPrint_mode')} value={t(view.mode.label)} />
      )}
      {view.discount && <Fact label={t(labels.discount)} value={view.discount.text} />}
      {view.bankAccount !== null && <Fact label={t('payPrint_bankAccount')} value={view.bankAccount} />}
      {view.reference !== '' && <Fact label={t('payPrint_reference')} value={view.reference} />}
      {view.notes !== '' && <Fact label={t('sales_notes')} value={view.notes} />}
    </RecordCard>
  );
}
