import { useT } from '@/core/messages/useT';
import { type ColumnFilter, describeFilter, type FilterColumn } from '@/features/shared/lists/columnFilters';
import { Chip } from '@/ui/controls/Chip';

interface ColumnFilterChipProps {
  readonly col: FilterColumn;
  readonly current?: ColumnFilter | null;
  readonly onPress: () => void;
}

export function ColumnFilterChip({ col, current, onPress }: ColumnFilterChipProps) {
  const t = useT();
  const label = current ? describeFilter(col, current, t) : t(col.label);
  return <Chip on={Boolean(current)} icon="filter" label={label} onPress={onPress} />;
}
