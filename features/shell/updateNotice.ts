import { useState } from 'react';
import { useAppUpdate, usePlatform } from '@/core/app/accessors';
import type { AppUpdateState } from '@/core/app/appUpdate';
import { type Formatter, useFormatter } from '@/core/messages/useT';
import { useProduct } from '@/core/products/productProvider';

const STORE = 'https://play.google.com/';

type Update = Pick<AppUpdateState, 'required' | 'requiredBy' | 'available' | 'latest' | 'downloadUrl'>;

/**
 * Returns the notice for a newer version, or null if there is nothing to show. `dismissed` is the version whose notice
 * the user has closed.
 */
export function updateNotice(update: Update, dismissed: string | null) {
  const { required, requiredBy, available, latest, downloadUrl } = update;
  const urgent = required || requiredBy !== null;
  if (!urgent && (!available || latest === dismissed)) return null;
  // Allows only web links: the URL comes from outside the app, and the device would open a link of any kind.
  const address = downloadUrl !== null && /^https?:\/\//i.test(downloadUrl) ? downloadUrl : null;
  const urgency = required ? 'required' : requiredBy !== null ? 'soon' : 'available';
  return { urgency, address, fromStore: address === null || address.startsWith(STORE) } as const;
}

/** Formats a date. Uses UTC, so that no time zone shifts it to another day. Any other text is returned unchanged. */
function dayOf(text: string, date: Formatter['date']): string {
  const day = new Date(text);
  return Number.isNaN(day.getTime()) ? text : date(day, { day: 'numeric', month: 'short', timeZone: 'UTC' });
}

export type UpdateNotice = NonNullable<ReturnType<typeof useUpdateNotice>>;

export function useUpdateNotice() {
  const { t, date } = useFormatter();
  const { ids } = useProduct();
  const { updater } = usePlatform();
  const update = useAppUpdate((state) => state);
  // Starts as null, so that a newer version without a number (`latest` is null) shows no notice.
  const [dismissed, setDismissed] = useState<string | null>(null);
  const notice = updateNotice(update, dismissed);
  if (!notice) return null;
  const version = update.latest ?? '';
  const texts = {
    required: () => t('upd_required'),
    soon: () => t('upd_countdown', { version, date: dayOf(update.requiredBy ?? '', date) }),
    available: () => t('upd_available', { version }),
  };
  return {
    urgency: notice.urgency,
    text: texts[notice.urgency](),
    address: notice.address,
    storePage: `${STORE}store/apps/details?id=${ids.android}`,
    /** Null if the app cannot install updates itself. */
    install: updater?.install ?? null,
    action: t(notice.fromStore ? 'upd_openStore' : 'upd_download'),
    /** Closes the notice. Null if the update is urgent. */
    later: notice.urgency === 'available' ? () => setDismissed(update.latest) : null,
  };
}
