import type { RepoQuery } from '@/core/company/useRepoQuery';
import type { T } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import type { SyncIndicator } from '@/core/sync/syncIndicator';
import type { IconName } from '@/core/theme/icons';
import type { LayoutClass } from '@/core/theme/layoutClass';
import { Perm } from '@/domain/company/permissions';
import { fixedString } from '@/domain/money/decimal';
import { Money } from '@/domain/money/money';
import { syncLooks } from '@/ui/controls/SyncPill';
import type { Tone } from '@/ui/theme/tones';

export interface DashboardStat {
  readonly id: string;
  readonly label: string;
  readonly kind: 'money' | 'count';
  readonly icon: IconName;
  readonly tone: Tone;
  /** Undefined while loading. Null if the query failed. */
  readonly value?: string | null;
  readonly caption: string;
  readonly href?: string;
  /**
   * Called before the page at `href` opens. Sets the filters of that page, so that it lists the records behind this
   * figure.
   */
  readonly prepare?: () => void;
}

type Read<Data> = Pick<RepoQuery<Data>, 'data' | 'isLoading' | 'error'>;

export interface DashboardFigures {
  readonly cash: Read<bigint>;
  readonly sales: Read<{ readonly totalMinor: bigint; readonly count: number }>;
  readonly showSalesToday: () => void;
  readonly suppliers: Read<{ readonly toPayMinor: bigint }>;
  readonly lowCount: Read<number>;
  readonly sync: SyncIndicator;
  readonly rejected: { readonly count: number; readonly error: unknown };
}

export const minorToAmount = (minor: bigint, currency = 'INR'): string =>
  fixedString(new Money(minor, currency).amount, 2);

export const statColumns = (layout: LayoutClass): 1 | 2 | 4 =>
  layout === 'expanded' ? 4 : layout === 'medium' ? 2 : 1;

export const pendingTone = ({ state, pending }: SyncIndicator): Tone =>
  state === 'error' ? 'danger' : pending > 0 ? 'pending' : 'success';

/** The figures at the top of the home screen. */
export function dashboardStats(figures: DashboardFigures, can: (permission: string) => boolean, t: T): DashboardStat[] {
  const { cash, sales, suppliers, lowCount, sync, rejected } = figures;
  /**
   * Shows in a figure whether its query is loading or has failed. Otherwise a failed query could show as 0, and in
   * green, as if all was well.
   */
  function withReadState(
    read: { readonly isLoading?: boolean; readonly error: unknown },
    stat: DashboardStat,
  ): DashboardStat {
    if (read.error) return { ...stat, tone: 'neutral', value: null, caption: t('err_localDb') };
    return read.isLoading ? { ...stat, value: undefined } : stat;
  }
  const { toPayMinor } = suppliers.data;
  return [
    withReadState(cash, {
      id: 'cash',
      label: t('dash_cashBank'),
      kind: 'money',
      icon: 'wallet',
      tone: 'primary',
      value: minorToAmount(cash.data),
      caption: t('dash_cashCaption'),
    }),
    withReadState(sales, {
      id: 'salesToday',
      label: t('dash_salesToday'),
      kind: 'money',
      icon: 'receipt',
      tone: 'success',
      value: minorToAmount(sales.data.totalMinor),
      caption: t('dash_salesTodayCaption', { count: sales.data.count }),
      href: can(Perm.salesInvoice) ? paths.sales : undefined,
      prepare: figures.showSalesToday,
    }),
    withReadState(suppliers, {
      id: 'toPay',
      label: t('dash_toPay'),
      kind: 'money',
      icon: 'shopping-cart',
      tone: toPayMinor > 0n ? 'warning' : 'success',
      value: minorToAmount(toPayMinor),
      caption: t('dash_toPayCaption'),
      href: can(Perm.purchasesCreate) ? paths.purchases : undefined,
    }),
    withReadState(lowCount, {
      id: 'lowStock',
      label: t('lowStock'),
      kind: 'count',
      icon: 'boxes',
      tone: lowCount.data > 0 ? 'warning' : 'success',
      value: `${lowCount.data}`,
      caption: t(lowCount.data > 0 ? 'dash_lowStockCaption' : 'dash_lowStockOk'),
      href: paths.items,
    }),
    withReadState(sync, {
      id: 'pending',
      label: t('dash_waitingToSync'),
      kind: 'count',
      icon: syncLooks[sync.state].icon,
      tone: pendingTone(sync),
      value: `${sync.pending}`,
      caption: t(sync.label),
    }),
    withReadState(rejected, {
      id: 'rejections',
      label: t('dash_needAttention'),
      kind: 'count',
      icon: 'inbox',
      tone: rejected.count > 0 ? 'danger' : 'success',
      value: `${rejected.count}`,
      caption: t(rejected.count > 0 ? 'dash_rejectionsSome' : 'dash_rejectionsNone'),
      href: rejected.count > 0 ? paths.rejections : undefined,
    }),
  ];
}
