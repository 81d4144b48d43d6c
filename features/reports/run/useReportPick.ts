import { useState } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import { ItemRepository } from '@/data/items/itemRepository';
import { PartyRepository } from '@/data/parties/partyRepository';
import type { Row } from '@/data/store/database';
import { useSettled } from '../../shared/lists/useSettled';
import type { NamedChoice } from '../model/reportFilters';

const OFFERED = 20;

const sources = {
  party: { query: PartyRepository.partiesQuery, mapper: PartyRepository.mapParties },
  item: { query: ItemRepository.itemsQuery, mapper: ItemRepository.mapItems },
};

/**
 * The search for a report's party or item. It is used within the open sheet, so that typing does not render the whole
 * report again.
 */
export function useReportPick(kind: 'party' | 'item') {
  const { companyId } = useCompanyData();
  const [query, onQuery] = useState('');
  const search = useSettled(query);
  const source = sources[kind];
  const mapper: (rows: Row[]) => readonly NamedChoice[] = source.mapper;
  const { data, isFetching, error, retry } = useRepoQuery(source.query({ companyId, search, limit: OFFERED }), mapper);
  return { query, onQuery, rows: data, fetching: isFetching || search !== query, failed: { error, retry } };
}
