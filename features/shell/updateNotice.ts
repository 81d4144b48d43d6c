import { useState } from 'react';
import { useAppUpdate, usePlatform } from '@/core/app/accessors';
import type { AppUpdateState } from '@/core/app/appUpdate';
import { type Formatter, useFormatter } from '@/core/messages/useT';
import { useProduct } from '@/core/products/productProvider';

const STORE = 'https://play.google.com/';

type Update = Pick<AppUpdateState, 'required' | 'requiredBy' | 'available' | 'latest' | 'downloadUrl'>;

/** What to say of a newer version; null for nothing. `dismissed` is the version that the user wants to hear no more of. */
export function updateNotice(update: Update, dismissed: string | null) {
  const { required, requiredBy, available, latest, downloadUrl } = update;
  const urgent = required || requiredBy !== null;
  if (!urgent && (!available || latest === dismissed)) return null;
  // The address comes from outside, and the device would follow any kind of link.
  const address = downloadUrl !== null && /^https?:\/\//i.test(downloadUrl) ? downloadUrl : null;
  const urgency = required ? 'required' : requiredBy !== null ? 'soon' : 'available';
  return { urgency, address, fromStore: address === null || address.startsWith(STORE) } as const;
}

/** A day of the calendar, which no time zone may shift. What is no date is shown as it came. */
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
  // Null from the start: a newer version without a number counts as heard of.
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
    /** Null where another program brings the update. */
    install: updater?.install ?? null,
    action: t(notice.fromStore ? 'upd_openStore' : 'upd_download'),
    /** Only an update that can wait may be put off. */
    later: notice.urgency === 'available' ? () => setDismissed(update.latest) : null,
  };
}
