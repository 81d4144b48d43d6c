import { useMemo } from 'react';
import { ExpenseItemRepository } from '@/data/cashbank/expenseItemRepository';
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

/** The lists that items and parties are picked from. Each is asked only while it is open. */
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
  const expenseItems = usePickSearch(
    expense ? itemSearch : null,
    (search) => ExpenseItemRepository.listQuery(companyId, search),
    ExpenseItemRepository.map,
  );
  const seesCost = can(Perm.costView);
  const keepsStock = settings.stock;
  const itemRead = expense ? expenseItems : items;
  return {
    partySearch: partySearch ?? '',
    partyRows: parties.data,
    partyFetching: parties.isFetching,
    partyError: parties.error,
    retryParties: parties.retry,
    itemSearch: itemSearch ?? '',
    itemRows: useMemo(() => {
      const rows = seesCost ? items.data : items.data.map(withoutCost);
      return keepsStock ? rows : rows.map(withoutStock);
    }, [items.data, seesCost, keepsStock]),
    itemFetching: itemRead.isFetching,
    itemError: itemRead.error,
    retryItems: itemRead.retry,
    expenseRows: expenseItems.data,
  };
}
