import { useEffect, useState } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { useRecordQuery } from '@/core/company/useRepoQuery';
import { ItemRepository } from '@/data/items/itemRepository';
import type { ItemForm } from './itemForm';
import { loadItemForm } from './loadItemForm';

interface Loaded {
  readonly id: string;
  readonly form?: ItemForm | null;
  readonly error?: unknown;
}

/** The item that an editor was opened for: its form, read once, and its row, which tells when it is deleted meanwhile. */
export function useStoredItemForm(id: string | null) {
  const company = useCompanyData();
  const row = useRecordQuery(id === null ? null : ItemRepository.itemQuery(id), ItemRepository.mapItemOrNull);
  const item = row.data?.deletedAt ? null : row.data;
  const [loaded, setLoaded] = useState<Loaded | null>(null);
  const answer = loaded?.id === id ? loaded : null;
  const wanted = item && !answer ? item.id : null;

  useEffect(() => {
    if (wanted === null) return;
    let current = true;
    loadItemForm(company, wanted).then(
      (form) => current && setLoaded({ id: wanted, form }),
      (error) => current && setLoaded({ id: wanted, error }),
    );
    return () => {
      current = false;
    };
  }, [company, wanted]);

  return {
    item,
    form: answer?.form ?? null,
    notFound: id !== null && !row.isLoading && !row.error && (!item || answer?.form === null),
    isLoading: row.isLoading || wanted !== null,
    error: row.error ?? answer?.error ?? null,
    retry() {
      if (row.error) row.retry();
      if (answer?.error) setLoaded(null);
    },
  };
}
