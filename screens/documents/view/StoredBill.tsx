import { useSaleView } from '@/features/documents/view/useSaleView';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { BillFacts } from './BillFacts';
import { BillHead } from './BillHead';
import { BillItems } from './BillItems';
import { BillMissing } from './BillMissing';

/** A document as it is stored now, for a sheet. */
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
