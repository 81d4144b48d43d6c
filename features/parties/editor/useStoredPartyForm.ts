import { useMemo } from 'react';
import { allReads, useRecordQuery } from '@/core/company/useRepoQuery';
import { MasterRepository } from '@/data/items/masterRepository';
import { PartyRepository } from '@/data/parties/partyRepository';
import { partyToForm } from './partyForm';

/**
 * Reads a stored party into a form, which is null until everything is loaded. Nothing is read if `id` is null, for a
 * new party.
 */
export function useStoredPartyForm(id: string | null) {
  const row = useRecordQuery(id === null ? null : PartyRepository.partyQuery(id), PartyRepository.mapPartyOrNull);
  const opening = useRecordQuery(
    id === null ? null : PartyRepository.openingLinesQuery(id),
    PartyRepository.mapOpening,
  );
  const custom = useRecordQuery(
    id === null ? null : MasterRepository.customValuesQuery(id),
    MasterRepository.mapCustomValues,
  );
  // The form is not shown without the opening balance: its field would be empty, and an amount typed there would
  // replace the stored balance.
  const read = allReads(row, opening);
  const party = row.data?.deletedAt ? null : row.data;
  const isLoaded = !read.isLoading && !read.error && !custom.isLoading;
  const form = useMemo(
    () => (party && isLoaded ? partyToForm(party, opening.data, custom.data) : null),
    [party, isLoaded, opening.data, custom.data],
  );
  return { form, read, notFound: id !== null && !row.isLoading && !row.error && !party };
}
