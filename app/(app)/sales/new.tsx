import { DocNewRoute } from '@/screens/documents/routes/DocNewRoute';

export default function NewSale() {
  return <DocNewRoute docType="sale" />;
}
