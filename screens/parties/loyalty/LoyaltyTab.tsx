/*
 * Decides whether the loyalty programme can be shown and, if it is active, lists the parties with
 * their points. `useLoyaltyPage` supplies settings, rows, search, totals and permissions, and one
 * page object is passed down to head, list and empty state. A press on a row opens the
 * transactions sheet. The adjust sheet can be opened from a row and from that sheet, and both use
 * the same adjust model.
 */
import { useCallback } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { useLoyaltyAdjust } from '@/features/parties/loyalty/useLoyaltyAdjust';
import { type LoyaltyPage, useLoyaltyPage } from '@/features/parties/loyalty/useLoyaltyPage';
import { documentPath } from '@/features/shared/documents/documentPath';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { Button } from '@/ui/controls/Button';
import { SearchField } from '@/ui/fields/SearchField';
import { EmptyState } from '@/ui/lists/EmptyState';
import { List } from '@/ui/lists/List';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { Text } from '@/ui/text/Text';
import { useStyles } from '@/ui/theme/useStyles';
import { ListHead } from '../../shared/lists/ListHead';
import { partyRowStyles } from '../rowStyles';
import { LoyaltyAdjustSheet } from './LoyaltyAdjustSheet';
import { LoyaltyCards } from './LoyaltyCards';
import { LoyaltyPartySheet } from './LoyaltyPartySheet';
import { LoyaltyRow } from './LoyaltyRow';

interface WithPage {
  readonly page: LoyaltyPage;
}

/**
 * Scrolls with the list as its header. The search text is kept in the page model, not here,
 * because `NoPoints` reads it as well.
 */
function PointsHead({ page }: WithPage) {
  const styles = useStyles(partyRowStyles);
  const t = useT();
  const navigate = useNavigate();
  return (
    <ListHead>
      <View style={styles.line}>
        <Text variant="heading" accessibilityRole="header" aria-level={2} style={styles.texts}>
          {t('loyalty_points')}
        </Text>
        <Button
          variant="ghost"
          icon="settings"
          accessibilityLabel={t('loyalty_settingsTitle')}
          onPress={() => navigate(paths.settingsSection('loyalty'))}
        />
      </View>
      <LoyaltyCards cards={page.cards} />
      <Text variant="label">{t('loyalty_partyDetails')}</Text>
      <SearchField value={page.search} onChangeText={page.setSearch} placeholder={t('loyalty_searchParties')} />
    </ListHead>
  );
}

/**
 * Chooses what stands in place of the rows: an error with retry, loading, no match for the search,
 * or no points at all.
 */
function NoPoints({ page }: WithPage) {
  const t = useT();
  // Trimmed, so a search of blanks counts as no search.
  const q = page.search.trim();
  if (page.error) return <ReadFailed error={page.error} retry={page.retry} />;
  // Without a search, a running fetch still shows loading, so "no points yet" does not appear too
  // early. With a search it does not: for "ram", an empty result and a running fetch, the "no
  // match" text is shown. If the page does not report itself empty, the rows are still to come.
  if (!page.isEmpty || (page.isFetching && q === '')) return <Loading />;
  if (q !== '') return <EmptyState icon="search" title={t('loyalty_noMatch', { q })} />;
  return <EmptyState icon="gift" title={t('loyalty_noPointsYet')} />;
}

/**
 * Mounted only while the programme is active, so the adjust model exists only then. On a page
 * error the list gets a total of 0, and `NoPoints` tests the error first to offer the retry.
 */
function PointsList({ page }: WithPage) {
  const navigate = useNavigate();
  // Shared by the rows and the party sheet. Both call `openFor`, and the one `LoyaltyAdjustSheet`
  // below shows the result.
  const adjust = useLoyaltyAdjust();
  const { transactions, canAdjust, canShare } = page;
  // Taken out of `transactions` so that `openBill` depends on the function alone and not on the
  // object around it. A stable `openBill` matters because it ends up as a prop of the memoized
  // `LoyaltyTxnLine`.
  const { close } = transactions;
  const openBill = useCallback(
    (invoiceId: string, docType: string | null) => {
      // Closes the party sheet before leaving; otherwise its party would still be chosen and the
      // sheet open during the navigation.
      close();
      // A null `docType` is passed on as an empty text. Whenever `documentPath` gives no path, the
      // bill opens in the sale view under the same id.
      navigate(documentPath(docType ?? '', invoiceId) ?? paths.saleView(invoiceId));
    },
    [close, navigate],
  );
  return (
    <>
      <List
        total={page.error ? 0 : page.total}
        rowAt={page.rowAt}
        renderRow={(row, { first, last }) => (
          <LoyaltyRow
            row={row}
            first={first}
            last={last}
            onOpen={() => transactions.open(row.id)}
            onAdjust={canAdjust && (() => adjust.openFor(row))}
            onShare={canShare && (() => page.share(row))}
          />
        )}
        // A fixed key: if it changed with the search, the list would jump to its top at each key typed. On a phone,
        // that would hide the search box behind the keyboard.
        listKey="points"
        onVisible={page.onVisible}
        header={<PointsHead page={page} />}
        empty={<NoPoints page={page} />}
      />
      <LoyaltyPartySheet
        partyId={transactions.partyId}
        prev={transactions.prev}
        next={transactions.next}
        onMove={transactions.open}
        onClose={close}
        canAdjust={canAdjust}
        onAdjust={adjust.openFor}
        onOpenBill={openBill}
      />
      <LoyaltyAdjustSheet a={adjust} />
    </>
  );
}

/** The loyalty points of all parties. While the programme is switched off, the tab explains how to set it up. */
export function LoyaltyTab({ onSetup }: { readonly onSetup: () => void }) {
  const t = useT();
  // Read before anything is decided, since the settings come from the same model as the rows.
  const page = useLoyaltyPage();
  // Error and loading must be ruled out before `active` is read as "switched off"; otherwise the
  // setup text could show while the settings are unknown. Only a user who may set up the programme
  // gets the button; others get a different text and no action.
  if (page.settingsRead.error) return <ReadFailed {...page.settingsRead} />;
  if (page.settingsRead.isLoading) return <Loading />;
  if (page.active) return <PointsList page={page} />;
  return (
    <EmptyState
      icon="gift"
      title={t('loyalty_offTitle')}
      body={t(page.canSetup ? 'loyalty_offBody' : 'loyalty_askOwner')}
      action={page.canSetup ? { label: t('loyalty_setUp'), onPress: onSetup } : undefined}
    />
  );
}
