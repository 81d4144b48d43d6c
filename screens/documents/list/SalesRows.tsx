import { useCallback, useLayoutEffect, useRef } from 'react';
import { docTypeLabels } from '@/features/documents/labels';
import type { ListedDocument } from '@/features/documents/list/rowTexts';
import type { SalesList } from '@/features/documents/list/useSalesList';
import { FAB_ROOM } from '@/ui/controls/Fab';
import { List, type RowPlace } from '@/ui/lists/List';
import { DATED_ROW_HEIGHT } from '../../shared/lists/DatedRow';
import { ListHead } from '../../shared/lists/ListHead';
import { NoDatedRows } from '../../shared/lists/NoDatedRows';
import { BulkConvertButton } from '../convert/BulkSheet';
import { ListSearch } from './ListSearch';
import { ListTotals } from './ListTotals';
import { SaleRow } from './SaleRow';
import { SourceRow } from './SourceRow';

export interface SalesRowsProps {
  readonly list: SalesList;
  /**
   * `onOpen` and `onLongPress` must stay the same functions. Otherwise each key typed into the search renders all rows
   * again.
   */
  readonly onOpen: (id: string) => void;
  readonly onLongPress: (row: ListedDocument) => void;
  readonly onConvert: (row: ListedDocument) => void;
  readonly convertLabel: string;
}

const idOf = (row: ListedDocument) => row.id;

function Empty({ list }: Pick<SalesRowsProps, 'list'>) {
  const { emptyTitle: title, emptyBody, newDoc: create } = docTypeLabels(list.docType, list.family);
  const icon = list.family === 'purchases' ? 'shopping-cart' : 'receipt';
  const body = emptyBody === 'sales_emptyBody' ? 'sales_emptyBodyPhone' : emptyBody;
  return <NoDatedRows list={list} noMatches="sales_noMatches" firstUse={{ icon, title, body, create }} />;
}

/** The rows of a list of documents, below their totals and search. */
export function SalesRows({ list, onOpen, onLongPress, onConvert, convertLabel }: SalesRowsProps) {
  const { texts, isSource, sourceRowOf } = list;
  const latestConvert = useRef(onConvert);
  useLayoutEffect(() => {
    latestConvert.current = onConvert;
  });
  const convert = useCallback((row: ListedDocument) => latestConvert.current(row), []);
  const renderRow = useCallback(
    (row: ListedDocument, { first, last }: RowPlace) => {
      const line = { row, texts, first, last, onPress: onOpen, onLongPress };
      if (!isSource) return <SaleRow {...line} />;
      return <SourceRow {...line} src={sourceRowOf(row)} convertLabel={convertLabel} onConvert={convert} />;
    },
    [texts, isSource, sourceRowOf, convertLabel, convert, onOpen, onLongPress],
  );
  // On first use there is nothing to sum up or to search.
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
      rowHeight={DATED_ROW_HEIGHT}
      bottom={FAB_ROOM}
    />
  );
}
