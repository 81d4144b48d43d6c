import { useT } from '@/core/messages/useT';
import { type CashBankTab, cashBankTabs, useCashBankTab } from '@/features/cashbank/cashBankTabs';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { HubTabs } from '@/ui/controls/HubTabs';
import { PageHeader } from '@/ui/page/PageHeader';
import { BanksScreen } from './banks/BanksScreen';
import { ChequesScreen } from './cheques/ChequesScreen';
import { CashInHandScreen } from './transactions/CashInHandScreen';

export interface CashBankHubScreenProps {
  readonly initial?: CashBankTab;
  /** Opens a cash adjustment whenever the cash tab is chosen. */
  readonly adjust?: boolean;
  /** Opens the form for a new account whenever the banks tab is chosen. */
  readonly addBank?: boolean;
  /**
   * Id of a document, a payment or a cheque transfer. If this record has cheques, the cheques tab lists only them at
   * first.
   */
  readonly chequesOf?: string;
}

/** The screen for money, with tabs for bank accounts, cash in hand and cheques. */
export function CashBankHubScreen({ initial, adjust = false, addBank = false, chequesOf }: CashBankHubScreenProps) {
  const t = useT();
  const back = useGoBack();
  const { tab, choose } = useCashBankTab(initial);
  const options = cashBankTabs.map(({ id, label, icon }) => ({ id, label: t(label), icon }));
  const top = (
    <>
      <PageHeader title={t('nav_cashBank')} onBack={back} />
      <HubTabs label={t('nav_cashBank')} value={tab} options={options} onChange={choose} />
    </>
  );
  if (tab === 'cheques') return <ChequesScreen key={chequesOf} top={top} of={chequesOf} />;
  if (tab === 'cash') return <CashInHandScreen top={top} adjustOnOpen={adjust} />;
  return <BanksScreen top={top} addOnOpen={addBank} />;
}
