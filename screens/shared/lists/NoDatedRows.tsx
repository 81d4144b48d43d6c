import { useRef } from 'react';
import { useCan } from '@/core/company/permissions';
import type { ReadState } from '@/core/company/useRepoQuery';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import type { IconName } from '@/core/theme/icons';
import { Perm } from '@/domain/company/permissions';
import { useNavigate } from '@/features/shared/editing/useRoute';
import type { PeriodId } from '@/features/shared/lists/periods';
import { EmptyState } from '@/ui/lists/EmptyState';
import { ReadFailed } from '@/ui/page/PageStates';
import { NothingMatches } from './NothingMatches';

interface NoDatedRowsProps {
  readonly list: ReadState & {
    readonly isFetching: boolean;
    readonly isEmpty: boolean;
    readonly isEmptyMonth: boolean;
    readonly isFirstUse: boolean;
    readonly filterActive: boolean;
    readonly canCreate: boolean;
    readonly filter: { readonly period: PeriodId };
    /** Whether the listed type of document is turned off in the settings. */
    readonly isOff?: boolean;
    readonly clearFilters: () => void;
    readonly setPeriod: (period: PeriodId) => void;
    readonly openNew: () => void;
  };
  readonly noMatches: PlainMessageId;
  /** Texts for a shop that has no such record yet. */
  readonly firstUse: { readonly icon: IconName } & Readonly<Record<'title' | 'body' | 'create', PlainMessageId>>;
}

/**
 * Says that this type of document is turned off in the settings. The usual text would blame a missing permission and
 * send the user to the owner.
 */
function SwitchedOff({ icon, title }: Pick<NoDatedRowsProps['firstUse'], 'icon' | 'title'>) {
  const t = useT();
  const navigate = useNavigate();
  const canManage = useCan(Perm.settingsManage);
  const settings = {
    label: t('settings'),
    icon: 'settings',
    onPress: () => navigate(paths.settingsSection('txn')),
  } as const;
  return (
    <EmptyState icon={icon} title={t(title)} body={t('sales_err_typeOff')} action={canManage ? settings : undefined} />
  );
}

/** Explains why a list of documents or payments is empty, and offers the next step, e.g. to clear the filters. */
export function NoDatedRows({
  list: currentList,
  noMatches,
  firstUse: { icon, title, body, create },
}: NoDatedRowsProps) {
  const t = useT();
  // While another period is loading, the message for the former period stays. "Nothing matches" could be wrong for the
  // new period.
  const lastLoaded = useRef(currentList);
  if (!currentList.isFetching) lastLoaded.current = currentList;
  const list = lastLoaded.current;
  if (list.error) return <ReadFailed error={list.error} retry={list.retry} />;
  const allTime = { icon: 'calendar', onPress: () => list.setPeriod('all') } as const;
  if (list.isEmpty && list.filterActive) {
    if (list.filter.period === 'all') return <NothingMatches title={noMatches} onClear={list.clearFilters} />;
    // Keeps the search: on 1 January, the number of yesterday's bill is not found in "This month".
    const search = { ...allTime, label: t('sales_searchAllTime') };
    return <EmptyState icon="search" title={t(noMatches)} body={t('sales_onlyPeriodSearched')} action={search} />;
  }
  if (list.isEmptyMonth) {
    return <EmptyState icon="calendar" title={t(noMatches)} action={{ ...allTime, label: t('sales_periodAll') }} />;
  }
  if (!list.isFirstUse) return null;
  if (list.isOff) return <SwitchedOff icon={icon} title={title} />;
  const first = { label: t(create), icon: 'plus', onPress: () => list.openNew() } as const;
  return (
    <EmptyState
      icon={icon}
      title={t(title)}
      body={t(list.canCreate ? body : 'addsNone')}
      action={list.canCreate ? first : undefined}
    />
  );
}
