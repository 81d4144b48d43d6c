import { useRecordRoute } from '@/features/shared/editing/useRoute';
import { PrintPreviewScreen } from './PrintPreviewScreen';

/** The print route of every type of document. */
export function DocPrintRoute() {
  return <PrintPreviewScreen id={useRecordRoute().id} />;
}

/** The print route of money in and of money out. */
export function PaymentPrintRoute() {
  return <PrintPreviewScreen id={useRecordRoute().id} kind="payment" />;
}
