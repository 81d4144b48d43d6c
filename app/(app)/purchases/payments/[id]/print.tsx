export { PaymentPrintRoute as default } from '@/screens/printing/printRoutes';
