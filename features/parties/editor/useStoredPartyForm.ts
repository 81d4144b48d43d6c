import { useMemo } from 'react';
import { allReads, useRecordQuery } from '@/core/company/useRepoQuery';
import { MasterRepository } from '@/data/items/masterRepository';
import { PartyRepository } from '@/data/parties/partyRepository';
import { partyToForm } from './partyForm';

/** A stored party as a form, once all of it is read. A new party, whose id is null, asks nothing. */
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
  // Without its opening balance a party must not be saved: the blank one would reverse it. Custom values that could not
  // be read are only left out, since a save does not touch them then.
  const read = allReads(row, opening);
  const party = row.data?.deletedAt ? null : row.data;
  const whole = !read.isLoading && !read.error && !custom.isLoading;
  const form = useMemo(
    () => (party && whole ? partyToForm(party, opening.data, custom.data) : null),
    [party, whole, opening.data, custom.data],
  );
  return { form, read, notFound: id !== null && !row.isLoading && !row.error && !party };
}
