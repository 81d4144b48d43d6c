export { PaymentsRoute as default } from '@/screens/payments/list/PaymentsRoute';
