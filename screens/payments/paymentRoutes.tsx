import { paths } from '@/core/navigation/paths';
import type { PaymentEditorTarget } from '@/features/payments/editor/paymentState';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { useRecordRoute, useReplace, useRouteParams } from '@/features/shared/editing/useRoute';
import { paymentPaths } from '@/features/shared/payments/paymentPaths';
import { PaymentEditorScreen } from './editor/PaymentEditorScreen';
import { PaymentDetailScreen } from './view/PaymentDetailScreen';

/**
 * Page for a new payment. The URL parameters `party` and `bill` preselect its party and bill. Saving replaces this page
 * by the page of the saved payment.
 */
export function PaymentNewRoute({ kind }: Pick<PaymentEditorTarget, 'kind'>) {
  const { party: partyId, bill: invoiceId } = useRouteParams();
  const replace = useReplace();
  return (
    <PaymentEditorScreen
      target={{ id: null, kind, partyId, invoiceId }}
      onClose={useGoBack(kind === 'out' ? paths.paymentsOut : paths.sales)}
      onSaved={(id, _, savedKind) => replace(paymentPaths(savedKind).view(id))}
    />
  );
}

/** The page of a stored payment, or its editor. */
export function PaymentViewRoute({ kind = 'in' }: Pick<PaymentEditorTarget, 'kind'>) {
  const { id, edit } = useRecordRoute();
  const close = useGoBack(paymentPaths(kind).view(id));
  if (!edit) return <PaymentDetailScreen id={id} kind={kind} />;
  return <PaymentEditorScreen target={{ id, kind, edit }} onClose={close} onSaved={close} />;
}
