import { useSaleView } from '@/features/documents/view/useSaleView';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { BillFacts } from './BillFacts';
import { BillHead } from './BillHead';
import { BillItems } from './BillItems';
import { BillMissing } from './BillMissing';

/** Shows the stored document in a sheet or in place of its form. */
export function StoredBill({ id }: { readonly id: string }) {
  const v = useSaleView(id, { navigate: useNavigate() });
  if (!v.view) return <BillMissing id={id} read={v} />;
  return (
    <>
      <BillHead v={v} view={v.view} />
      <BillItems view={v.view} priced={v.showsPrices} openItem={v.openItem} />
      <BillFacts view={v.view} />
    </>
  );
}
