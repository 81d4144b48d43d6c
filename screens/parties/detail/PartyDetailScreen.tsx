import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { usePartyDetailTabs } from '@/core/products/contributions';
import { usePartyActions } from '@/features/parties/detail/usePartyActions';
import { usePartyTransactions } from '@/features/parties/detail/usePartyTransactions';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { HubTabs } from '@/ui/controls/HubTabs';
import { Page } from '@/ui/page/Page';
import { PageBody } from '@/ui/page/PageBody';
import { PageHeader } from '@/ui/page/PageHeader';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { LoyaltyAdjustSheet } from '../loyalty/LoyaltyAdjustSheet';
import { PartyNotFound } from '../PartyNotFound';
import { PartyDetailList } from './PartyDetailList';

const DETAILS = 'details';

/** The page of one party. Editions of the app can add tabs to it. */
export function PartyDetailScreen({ id }: { readonly id: string }) {
  const t = useT();
  const goBack = useGoBack(paths.parties);
  const actions = usePartyActions(id, { onDeleted: goBack });
  const list = usePartyTransactions(id);
  const productTabs = usePartyDetailTabs();
  const [tab, setTab] = useState(DETAILS);
  const { party, error, retry, isLoading, adjust } = actions.d;

  function content() {
    if (error) return <ReadFailed error={error} retry={retry} />;
    if (isLoading) return <Loading />;
    if (!party) return <PartyNotFound />;
    const Contributed = productTabs.find((each) => each.id === tab)?.native;
    if (!Contributed) return <PartyDetailList party={party} actions={actions} list={list} />;
    return (
      <PageBody>
        <Contributed partyId={party.id} />
      </PageBody>
    );
  }

  const tabs = [{ id: DETAILS, labelId: 'parties_details' } as const, ...productTabs];
  const header = (
    <>
      <PageHeader title={t('parties')} onBack={goBack} />
      {party && productTabs.length > 0 && (
        <HubTabs
          label={t('parties_details')}
          value={tab}
          options={tabs.map((each) => ({ id: each.id, label: t(each.labelId) }))}
          onChange={setTab}
        />
      )}
    </>
  );
  return (
    <Page header={header}>
      {content()}
      {party && <LoyaltyAdjustSheet a={adjust} />}
    </Page>
  );
}
