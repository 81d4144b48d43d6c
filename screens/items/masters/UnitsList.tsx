import { useState } from 'react';
import { View } from 'react-native';
import { unitName } from '@/core/messages/gstNames';
import { useT } from '@/core/messages/useT';
import { useRemoveMaster } from '@/features/items/masters/useRemoveMaster';
import { type Unit, useUnits } from '@/features/items/masters/useUnits';
import { largerFirst } from '@/features/shared/values/quantities';
import { Button } from '@/ui/controls/Button';
import { ListRow } from '@/ui/lists/ListRow';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { StatusBadge } from '@/ui/text/StatusBadge';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { NothingMatches } from '../../shared/lists/NothingMatches';
import { RowActions } from '../../shared/lists/RowActions';
import { RowCard } from '../../shared/lists/RowCard';
import { Toolbar } from './Toolbar';
import { UnitSheet } from './UnitSheet';

const listStyles = themed(({ colors, fontWeight }) => ({
  code: { minWidth: 40, color: colors.textMuted, fontWeight: fontWeight.semibold },
}));

/** The units tab of the items screen. Place it in a `PageBody`. */
export function UnitsList({ canManage }: { readonly canManage: boolean }) {
  const styles = useStyles(listStyles);
  const t = useT();
  const [search, setSearch] = useState('');
  const [editing, setEditing] = useState<Unit | 'new' | null>(null);
  const model = useUnits(search);
  const remove = useRemoveMaster(model.remove);

  function subtitleOf(unit: Unit) {
    const facts = [
      unit.code,
      t('items_decimalsN', { count: unit.decimals }),
      t('items_itemCount', { count: model.counts[unit.id] ?? 0 }),
    ];
    const rates = model
      .ratesOf(unit)
      .map(({ factor, secondary }) => t('items_conversionLine', largerFirst({ base: unit.code, factor, secondary })));
    return [facts.join(' · '), rates.join(' · ')].filter(Boolean).join('\n');
  }

  const fixed = (
    <View>
      <StatusBadge tone="neutral" icon="lock" label={t('items_unitGst')} />
    </View>
  );
  const actionsOf = (unit: Unit) => (
    <RowActions
      editLabel={t('sc_edit')}
      deleteLabel={t('delete')}
      onEdit={() => setEditing(unit)}
      onDelete={() => void remove(unit, unit.code)}
    />
  );
  const rowOf = (unit: Unit) => (
    <ListRow
      key={unit.id}
      title={unitName(unit, t)}
      titleLines={2}
      subtitle={subtitleOf(unit)}
      subtitleLines={3}
      left={
        <Text aria-hidden variant="caption" style={styles.code}>
          {unit.code.slice(0, 4)}
        </Text>
      }
      right={unit.isSystem ? fixed : canManage && actionsOf(unit)}
    />
  );

  if (model.error) return <ReadFailed error={model.error} retry={model.retry} />;
  const add = canManage && <Button icon="plus" label={t('items_newUnit')} onPress={() => setEditing('new')} />;
  return (
    <>
      <Toolbar search={search} onSearch={setSearch} placeholder={t('items_searchUnits')} add={add} />
      {model.isLoading ? (
        <Loading />
      ) : model.units.length > 0 ? (
        <RowCard>{model.units.map(rowOf)}</RowCard>
      ) : (
        // The list is only empty during a search, because every company has the GST units from the start.
        <NothingMatches onClear={() => setSearch('')} />
      )}
      {editing && (
        <UnitSheet unit={editing === 'new' ? null : editing} model={model} onClose={() => setEditing(null)} />
      )}
    </>
  );
}
