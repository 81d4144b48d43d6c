import type { SaleViewRecord } from '@/features/documents/view/saleViewRecord';
import type { SaleViewModel } from '@/features/documents/view/useSaleView';

export interface BillProps {
  readonly v: SaleViewModel;
}

/** For components that are only rendered once the document is loaded. */
export interface ShownBillProps extends BillProps {
  readonly view: SaleViewRecord;
}
