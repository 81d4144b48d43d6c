import { useMemo } from 'react';
import { allReads, useRepoQuery } from '@/core/company/useRepoQuery';
import { ExpenseItemRepository } from '@/data/cashbank/expenseItemRepository';
import type { ItemListRow } from '@/data/items/item';
import { itemsByIdQuery } from '@/data/items/itemList';
import { ItemRepository } from '@/data/items/itemRepository';
import { Perm } from '@/domain/company/permissions';
import { withoutStock } from '../../../items/stockStatus';
import { pricedAtCost } from '../../../shared/documents/docFamily';
import { PICK_ROWS, usePickSearch } from '../../../shared/lists/usePickSearch';
import { usePartySearch } from '../../../shared/parties/usePartySearch';
import { withoutCost } from '../loading/itemPickFor';
import { stockGodownOf } from '../loading/stockPlace';
import type { EditorSession } from '../model/editorSession';
import type { EditorSetup } from '../model/useEditorSetup';
import { billedItemIds } from '../returns/tiedToBill';

function withBilledFirst(found: readonly ItemListRow[], billed: readonly ItemListRow[], typed: string) {
  const text = typed.trim().toLowerCase();
  const own = billed.filter(({ name, sku }) => `${name} ${sku ?? ''}`.toLowerCase().includes(text));
  const ids = new Set(own.map(({ id }) => id));
  return [...own, ...found.filter(({ id }) => !ids.has(id))];
}

/** The lists from which items and parties are picked. Each one is read only while it is open. */
export function useEditorSearches({ state, itemSearch, partySearch }: EditorSession, setup: EditorSetup) {
  const { company, can, settings } = setup;
  const { companyId } = company;
  const { docType } = state;
  const branchId = stockGodownOf(state, setup);
  const expense = docType === 'expense';
  const window = { companyId, sort: 'name', limit: PICK_ROWS } as const;
  const prefer = expense || pricedAtCost(docType) ? 'supplier' : null;
  const parties = usePartySearch(partySearch, prefer);
  const items = usePickSearch(
    expense ? null : itemSearch,
    (search) => ItemRepository.itemsQuery({ ...window, search, branchId }),
    ItemRepository.mapItems,
  );
  // On a return, the goods of its bill come first in the list, even if they are no longer sold.
  const billed = useRepoQuery(
    state.returning && itemSearch !== null ? itemsByIdQuery({ companyId, branchId }, billedItemIds(state)) : null,
    ItemRepository.mapItems,
  );
  const expenseItems = usePickSearch(
    expense ? itemSearch : null,
    (search) => ExpenseItemRepository.listQuery(companyId, search),
    ExpenseItemRepository.map,
  );
  const seesCost = can(Perm.costView);
  const keepsStock = settings.stock;
  const { returning } = state;
  const itemRead = expense ? expenseItems : items;
  const { error: itemError, retry: retryItems } = allReads(itemRead, billed);
  return {
    partySearch: partySearch ?? '',
    partyRows: parties.data,
    partyFetching: parties.isFetching,
    partyError: parties.error,
    retryParties: parties.retry,
    itemSearch: itemSearch ?? '',
    itemRows: useMemo(() => {
      const found = withBilledFirst(items.data, billed.data, itemSearch ?? '');
      const rows = seesCost ? found : found.map(withoutCost);
      return keepsStock ? rows : rows.map(withoutStock);
    }, [items.data, billed.data, itemSearch, seesCost, keepsStock]),
    /** Ids of the items that a return can take back. Null if any item can be picked. */
    returnableIds: useMemo(() => returning && new Set(billedItemIds({ returning })), [returning]),
    itemFetching: itemRead.isFetching,
    itemError,
    retryItems,
    expenseRows: expenseItems.data,
  };
}
