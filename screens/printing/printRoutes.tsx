import { useRecordRoute } from '@/features/shared/editing/useRoute';
import { PrintPreviewScreen } from './PrintPreviewScreen';

/** The print route of all document types. */
export function DocPrintRoute() {
  return <PrintPreviewScreen id={useRecordRoute().id} />;
}

/** The print route of payments in and out. */
export function PaymentPrintRoute() {
  return <PrintPreviewScreen id={useRecordRoute().id} kind="payment" />;
}
