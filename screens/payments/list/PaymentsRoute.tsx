import { useT } from '@/core/messages/useT';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { PageHeader } from '@/ui/page/PageHeader';
import { PaymentsScreen } from './PaymentsScreen';

/** The list of payments received, as a page of its own. */
export function PaymentsRoute() {
  return <PaymentsScreen top={<PageHeader title={useT()('sales_tabPayments')} onBack={useGoBack()} />} />;
}
