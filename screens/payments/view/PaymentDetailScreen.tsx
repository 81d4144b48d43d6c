/*
 * The page of one stored payment. `PaymentDetailScreen` loads it once through `usePaymentView` and
 * shares the result between the body and the question sheets, so a button in the body can open a
 * sheet that is rendered beside it. The body, `Payment`, chooses between an error, a missing
 * record, the loading state and the full view. Which buttons appear is decided by `can` in the
 * view model.
 */
import { useT } from '@/core/messages/useT';
import { type PaymentLabels, paymentLabels } from '@/features/payments/paymentLabels';
import type { PaymentView } from '@/features/payments/view/paymentViewRecord';
import { type PaymentViewModel, usePaymentView } from '@/features/payments/view/usePaymentView';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { paymentPaths } from '@/features/shared/payments/paymentPaths';
import { Page } from '@/ui/page/Page';
import { PageBody } from '@/ui/page/PageBody';
import { PageHeader } from '@/ui/page/PageHeader';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { HistoryCard } from '../../activity/RecordHistory';
import { LockedDayNote } from '../../shared/page/LockedDayNote';
import { RecordButtons } from '../../shared/page/RecordButtons';
import { RecordGone } from '../../shared/page/RecordGone';
import { PaymentActionSheets } from './PaymentActionSheets';
import { PaymentFacts } from './PaymentFacts';
import { PaymentHead } from './PaymentHead';
import { SettledBills } from './SettledBills';

export interface PaymentDetailScreenProps {
  readonly id: string;
  /**
   * The kind of payment, according to the URL. Until the payment is loaded, it decides the title, and the list that
   * "Back" leads to.
   */
  readonly kind?: PaymentView['kind'];
}

interface PaymentProps {
  readonly id: string;
  readonly labels: PaymentLabels;
  readonly v: PaymentViewModel;
  /**
   * Used by the page for a missing payment. It is the same function as the "Back" of the header.
   */
  readonly onBack: () => void;
}

function Payment({ id, labels, v, onBack }: PaymentProps) {
  const t = useT();
  const { view, can, actions } = v;
  // The order of these checks matters. The view is also absent after an error or for a missing
  // payment, so testing for it first would show the loading state for good.
  if (v.error) return <ReadFailed error={v.error} retry={v.retry} />;
  if (v.notFound) {
    const back = { label: t('back'), icon: 'arrow-left', onPress: onBack } as const;
    return <RecordGone id={id} icon="inbox" title={t(labels.notFound)} body={t('pay_notFoundBody')} action={back} />;
  }
  // From here on the view is known to exist, which the buttons rely on when they pass it to the
  // actions.
  if (!view) return <Loading />;
  // An action that is not allowed leaves `false` in the list of buttons instead of an entry.
  // Cancelling and deleting have their own group at the end, away from the everyday buttons.
  return (
    <PageBody>
      <PaymentHead view={view} pending={v.pending} />
      <LockedDayNote locked={v.lockedDay} />
      <RecordButtons
        buttons={[
          can.edit && { icon: 'edit', label: t('sc_edit'), onPress: () => actions.edit(view) },
          can.print && { icon: 'printer', label: t('sales_print'), onPress: () => actions.print(view) },
          can.share && { icon: 'share', label: t('sales_share'), onPress: () => actions.share(view) },
        ]}
      />
      <SettledBills v={v} view={view} />
      <PaymentFacts view={view} />
      <HistoryCard history={v.history} />
      <RecordButtons
        buttons={[
          can.cancel && { icon: 'ban', label: t(labels.cancel), onPress: () => actions.cancel.openFor(view) },
          can.delete && {
            icon: 'trash',
            variant: 'danger',
            label: t(labels.delete),
            // Deletes nothing yet. It only sets the target and opens the question in
            // `PaymentActionSheets`.
            onPress: () => actions.remove.openFor(view),
          },
        ]}
      />
    </PageBody>
  );
}

export function PaymentDetailScreen({ id, kind: addressed = 'in' }: PaymentDetailScreenProps) {
  const t = useT();
  const v = usePaymentView(id, { navigate: useNavigate() });
  // The stored kind wins over the one in the URL. If the URL says `in` but the payment was made to
  // a party, the title, the labels and the "Back" list all switch to `out` once it is loaded.
  const kind = v.payment?.kind ?? addressed;
  const labels = paymentLabels(kind);
  // Serves the header, the page for a missing payment and the time after deletion, when there is
  // no longer a payment to show here.
  const goBack = useGoBack(paymentPaths(kind).list);
  // The sheets stand outside `Payment`, so they stay mounted when the body changes to another
  // state, e.g. while it loads again.
  return (
    <Page header={<PageHeader title={t(labels.hubTab)} onBack={goBack} />}>
      <Payment id={id} labels={labels} v={v} onBack={goBack} />
      <PaymentActionSheets v={v} onDeleted={goBack} />
    </Page>
  );
}
