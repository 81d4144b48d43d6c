import { DocNewRoute } from '@/screens/documents/routes/DocNewRoute';

export default function New() {
  return <DocNewRoute docType="purchase_order" />;
}
