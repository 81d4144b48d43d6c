import { PaymentNewRoute } from '@/screens/payments/paymentRoutes';

export default function NewPayment() {
  return <PaymentNewRoute />;
}
