import { PaymentViewRoute } from '@/screens/payments/paymentRoutes';

export default function PaymentRoute() {
  return <PaymentViewRoute kind="in" />;
}
