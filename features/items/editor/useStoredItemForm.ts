import { useEffect, useState } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { useRecordQuery } from '@/core/company/useRepoQuery';
import { itemsByIdQuery } from '@/data/items/itemList';
import { ItemRepository } from '@/data/items/itemRepository';
import type { Row } from '@/data/store/database';
import type { ItemForm } from './itemForm';
import { loadItemForm } from './loadItemForm';

interface Loaded {
  readonly id: string;
  readonly form?: ItemForm | null;
  readonly error?: unknown;
}

const itemOrNull = (rows: readonly Row[]) => ItemRepository.mapItems(rows)[0] ?? null;

/**
 * The stored item of an editor. Its row stays up to date, so that the editor notices when another device deletes the
 * item.
 */
export function useStoredItemForm(id: string | null) {
  const company = useCompanyData();
  // Also reads the item's stock, because the form accepts batches and serial numbers of goods that came in after the
  // opening stock.
  const query = id === null ? null : itemsByIdQuery({ companyId: company.companyId, branchId: null }, [id]);
  const row = useRecordQuery(query, itemOrNull);
  const item = row.data?.deletedAt ? null : row.data;
  const [loaded, setLoaded] = useState<Loaded | null>(null);
  const loadedNow = loaded?.id === id ? loaded : null;
  const idToLoad = item && !loadedNow ? item.id : null;

  useEffect(() => {
    if (idToLoad === null) return;
    let current = true;
    loadItemForm(company, idToLoad).then(
      (form) => current && setLoaded({ id: idToLoad, form }),
      (error) => current && setLoaded({ id: idToLoad, error }),
    );
    return () => {
      current = false;
    };
  }, [company, idToLoad]);

  return {
    item,
    form: loadedNow?.form ?? null,
    notFound: id !== null && !row.isLoading && !row.error && (!item || loadedNow?.form === null),
    isLoading: row.isLoading || idToLoad !== null,
    error: row.error ?? loadedNow?.error ?? null,
    retry() {
      if (row.error) row.retry();
      if (loadedNow?.error) setLoaded(null);
    },
  };
}
