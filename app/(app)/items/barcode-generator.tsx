export { BarcodeGeneratorScreen as default } from '@/screens/printing/labels/BarcodeGeneratorScreen';
