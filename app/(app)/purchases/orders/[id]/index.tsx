import { DocViewRoute } from '@/screens/documents/routes/DocViewRoute';

export default function View() {
  return <DocViewRoute docType="purchase_order" />;
}
