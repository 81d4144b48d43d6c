import { useMemo } from 'react';
import { type RepoQuery, useRepoQuery } from '@/core/company/useRepoQuery';
import { ExpenseItemRepository } from '@/data/cashbank/expenseItemRepository';
import { ItemRepository } from '@/data/items/itemRepository';
import { PartyRepository } from '@/data/parties/partyRepository';
import type { Row } from '@/data/store/database';
import type { SqlQuery } from '@/data/store/sql';
import { Perm } from '@/domain/company/permissions';
import { Gst } from '@/domain/gst/gst';
import { useSettled } from '../../../shared/lists/useSettled';
import { withoutCost } from '../loading/itemPickFor';
import type { EditorSession } from '../model/editorSession';
import type { EditorSetup } from '../model/useEditorSetup';

/** Whoever does not find it among these types another letter. */
const SEARCH_ROWS = 30;

/** Just longer than a scanner takes between two keys: a scanned code starts no search, and a typist never waits. */
const SEARCH_PAUSE_MS = 60;

function useSearch<Data>(
  typed: string | null,
  queryOf: (search: string) => SqlQuery,
  mapper: (rows: Row[]) => Data,
): RepoQuery<Data> {
  const search = useSettled(typed ?? '', SEARCH_PAUSE_MS);
  // An emptied box shows all at once, or a list that is opened again would flash the last search's rows.
  const asked = typed === '' ? '' : search;
  const read = useRepoQuery(typed === null ? null : queryOf(asked), mapper);
  return { ...read, isFetching: typed !== null && (read.isFetching || asked !== typed) };
}

/** The lists that items and parties are picked from. Each is asked only while it is open. */
export function useEditorSearches({ state, itemSearch, partySearch }: EditorSession, { company, can }: EditorSetup) {
  const { companyId } = company;
  const { docType, branchId } = state;
  const expense = docType === 'expense';
  const window = { companyId, sort: 'name', limit: SEARCH_ROWS } as const;
  const prefer = expense || Gst.supplierIssued(docType) ? 'supplier' : null;
  const parties = useSearch(
    partySearch,
    (search) => PartyRepository.partiesQuery({ ...window, search, status: 'active', prefer }),
    PartyRepository.mapParties,
  );
  const items = useSearch(
    expense ? null : itemSearch,
    (search) => ItemRepository.itemsQuery({ ...window, search, branchId }),
    ItemRepository.mapItems,
  );
  const expenseItems = useSearch(
    expense ? itemSearch : null,
    (search) => ExpenseItemRepository.listQuery(companyId, search),
    ExpenseItemRepository.map,
  );
  const seesCost = can(Perm.costView);
  const itemRead = expense ? expenseItems : items;
  return {
    partySearch: partySearch ?? '',
    partyRows: parties.data,
    partyFetching: parties.isFetching,
    partyError: parties.error,
    retryParties: parties.retry,
    itemSearch: itemSearch ?? '',
    itemRows: useMemo(() => (seesCost ? items.data : items.data.map(withoutCost)), [items.data, seesCost]),
    itemFetching: itemRead.isFetching,
    itemError: itemRead.error,
    retryItems: itemRead.retry,
    expenseRows: expenseItems.data,
  };
}
