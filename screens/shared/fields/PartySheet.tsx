import { useT } from '@/core/messages/useT';
import { absAmount } from '@/features/shared/values/amounts';
import { SearchField } from '@/ui/fields/SearchField';
import { Sheet } from '@/ui/sheets/Sheet';
import { AmountText } from '@/ui/text/AmountText';
import { NothingToPick } from './NothingToPick';
import { PickRows, type PickRowsProps, useFirstRow } from './PickRows';

interface ListedParty {
  readonly id: string;
  readonly name: string;
  readonly phone: string | null;
  readonly gstin: string | null;
  readonly balanceMinor: bigint;
}

export interface PartySheetProps<Party> extends Pick<PickRowsProps, 'fetching' | 'failed'> {
  readonly title: string;
  readonly search: string;
  readonly onSearch: (text: string) => void;
  readonly rows: readonly Party[];
  readonly onPick: (party: Party) => void;
  readonly onClose: () => void;
}

/** Picks the party of a bill or a payment. It is open for as long as it is drawn. */
export function PartySheet<Party extends ListedParty>(props: PartySheetProps<Party>) {
  const { title, search, onSearch, rows, onPick, onClose, ...read } = props;
  const t = useT();
  const { first, toFirst } = useFirstRow(read.fetching);
  const top = (
    <SearchField
      autoFocus
      placeholder={t('sales_partyPlaceholder')}
      value={search}
      onChangeText={onSearch}
      onSubmitEditing={toFirst}
    />
  );
  const none = rows.length === 0 && !read.fetching && !read.failed?.error;
  const listed = rows.map((party) => ({
    id: party.id,
    title: party.name,
    caption: [party.phone, party.gstin].filter(Boolean).join(' · '),
    right: party.balanceMinor !== 0n && (
      <AmountText value={absAmount(party.balanceMinor)} tone={party.balanceMinor > 0n ? 'receivable' : 'payable'} />
    ),
    onPress() {
      onPick(party);
      onClose();
    },
  }));
  return (
    <Sheet open title={title} top={top} onClose={onClose}>
      {none ? (
        <NothingToPick kind="party" typed={search} onLeave={onClose} />
      ) : (
        <PickRows rows={listed} none={t('parties_noMatches')} first={first} {...read} />
      )}
    </Sheet>
  );
}
