import type { TxnFilters } from '@/features/cashbank/transactions/useTxnFilters';
import { TxnChips } from '../../shared/lists/TxnChips';

export function TxnFilterBar({ f }: { readonly f: TxnFilters }) {
  return <TxnChips order={f.order} columns={f.columns} cf={f.cf} oldestFirst={f.oldestFirst} onFlip={f.toggleSort} />;
}
