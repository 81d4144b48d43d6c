/*
 * Shows one party's loyalty account in a sheet, with buttons to step to the previous or next
 * party. The caller owns the choice of party: a step only reports an id through `onMove`, and the
 * sheet follows when `partyId` changes. `Body` reads the account and passes one model to the card
 * and the list, so the available points and the transactions come from the same read. Opening a
 * bill and adjusting points are handed up to the caller.
 */
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { NamedParty } from '@/features/parties/loyalty/useLoyaltyAdjust';
import { type LoyaltyParty, useLoyaltyParty } from '@/features/parties/loyalty/useLoyaltyParty';
import { Button } from '@/ui/controls/Button';
import { SearchField } from '@/ui/fields/SearchField';
import { Card } from '@/ui/page/Card';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { SideBySide } from '@/ui/page/SideBySide';
import { Sheet } from '@/ui/sheets/Sheet';
import { AmountText } from '@/ui/text/AmountText';
import { Fact } from '@/ui/text/Fact';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { balanceTones } from '../Balance';
import { partyRowStyles } from '../rowStyles';
import { LoyaltyTxnLine } from './LoyaltyTxnLine';
import { PointsButtons } from './PointsButtons';

interface LoyaltyPartySheetProps {
  /** Null keeps the sheet closed. */
  readonly partyId: string | null;
  /**
   * Ids of the neighbouring parties, chosen by the caller. Null disables the button for that
   * direction.
   */
  readonly prev: string | null;
  readonly next: string | null;
  /**
   * Receives the id of `prev` or `next`. The caller has to pass it back as `partyId` for the sheet
   * to move.
   */
  readonly onMove: (id: string) => void;
  readonly onClose: () => void;
  readonly canAdjust: boolean;
  /**
   * Gets the party from the model that was read here, not just its id.
   */
  readonly onAdjust: (party: NamedParty) => void;
  /** `docType` is null if the bill is not on this device. */
  readonly onOpenBill: (invoiceId: string, docType: string | null) => void;
}

const cardStyles = themed(({ space }) => ({ card: { gap: space[1], paddingTop: space[1] } }));

/**
 * Shows the party's contact facts, balance and available points. The action buttons take either a
 * function or false, so `canAdjust && …` removes a button instead of disabling it. Points below
 * `0n` get the `lost` style; zero counts as gained.
 */
function PartyCard({ model, canAdjust, onAdjust }: { readonly model: LoyaltyParty } & LoyaltyPartySheetProps) {
  const styles = useStyles(cardStyles);
  const row = useStyles(partyRowStyles);
  const t = useT();
  const { party } = model;
  // A finished read may still have no party. Then only the card is left out, while the search
  // field and the list of `Body` remain.
  if (!party) return null;
  return (
    <Card style={styles.card}>
      <View style={row.line}>
        <Text variant="heading" accessibilityRole="header" aria-level={3} numberOfLines={2} style={row.texts}>
          {party.name}
        </Text>
        <PointsButtons onAdjust={canAdjust && (() => onAdjust(party))} onShare={model.canShare && model.share} />
      </View>
      <Fact label={t('parties_phone')} value={party.phone} />
      <Fact label={t('parties_email')} value={party.email} />
      <Fact label={t('parties_gstin')} value={party.gstin} />
      <Fact label={t('loyalty_colBalance')}>
        <AmountText value={party.balance.value} tone={balanceTones[party.balance.side]} />
        <Text variant="caption">{t(party.balance.label)}</Text>
      </Fact>
      <Fact label={t('loyalty_colAvailable')}>
        <Text style={[row.figure, model.availableC < 0n ? row.lost : row.gained]}>{model.available}</Text>
      </Fact>
    </Card>
  );
}

/**
 * Reads the party and picks what to show. The error comes before the loading check, so a failed
 * read offers its retry even if the model also reports loading.
 */
function Body(props: LoyaltyPartySheetProps) {
  const t = useT();
  const model = useLoyaltyParty(props.partyId);
  // `rows` and `search` together choose the text for an empty list. A search of blanks only is
  // trimmed to nothing and gives "no transactions", not "no matches". Without a party neither text
  // appears.
  const { rows, search } = model;
  if (model.error) return <ReadFailed error={model.error} retry={model.retry} />;
  if (model.isLoading) return <Loading />;
  return (
    <>
      <PartyCard model={model} {...props} />
      <SearchField value={search} onChangeText={model.setSearch} placeholder={t('loyalty_searchTxns')} />
      {rows.length === 0 && model.party && (
        <Text variant="muted">{t(search.trim() ? 'ptx_noMatches' : 'loyalty_noTransactions')}</Text>
      )}
      <View>
        {rows.map((row, index) => (
          <LoyaltyTxnLine
            key={row.key}
            row={row}
            first={index === 0}
            last={index === rows.length - 1}
            onOpenBill={props.onOpenBill}
          />
        ))}
      </View>
    </>
  );
}

/** One party's loyalty points, with the bills and adjustments that changed them. */
export function LoyaltyPartySheet(props: LoyaltyPartySheetProps) {
  // The whole `props` object is kept as well, because `Body` needs the rest of it. The buttons
  // test `prev` and `next` once more on press, which also narrows them to a string for `onMove`.
  const { partyId, prev, next, onMove, onClose } = props;
  const t = useT();
  // In the footer the buttons stay at the same place, whatever the length of the party's list.
  const footer = (
    <SideBySide>
      <Button
        variant="secondary"
        label={t('loyalty_prevParty')}
        disabled={prev === null}
        onPress={() => prev && onMove(prev)}
      />
      <Button
        variant="secondary"
        label={t('loyalty_nextParty')}
        disabled={next === null}
        onPress={() => next && onMove(next)}
      />
    </SideBySide>
  );
  // The key makes React build a new `Body` for each party, so state held by its hooks does not
  // carry over from the last one. The sheet and its footer stay mounted through a step.
  return (
    <Sheet open={partyId !== null} title={t('loyalty_partyTransactions')} onClose={onClose} footer={footer} snackbar>
      <Body key={partyId} {...props} />
    </Sheet>
  );
}
