import { DocListRoute } from '@/screens/documents/routes/DocListRoute';

export default function List() {
  return <DocListRoute docType="estimate" />;
}
