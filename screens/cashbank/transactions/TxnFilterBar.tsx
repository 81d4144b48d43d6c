import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import type { TxnColumnId, TxnFilters } from '@/features/cashbank/transactions/useTxnFilters';
import { Chip } from '@/ui/controls/Chip';
import { ChipRow } from '@/ui/controls/ChipRow';
import { ColumnFilterChip } from '../../shared/lists/ColumnFilterChip';
import { ColumnFilterSheet } from '../../shared/lists/ColumnFilterSheet';

export function TxnFilterBar({ f }: { readonly f: TxnFilters }) {
  const t = useT();
  const [open, setOpen] = useState<TxnColumnId | null>(null);
  return (
    <>
      <ChipRow label={t('items_filters')}>
        {f.order.map((id) => (
          <ColumnFilterChip key={id} col={f.columns[id]} current={f.cf.get(id)} onPress={() => setOpen(id)} />
        ))}
        <Chip
          on={f.oldestFirst}
          icon={f.oldestFirst ? 'arrow-up' : 'arrow-down'}
          label={t(f.oldestFirst ? 'txnf_oldest' : 'txnf_newest')}
          onPress={f.toggleSort}
        />
      </ChipRow>
      {open && (
        <ColumnFilterSheet
          col={f.columns[open]}
          current={f.cf.get(open)}
          onApply={(filter) => {
            f.cf.set(open, filter);
            setOpen(null);
          }}
          onClose={() => setOpen(null)}
        />
      )}
    </>
  );
}
