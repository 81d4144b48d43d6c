import { useCallback } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { PartiesHub } from '@/features/parties/list/usePartiesHub';
import type { PartyListRow } from '@/features/parties/partyRecords';
import { Button } from '@/ui/controls/Button';
import { Chip } from '@/ui/controls/Chip';
import { ChipRow } from '@/ui/controls/ChipRow';
import { FAB_ROOM } from '@/ui/controls/Fab';
import { SearchField } from '@/ui/fields/SearchField';
import { EmptyState } from '@/ui/lists/EmptyState';
import { List, type RowPlace } from '@/ui/lists/List';
import { ReadFailed } from '@/ui/page/PageStates';
import { SideBySide } from '@/ui/page/SideBySide';
import { Text } from '@/ui/text/Text';
import { useStyles } from '@/ui/theme/useStyles';
import { ListHead } from '../../shared/lists/ListHead';
import { NothingMatches } from '../../shared/lists/NothingMatches';
import { Total } from '../../shared/lists/Total';
import { partyRowStyles } from '../rowStyles';
import { PartyRow, type PartyRowProps } from './PartyRow';

interface PartyListProps extends Pick<PartyRowProps, 'onOpen' | 'onMenu'> {
  readonly hub: PartiesHub;
  readonly onSort: () => void;
}

function PartiesHead({ hub, onSort }: Pick<PartyListProps, 'hub' | 'onSort'>) {
  const styles = useStyles(partyRowStyles);
  const t = useT();
  const { totals, filter } = hub;
  const sort = t(hub.sortOptions.find(({ id }) => id === filter.sort)?.label ?? 'parties_sortName');
  // Names the chosen status and group beside the count, to explain why some parties are missing.
  const status = hub.statusOptions.find(({ id }) => id === filter.status && id !== 'active');
  const group = hub.groups.find(({ id }) => id === filter.groupId)?.name;
  const count = [t('parties_showing', { count: hub.total }), status && t(status.label), group].filter(Boolean);
  return (
    <ListHead>
      <SideBySide>
        <Total
          label={t('parties_toReceive')}
          value={totals.known ? totals.toReceive.value : null}
          icon="trending-up"
          tone="success"
        />
        <Total
          label={t('parties_toPay')}
          value={totals.known ? totals.toPay.value : null}
          icon="trending-down"
          tone="danger"
        />
      </SideBySide>
      <View style={styles.line}>
        <View style={styles.texts}>
          <SearchField value={filter.search} onChangeText={hub.setSearch} placeholder={t('parties_search')} />
        </View>
        <Button variant="secondary" icon="filter" accessibilityLabel={`${t('items_sort')}: ${sort}`} onPress={onSort} />
      </View>
      <ChipRow label={t('items_filters')}>
        {hub.kindOptions.map(({ id, label, icon }) => (
          <Chip key={id} on={id === filter.kind} label={t(label)} icon={icon} onPress={() => hub.setKind(id)} />
        ))}
        {hub.groups.map(({ id, name }) => {
          const on = id === filter.groupId;
          return <Chip key={id} on={on} label={name} icon="layers" onPress={() => hub.setGroup(on ? null : id)} />;
        })}
      </ChipRow>
      <View style={styles.line}>
        <Text variant="caption" style={styles.texts}>
          {hub.isLoading || hub.error ? ' ' : count.join(' · ')}
        </Text>
        <Text variant="caption">{sort}</Text>
      </View>
    </ListHead>
  );
}

function NoParties({ hub }: Pick<PartyListProps, 'hub'>) {
  const t = useT();
  if (hub.error) return <ReadFailed error={hub.error} retry={hub.retry} />;
  if (hub.isFirstUse) {
    const add = { label: t('parties_new'), icon: 'plus', onPress: () => hub.openNew() } as const;
    return (
      <EmptyState
        icon="contact"
        title={t('parties_emptyTitle')}
        body={t(hub.canManage ? 'parties_emptyBody' : 'addsNone')}
        action={hub.canManage ? add : undefined}
      />
    );
  }
  if (!hub.isEmpty || !hub.filterActive) return null;
  return <NothingMatches title="parties_noMatches" onClear={hub.clearFilters} />;
}

export function PartyList({ hub, onSort, onOpen, onMenu }: PartyListProps) {
  const showsStatus = hub.settings.status;
  const renderRow = useCallback(
    (party: PartyListRow, { first, last }: RowPlace) => (
      <PartyRow party={party} showsStatus={showsStatus} first={first} last={last} onOpen={onOpen} onMenu={onMenu} />
    ),
    [showsStatus, onOpen, onMenu],
  );
  return (
    <List
      total={hub.error ? 0 : hub.total}
      rowAt={hub.rowAt}
      renderRow={renderRow}
      listKey={hub.listKey}
      onVisible={hub.setVisibleRange}
      header={<PartiesHead hub={hub} onSort={onSort} />}
      empty={<NoParties hub={hub} />}
      bottom={FAB_ROOM}
    />
  );
}
