import { useState } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import type { PlainMessageId } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import type { IconName } from '@/core/theme/icons';
import { mapOpenTypes, openTypesQuery } from '@/data/documents/linkedDocuments';
import { Perm } from '@/domain/company/permissions';
import type { DocType } from '@/domain/documents/documentTypes';
import type { DocFamily } from '../../shared/documents/docFamily';
import { useSaleSettings } from '../../shared/documents/saleSettings';

export interface HubTab {
  readonly id: string;
  readonly label: PlainMessageId;
  readonly icon: IconName;
  readonly path: string;
  readonly docType?: DocType;
}

type Tabs = readonly [HubTab, ...HubTab[]];

const hubs: Readonly<Record<DocFamily, Tabs>> = {
  sales: [
    { id: 'invoices', label: 'sales_tabInvoices', icon: 'receipt', path: paths.sales, docType: 'sale' },
    { id: 'estimates', label: 'sales_tabEstimates', icon: 'file-text', path: paths.estimates, docType: 'estimate' },
    { id: 'proforma', label: 'sales_tabProforma', icon: 'file-text', path: paths.proformas, docType: 'proforma' },
    { id: 'payments', label: 'sales_tabPayments', icon: 'wallet', path: paths.payments },
    { id: 'orders', label: 'sales_tabOrders', icon: 'inbox', path: paths.saleOrders, docType: 'sale_order' },
    { id: 'challans', label: 'sales_tabChallans', icon: 'truck', path: paths.challans, docType: 'challan' },
    { id: 'returns', label: 'sales_tabReturns', icon: 'undo', path: paths.creditNotes, docType: 'credit_note' },
  ],
  purchases: [
    { id: 'bills', label: 'purchase_tabBills', icon: 'shopping-cart', path: paths.purchases, docType: 'purchase' },
    { id: 'payments', label: 'purchase_tabPayments', icon: 'wallet', path: paths.paymentsOut },
    { id: 'expenses', label: 'purchase_tabExpenses', icon: 'banknote', path: paths.expenses, docType: 'expense' },
    { id: 'orders', label: 'purchase_tabOrders', icon: 'inbox', path: paths.purchaseOrders, docType: 'purchase_order' },
    { id: 'returns', label: 'purchase_tabReturns', icon: 'undo', path: paths.debitNotes, docType: 'debit_note' },
  ],
};

const tabOf = ([first, ...others]: Tabs, path: string) => (others.find((tab) => path.startsWith(tab.path)) ?? first).id;

export const salesHubTabOf = (path: string): string => tabOf(hubs.sales, path);
export const purchasesHubTabOf = (path: string): string => tabOf(hubs.purchases, path);

/**
 * The tabs that the user may open. The tab of a type that is switched off stays while some of its documents are open,
 * so that they can be billed or cancelled.
 */
function useShownTabs(family: DocFamily) {
  const { companyId } = useCompanyData();
  const { documents, loaded } = useSaleSettings();
  const writesExpenses = useCan(Perm.expensesWrite);
  const off = hubs[family].flatMap(({ docType }) => (docType && documents[docType] === false ? docType : []));
  const open = useRepoQuery(loaded && off.length > 0 ? openTypesQuery(companyId, off) : null, mapOpenTypes);
  const shown = ({ docType }: HubTab) =>
    docType === 'expense' ? writesExpenses : !docType || (documents[docType] ?? true) || open.data.includes(docType);
  return { loaded: loaded && !open.isLoading, tabs: hubs[family].filter(shown) };
}

export const useSalesHub = (path: string) => ({ ...useShownTabs('sales'), current: salesHubTabOf(path) });
export const usePurchasesHub = (path: string) => ({ ...useShownTabs('purchases'), current: purchasesHubTabOf(path) });

/** The tab that was chosen last in each hub, kept until the app is closed. */
const lastChosen = { sales: 'invoices', purchases: 'bills' };

/**
 * The tab that a hub shows: `initial`, or else the tab that was chosen last. If this tab is hidden, the hub's first tab
 * is shown.
 */
export function useHubTab(family: DocFamily, initial?: string) {
  const { loaded, tabs } = useShownTabs(family);
  const [chosen, setChosen] = useState(initial ?? lastChosen[family]);
  return {
    /** False until it is known which tabs to show. */
    loaded,
    tabs,
    tab: tabs.find(({ id }) => id === chosen) ?? hubs[family][0],
    choose(id: string) {
      lastChosen[family] = id;
      setChosen(id);
    },
  };
}
