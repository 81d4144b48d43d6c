import { useT } from '@/core/messages/useT';
import { paymentLabels } from '@/features/payments/paymentLabels';
import type { PaymentView } from '@/features/payments/view/paymentViewRecord';
import { type PaymentViewModel, usePaymentView } from '@/features/payments/view/usePaymentView';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { paymentTypesText } from '@/features/shared/payments/paymentModes';
import { paymentPaths } from '@/features/shared/payments/paymentPaths';
import { EmptyState } from '@/ui/lists/EmptyState';
import { Page } from '@/ui/page/Page';
import { PageBody } from '@/ui/page/PageBody';
import { PageHeader } from '@/ui/page/PageHeader';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { Fact } from '@/ui/text/Fact';
import { HistoryCard } from '../../activity/RecordHistory';
import { RecordCard } from '../../documents/view/RecordCard';
import { RecordButtons } from '../../shared/page/RecordButtons';
import { PaymentActionSheets } from './PaymentActionSheets';
import { PaymentHead } from './PaymentHead';
import { SettledBills } from './SettledBills';

export interface PaymentDetailScreenProps {
  readonly id: string;
  /** The kind that the address names: it gives the title and the way back while the payment is not there. */
  readonly kind?: PaymentView['kind'];
}

function Facts({ view }: { readonly view: PaymentView }) {
  const t = useT();
  const labels = paymentLabels(view.kind);
  const types = view.rows.map(
    (row) => `${[paymentTypesText([row], t), row.bankAccount].filter(Boolean).join(' · ')}: ${row.amount.text}`,
  );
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

function Payment({ v, onBack }: { readonly v: PaymentViewModel; readonly onBack: () => void }) {
  const t = useT();
  const { view, can, actions } = v;
  if (v.error) return <ReadFailed error={v.error} retry={v.retry} />;
  if (v.notFound) {
    const back = { label: t('back'), icon: 'arrow-left', onPress: onBack } as const;
    return <EmptyState icon="inbox" title={t('pay_notFound')} body={t('pay_notFoundBody')} action={back} />;
  }
  if (!view) return <Loading />;
  return (
    <PageBody>
      <PaymentHead view={view} pending={v.pending} />
      <RecordButtons
        buttons={[
          can.edit && { icon: 'edit', label: t('sc_edit'), onPress: () => actions.edit(view) },
          can.print && { icon: 'printer', label: t('sales_print'), onPress: () => actions.print(view) },
          can.share && { icon: 'share', label: t('sales_share'), onPress: () => actions.print(view) },
        ]}
      />
      <SettledBills v={v} view={view} />
      <Facts view={view} />
      <HistoryCard history={v.history} />
      <RecordButtons
        buttons={[
          can.cancel && { icon: 'ban', label: t('pay_cancel'), onPress: () => actions.cancel.openFor(view) },
          can.delete && {
            icon: 'trash',
            variant: 'danger',
            label: t('pay_delete'),
            onPress: () => actions.remove.openFor(view),
          },
        ]}
      />
    </PageBody>
  );
}

/** The page of one stored payment. */
export function PaymentDetailScreen({ id, kind: addressed = 'in' }: PaymentDetailScreenProps) {
  const t = useT();
  const v = usePaymentView(id, { navigate: useNavigate() });
  const kind = v.payment?.kind ?? addressed;
  const goBack = useGoBack(paymentPaths(kind).list);
  return (
    <Page header={<PageHeader title={t(paymentLabels(kind).hubTab)} onBack={goBack} />}>
      <Payment v={v} onBack={goBack} />
      <PaymentActionSheets v={v} onDeleted={goBack} />
    </Page>
  );
}
