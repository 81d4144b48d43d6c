import { paths } from '@/core/navigation/paths';
import type { PaymentKind } from '@/data/payments/payment';

const byKind = {
  in: {
    list: paths.payments,
    create: paths.paymentNew,
    view: paths.paymentView,
    print: paths.paymentPrint,
    bill: paths.saleView,
  },
  out: {
    list: paths.paymentsOut,
    create: paths.paymentOutNew,
    view: paths.paymentOutView,
    print: paths.paymentOutPrint,
    bill: paths.purchaseView,
  },
} as const;

/** The paths of payments. `bill` is the page of a bill that the payment settles. */
export const paymentPaths = (kind: PaymentKind) => byKind[kind];
