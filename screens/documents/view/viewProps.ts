import type { SaleViewRecord } from '@/features/documents/view/saleViewRecord';
import type { SaleViewModel } from '@/features/documents/view/useSaleView';

export interface BillProps {
  readonly v: SaleViewModel;
}

/** For the parts that are drawn only once the document is there. */
export interface ShownBillProps extends BillProps {
  readonly view: SaleViewRecord;
}
