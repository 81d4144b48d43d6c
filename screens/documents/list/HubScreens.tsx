import type { ReactNode } from 'react';
import { useT } from '@/core/messages/useT';
import { useHubTab } from '@/features/documents/list/hubs';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { HubTabs } from '@/ui/controls/HubTabs';
import { CompanyHeader } from '@/ui/page/CompanyHeader';
import { Page } from '@/ui/page/Page';
import { PageHeader } from '@/ui/page/PageHeader';
import { PaymentsScreen } from '../../payments/list/PaymentsScreen';
import { ExpensesScreen } from '../expenses/ExpensesScreen';
import { SalesScreen } from './SalesScreen';

interface HubProps {
  readonly hub: ReturnType<typeof useHubTab>;
  readonly paymentKind: 'in' | 'out';
  readonly label: string;
  readonly header: ReactNode;
}

function Hub({ hub, paymentKind, label, header }: HubProps) {
  const t = useT();
  const { id, docType } = hub.tab;
  if (!hub.loaded) return <Page header={header} />;
  // Up to three tabs are shown as wide buttons side by side. Icons would make the buttons higher, and leave less room
  // for the list.
  const chips = hub.tabs.length > 3;
  const options = hub.tabs.map((tab) => ({ id: tab.id, label: t(tab.label), icon: chips ? tab.icon : undefined }));
  const top = (
    <>
      {header}
      {options.length > 1 && <HubTabs label={label} value={id} options={options} onChange={hub.choose} />}
    </>
  );
  if (id === 'payments') return <PaymentsScreen top={top} kind={paymentKind} />;
  if (docType === 'expense') return <ExpensesScreen top={top} />;
  // The key resets the screen when another tab is chosen. Otherwise a sheet that is open would stay open.
  return <SalesScreen key={docType} top={top} docType={docType} />;
}

/** The Sales tab, with lists of sales documents and of the payments received. */
export function SalesHubScreen() {
  const t = useT();
  const hub = useHubTab('sales');
  const title = t(hub.tab.id === 'invoices' ? 'sales' : hub.tab.label);
  return <Hub hub={hub} paymentKind="in" label={t('sales')} header={<CompanyHeader title={title} />} />;
}

export function PurchasesHubScreen({ initial }: { readonly initial?: string }) {
  const title = useT()('purchases');
  const hub = useHubTab('purchases', initial);
  return <Hub hub={hub} paymentKind="out" label={title} header={<PageHeader title={title} onBack={useGoBack()} />} />;
}
