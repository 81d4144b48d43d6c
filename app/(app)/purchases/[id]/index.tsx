import { DocViewRoute } from '@/screens/documents/routes/DocViewRoute';

export default function PurchaseRoute() {
  return <DocViewRoute docType="purchase" />;
}
