import { type PlainMessageId, useT } from '@/core/messages/useT';
import type { TxnFilters } from '@/features/cashbank/transactions/useTxnFilters';
import { EmptyState } from '@/ui/lists/EmptyState';
import { NothingMatches } from '../../shared/lists/NothingMatches';

export function TxnEmpty({ f, empty }: { readonly f: TxnFilters; readonly empty: PlainMessageId }) {
  const t = useT();
  if (!f.anyActive && f.search.trim() !== '') return <NothingMatches onClear={() => f.setSearch('')} />;
  if (!f.anyActive) return <EmptyState icon="inbox" title={t(empty)} />;
  const clear = { label: t('items_clearFilters'), icon: 'x', onPress: f.clearAll } as const;
  return <EmptyState icon="filter" title={t('txnf_noMatches')} action={clear} />;
}
