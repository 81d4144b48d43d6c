/*
 * Shows the search for a party and switches to the form for a new one when the user asks to add
 * it. The caller owns the search text and supplies the matching rows; the only state here is the
 * name to start the new form with. Existing and newly added parties both reach the caller through
 * onPick.
 */
import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import { balanceView } from '@/features/parties/balanceView';
import { type PickedParty, useReadParty } from '@/features/shared/parties/useReadParty';
import { SearchField } from '@/ui/fields/SearchField';
import { Sheet } from '@/ui/sheets/Sheet';
import { Balance } from '../../parties/Balance';
import { AddParty } from './AddOnTheWay';
import { AddNamed, NothingToPick } from './NothingToPick';
import { PickRows, type PickRowsProps, useFirstRow } from './PickRows';

interface PartySheetProps extends Pick<PickRowsProps, 'fetching' | 'failed'> {
  readonly title: string;
  readonly search: string;
  readonly onSearch: (text: string) => void;
  readonly rows: readonly (PickedParty & { readonly balanceMinor: bigint })[];
  readonly onPick: (party: PickedParty) => void;
  readonly onClose: () => void;
  /** Whether a new party is a supplier, as on a purchase. */
  readonly supplier?: boolean;
}

/** Picks the party of a bill or a payment, or adds a new one. Open while mounted. */
export function PartySheet(props: PartySheetProps) {
  const { title, search, onSearch, rows, onPick, onClose, supplier, ...read } = props;
  const t = useT();
  const readParty = useReadParty();
  // Null means that the list is shown. An empty string is a real value that opens the form without
  // a name, as after a search for digits only, so the test below compares with null.
  const [adding, add] = useState<string | null>(null);
  // Returns a handler instead of picking at once, so it can be called while rendering.
  const pick = (party: PickedParty) => () => {
    onPick(party);
    onClose();
  };
  // Two rows are enough to tell whether the match is the only one. A handler is passed on only for
  // a non-blank search with exactly one row, so with two matches, or before anything is typed,
  // there is no party to pick unseen.
  const [topParty, secondParty] = rows;
  const { first, toFirst } = useFirstRow(
    read.fetching,
    search.trim() !== '' && topParty && !secondParty && pick(topParty),
  );

  if (adding !== null) {
    // The form reports just an id, so the party is read back to get the details that onPick needs.
    // If that read fails, nothing is picked.
    const pickNew = async (id: string) => {
      const party = await readParty(id).catch(() => null);
      if (party) onPick(party);
    };
    return <AddParty name={adding} supplier={supplier} onSaved={pickNew} onClose={onClose} />;
  }

  const top = (
    <SearchField
      autoFocus
      placeholder={t('sales_partyPlaceholder')}
      value={search}
      onChangeText={onSearch}
      onSubmitEditing={toFirst}
    />
  );
  // An empty list counts as no result only when no read is running and none has failed. Otherwise
  // PickRows stays in place and receives both states.
  const none = rows.length === 0 && !read.fetching && !read.failed?.error;
  // Missing phone numbers and GSTINs are filtered out before joining, so no separator is left
  // over. A zero balance shows nothing.
  const listed = rows.map((party) => ({
    id: party.id,
    title: party.name,
    caption: [party.phone, party.gstin].filter(Boolean).join(' · '),
    right: party.balanceMinor !== 0n && <Balance balance={balanceView(party.balanceMinor)} />,
    onPress: pick(party),
  }));
  return (
    <Sheet open title={title} top={top} onClose={onClose}>
      {none ? (
        <NothingToPick kind="party" typed={search} onAdd={add} />
      ) : (
        <>
          <PickRows rows={listed} none={t('parties_noMatches')} first={first} {...read} />
          <AddNamed kind="party" typed={search} names={rows.map(({ name }) => name)} onAdd={add} />
        </>
      )}
    </Sheet>
  );
}
