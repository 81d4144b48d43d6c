import { PaymentViewRoute } from '@/screens/payments/paymentRoutes';

export default function PaymentOutRoute() {
  return <PaymentViewRoute kind="out" />;
}
