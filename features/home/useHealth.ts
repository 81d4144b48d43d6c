import { useObservable, usePlatform } from '@/core/app/accessors';
import { useCompanyScope } from '@/core/company/companyContext';
import { type T, useFormatter } from '@/core/messages/useT';
import type { SyncIndicator } from '@/core/sync/syncIndicator';
import type { IconName } from '@/core/theme/icons';
import { syncLooks } from '@/ui/controls/SyncPill';
import type { Tone } from '@/ui/theme/tones';
import { pendingTone } from './dashboardStats';

export interface HealthRecord {
  readonly id: string;
  readonly label: string;
  readonly value: string;
  readonly tone: Tone;
  readonly icon: IconName;
}

const moment = { day: 'numeric', month: 'short', hour: 'numeric', minute: '2-digit' } as const;

function waitingText({ state, pending, label, error }: SyncIndicator, t: T): string {
  if (error) return '—';
  // With nothing to upload, `syncPending` says that all changes are synced. That is wrong if some were refused.
  return state === 'error' && pending === 0 ? t(label) : t('syncPending', { count: pending });
}

/** Six lines about the state of this device and its sync. */
export function useHealth(sync: SyncIndicator): HealthRecord[] {
  const { t, date } = useFormatter();
  const { appVersion } = usePlatform();
  const { data, status } = useCompanyScope();
  const { connected, lastSyncedAt } = useObservable(status);
  return [
    {
      id: 'connection',
      label: t('dash_connection'),
      value: t(connected ? 'online' : 'offline'),
      tone: connected ? 'success' : 'neutral',
      icon: connected ? 'cloud' : 'cloud-off',
    },
    {
      id: 'sync',
      label: t('dash_waitingToSync'),
      value: waitingText(sync, t),
      tone: sync.error ? 'neutral' : pendingTone(sync),
      icon: syncLooks[sync.state].icon,
    },
    {
      id: 'lastSync',
      label: t('dash_lastSync'),
      value: lastSyncedAt ? date(lastSyncedAt, moment) : t('dash_lastSyncNever'),
      tone: 'neutral',
      icon: 'refresh',
    },
    { id: 'storage', label: t('dash_storage'), value: t('dash_storageValue'), tone: 'success', icon: 'layers' },
    { id: 'device', label: t('dash_device'), value: data.deviceId.slice(0, 8), tone: 'neutral', icon: 'monitor' },
    { id: 'version', label: t('dash_appVersion'), value: appVersion, tone: 'neutral', icon: 'info' },
  ];
}
