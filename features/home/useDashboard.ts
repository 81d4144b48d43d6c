import { useMemo } from 'react';
import { useCurrentMembership } from '@/core/app/accessors';
import { useToday } from '@/core/calendar/clock';
import { useCompanyData } from '@/core/company/companyContext';
import { usePermissions } from '@/core/company/permissions';
import { allReads, useRepoQuery } from '@/core/company/useRepoQuery';
import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { useRejectedCount, useSyncIndicator } from '@/core/sync/syncIndicator';
import { useLayoutClass } from '@/core/theme/accessors';
import type { IconName } from '@/core/theme/icons';
import { InvoiceRepository } from '@/data/documents/invoiceRepository';
import type { ItemListRow } from '@/data/items/item';
import { ItemRepository } from '@/data/items/itemRepository';
import { LedgerQueries } from '@/data/ledger/ledgerQueries';
import { PartyRepository } from '@/data/parties/partyRepository';
import { Perm } from '@/domain/company/permissions';
import { salesListCommands } from '../documents/list/listStore';
import { type QtyFormat, useQtyFormat } from '../items/useQtyFormat';
import { useSaleSettings } from '../shared/documents/saleSettings';
import { useOpenNewItemTab, useOpenNewSaleTab } from '../shared/editorTabs/appEditorTabs';
import { dashboardQueries } from './dashboardQueries';
import { dashboardStats, statColumns } from './dashboardStats';
import { useGreeting } from './greeting';
import { useHealth } from './useHealth';

export interface QuickAction {
  readonly id: string;
  readonly label: string;
  readonly description: string;
  readonly icon: IconName;
  readonly tone: 'primary' | 'success' | 'neutral';
  readonly shortcut?: string;
  readonly disabled: boolean;
  readonly href?: string;
  /** Opens the editor as a tab. Absent where editors open as pages. */
  readonly action?: () => void;
}

export interface DashboardLink {
  readonly id: string;
  readonly label: string;
  readonly icon: IconName;
  readonly href: string;
  readonly badge?: number;
}

function lowStockRow({ id, name, sku, stock, minStock, unitCode, unitDecimals }: ItemListRow, fmtQty: QtyFormat) {
  const quantities = { stock: fmtQty(stock, unitDecimals), minStock: fmtQty(minStock, unitDecimals) };
  return { id, name, code: sku, ...quantities, unit: unitCode, href: paths.itemEdit(id) };
}

/** Data of the home screen. The date is updated every minute, because the app may be left open overnight. */
export function useDashboard() {
  const t = useT();
  const layout = useLayoutClass();
  const { can } = usePermissions();
  const { companyId } = useCompanyData();
  const { stock, sellKind } = useSaleSettings();
  const fmtQty = useQtyFormat();
  // A company that sells only services has no stock.
  const keepsStock = stock && sellKind !== 'service';
  const day = useToday();
  const queries = useMemo(() => dashboardQueries(companyId, day), [companyId, day]);
  const cash = useRepoQuery(queries.cash, LedgerQueries.mapBalance);
  const sales = useRepoQuery(queries.sales, InvoiceRepository.mapTotals);
  const suppliers = useRepoQuery(queries.suppliers, PartyRepository.mapTotals);
  const lowCount = useRepoQuery(keepsStock ? queries.lowCount : null, ItemRepository.mapCount);
  const lowItems = useRepoQuery(keepsStock ? queries.lowItems : null, ItemRepository.mapItems);
  const sync = useSyncIndicator();
  const rejected = useRejectedCount();
  const itemTab = useOpenNewItemTab();
  const saleTab = useOpenNewSaleTab();

  const newItem = { href: paths.itemNew, ...(itemTab && { action: () => itemTab('goods') }) };
  const newSale = { href: paths.saleNew, ...(saleTab && { action: () => saleTab('sale') }) };
  const sale = { id: 'sale.new', label: t('sc_newSale'), icon: 'receipt' } as const;
  const actions: QuickAction[] = [
    {
      id: 'item.new',
      label: t('newItem'),
      description: t('dash_newItemHelp'),
      icon: 'plus',
      tone: 'primary',
      shortcut: 'record.new',
      disabled: false,
      ...newItem,
    },
    can(Perm.salesInvoice)
      ? {
          ...sale,
          // The text for phones does not mention the F2 key.
          description: t(layout === 'compact' ? 'dash_newSaleHelpPhone' : 'dash_newSaleHelp'),
          tone: 'success',
          shortcut: 'sale.new',
          disabled: false,
          ...newSale,
        }
      : { ...sale, description: t('err_noPermission'), tone: 'neutral', disabled: true },
  ];
  const links: DashboardLink[] = [
    { id: 'items', label: t('items'), icon: 'package', href: paths.items },
    {
      id: 'rejections',
      label: t('rejections'),
      icon: 'inbox',
      href: paths.rejections,
      badge: rejected.count || undefined,
    },
    { id: 'settings', label: t('settings'), icon: 'settings', href: paths.settings },
    { id: 'companies', label: t('switchCompany'), icon: 'building', href: paths.companies },
  ];
  // The counts of pending uploads and refused changes have no loading state: they are shown as 0 until they are known.
  const counts = [sync, rejected].map(({ error, retry }) => ({ isLoading: false, error, retry }));
  const rows = lowItems.data.map((item) => lowStockRow(item, fmtQty));
  const showSalesToday = () => salesListCommands.showToday(companyId);
  const figures = { cash, sales, showSalesToday, suppliers, lowCount, sync, rejected };
  return {
    ...useGreeting(),
    companyName: useCurrentMembership()?.companyName ?? '',
    stats: dashboardStats(figures, can, t).filter(({ id }) => keepsStock || id !== 'lowStock'),
    statColumns: statColumns(layout),
    actions,
    links,
    lowStock: {
      shown: keepsStock,
      rows,
      total: lowCount.data,
      more: Math.max(0, lowCount.data - rows.length),
      ...allReads(lowItems, lowCount),
    },
    health: useHealth(sync),
    sync: { state: sync.state, pending: sync.pending, label: t(sync.label) },
    shortcuts: [{ id: 'record.new', ...newItem }],
    layout,
    reads: allReads(cash, sales, suppliers, lowCount, lowItems, ...counts),
  };
}

export type DashboardModel = ReturnType<typeof useDashboard>;
