import { DocViewRoute } from '@/screens/documents/routes/DocViewRoute';

export default function SaleRoute() {
  return <DocViewRoute docType="sale" />;
}
