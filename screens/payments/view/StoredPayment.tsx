/*
 * Shows a stored payment for reading only: the head, the note about a locked day and the details,
 * without the buttons, bills and history of its full page. It loads the payment itself, so an id
 * is all it needs.
 */
import { usePaymentView } from '@/features/payments/view/usePaymentView';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { LockedDayNote } from '../../shared/page/LockedDayNote';
import { PaymentFacts } from './PaymentFacts';
import { PaymentHead } from './PaymentHead';

/** Shows the stored payment in a sheet or in place of its form. */
export function StoredPayment({ id }: { readonly id: string }) {
  const { view, pending, lockedDay, error, retry } = usePaymentView(id, { navigate: useNavigate() });
  // Checked before the view, which is also absent after a failed read.
  if (error) return <ReadFailed error={error} retry={retry} />;
  if (!view) return <Loading />;
  return (
    <>
      <PaymentHead view={view} pending={pending} />
      <LockedDayNote locked={lockedDay} />
      <PaymentFacts view={view} />
    </>
  );
}
