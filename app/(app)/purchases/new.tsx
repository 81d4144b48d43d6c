import { DocNewRoute } from '@/screens/documents/routes/DocNewRoute';

export default function NewPurchase() {
  return <DocNewRoute docType="purchase" />;
}
