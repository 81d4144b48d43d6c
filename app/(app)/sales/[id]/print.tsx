export { DocPrintRoute as default } from '@/screens/printing/printRoutes';
