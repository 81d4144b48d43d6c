import { PaymentNewRoute } from '@/screens/payments/paymentRoutes';

export default function NewPaymentOut() {
  return <PaymentNewRoute kind="out" />;
}
