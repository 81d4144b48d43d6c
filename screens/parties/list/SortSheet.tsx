import { useT } from '@/core/messages/useT';
import type { PartiesHub } from '@/features/parties/list/usePartiesHub';
import { Chip } from '@/ui/controls/Chip';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Wrap } from '@/ui/page/Wrap';
import { OptionSheet } from '@/ui/sheets/OptionSheet';

/**
 * Chooses the sort order and the status filter. The sheet stays open when a status is chosen, because the user may want
 * to change the sort order, too.
 */
export function SortSheet({ hub, onClose }: { readonly hub: PartiesHub; readonly onClose: () => void }) {
  const t = useT();
  const { filter, sortOptions, statusOptions } = hub;
  const statuses = statusOptions.length > 0 && (
    <FieldWithHelp label={t('parties_status')}>
      <Wrap label={t('parties_status')}>
        {statusOptions.map(({ id, label, icon }) => (
          <Chip key={id} on={id === filter.status} label={t(label)} icon={icon} onPress={() => hub.setStatus(id)} />
        ))}
      </Wrap>
    </FieldWithHelp>
  );
  return (
    <OptionSheet
      open
      title={t('items_sort')}
      options={sortOptions.map(({ id, label }) => ({ value: id, label: t(label) }))}
      value={filter.sort}
      onPick={(value) => hub.setSort(sortOptions.find(({ id }) => id === value)?.id ?? filter.sort)}
      onClose={onClose}
      extra={statuses}
    />
  );
}
