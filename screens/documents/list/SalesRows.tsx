import { useCallback, useLayoutEffect, useRef } from 'react';
import { useT } from '@/core/messages/useT';
import { docTypeLabels } from '@/features/documents/labels';
import type { ListedDocument } from '@/features/documents/list/rowTexts';
import type { SalesList } from '@/features/documents/list/useSalesList';
import { FAB_ROOM } from '@/ui/controls/Fab';
import { EmptyState } from '@/ui/lists/EmptyState';
import { List, type RowPlace } from '@/ui/lists/List';
import { ReadFailed } from '@/ui/page/PageStates';
import { ListHead } from '../../cashbank/ListHead';
import { BulkConvertButton } from '../convert/BulkSheet';
import { ListSearch } from './ListSearch';
import { ListTotals } from './ListTotals';
import { SaleRow } from './SaleRow';
import { SourceRow } from './SourceRow';

export interface SalesRowsProps {
  readonly list: SalesList;
  /** These two have to stay the same functions, or each key typed into the search draws all rows again. */
  readonly onOpen: (id: string) => void;
  readonly onLongPress: (row: ListedDocument) => void;
  readonly onConvert: (id: string) => void;
  readonly convertLabel: string;
}

const idOf = (row: ListedDocument) => row.id;

function Empty({ list }: Pick<SalesRowsProps, 'list'>) {
  const t = useT();
  if (list.error) return <ReadFailed error={list.error} retry={list.retry} />;
  if (list.isEmpty && list.filterActive) {
    const clear = { label: t('items_clearFilters'), icon: 'x', onPress: list.clearFilters } as const;
    return <EmptyState icon="search" title={t('sales_noMatches')} body={t('items_noMatchesBody')} action={clear} />;
  }
  if (list.isEmptyMonth) {
    const all = { label: t('sales_periodAll'), icon: 'calendar', onPress: () => list.setPeriod('all') } as const;
    return <EmptyState icon="calendar" title={t('sales_noMatches')} action={all} />;
  }
  if (!list.isFirstUse) return null;
  const { emptyTitle, emptyBody, newDoc } = docTypeLabels(list.docType, list.family);
  return (
    <EmptyState
      icon={list.family === 'purchases' ? 'shopping-cart' : 'receipt'}
      title={t(emptyTitle)}
      body={t(emptyBody === 'sales_emptyBody' ? 'sales_emptyBodyPhone' : emptyBody)}
      action={list.canCreate ? { label: t(newDoc), icon: 'plus', onPress: () => list.openNew() } : undefined}
    />
  );
}

/** The rows of a list of documents, under its totals and its search. */
export function SalesRows({ list, onOpen, onLongPress, onConvert, convertLabel }: SalesRowsProps) {
  const { texts, isSource, sourceRowOf } = list;
  const latestConvert = useRef(onConvert);
  useLayoutEffect(() => {
    latestConvert.current = onConvert;
  });
  const convert = useCallback((id: string) => latestConvert.current(id), []);
  const renderRow = useCallback(
    (row: ListedDocument, { first, last }: RowPlace) => {
      const line = { row, texts, first, last, onPress: onOpen, onLongPress };
      if (!isSource) return <SaleRow {...line} />;
      return <SourceRow {...line} src={sourceRowOf(row)} convertLabel={convertLabel} onConvert={convert} />;
    },
    [texts, isSource, sourceRowOf, convertLabel, convert, onOpen, onLongPress],
  );
  // Before the first document there is nothing to sum up or to search.
  const header = list.isFirstUse ? null : (
    <ListHead>
      <ListTotals list={list} />
      {list.bulkConvert && <BulkConvertButton list={list} />}
      <ListSearch list={list} />
    </ListHead>
  );
  return (
    <List
      listKey={list.listKey}
      total={list.error ? 0 : list.total}
      rowAt={list.rowAt}
      keyOf={idOf}
      renderRow={renderRow}
      onVisible={list.setVisibleRange}
      header={header}
      empty={<Empty list={list} />}
      bottom={FAB_ROOM}
    />
  );
}
