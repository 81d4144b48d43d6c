import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import type { FilterColumn } from '@/features/shared/lists/columnFilters';
import type { useColumnFilters } from '@/features/shared/lists/useColumnFilters';
import { Chip } from '@/ui/controls/Chip';
import { ChipRow } from '@/ui/controls/ChipRow';
import { ColumnFilterChip } from './ColumnFilterChip';
import { ColumnFilterSheet } from './ColumnFilterSheet';

interface TxnChipsProps<Id extends string> {
  readonly order: readonly Id[];
  readonly columns: Readonly<Record<Id, FilterColumn>>;
  readonly cf: ReturnType<typeof useColumnFilters>;
  readonly oldestFirst: boolean;
  readonly onFlip: () => void;
}

/**
 * Chips for the sort order and the column filters of a list of transactions. The sort order comes first, because a
 * phone shows only the first few chips.
 */
export function TxnChips<Id extends string>({ order, columns, cf, oldestFirst, onFlip }: TxnChipsProps<Id>) {
  const t = useT();
  const [open, setOpen] = useState<Id | null>(null);
  return (
    <>
      <ChipRow label={t('items_filters')}>
        <Chip
          on={oldestFirst}
          icon={oldestFirst ? 'arrow-up' : 'arrow-down'}
          label={t(oldestFirst ? 'txnf_oldest' : 'txnf_newest')}
          onPress={onFlip}
        />
        {order.map((id) => (
          <ColumnFilterChip key={id} col={columns[id]} current={cf.get(id)} onPress={() => setOpen(id)} />
        ))}
      </ChipRow>
      {open && (
        <ColumnFilterSheet
          col={columns[open]}
          current={cf.get(open)}
          onApply={(filter) => cf.set(open, filter)}
          onClose={() => setOpen(null)}
        />
      )}
    </>
  );
}
