import { usePathname, useRouter } from 'expo-router';
import { useEffect, useSyncExternalStore } from 'react';
import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { useRefusalNews } from '@/core/sync/useRefusalNews';
import { snackbar } from '@/ui/sheets/snackbar';

/**
 * Tells the user in a snackbar when the service has refused one of their changes, whatever page is open. Waits while
 * another message is shown, since that may offer "Undo".
 */
export function RefusalNews() {
  const t = useT();
  const router = useRouter();
  const isInboxOpen = usePathname() === paths.rejections;
  const isBusy = useSyncExternalStore(snackbar.subscribe, snackbar.current) !== null;
  const news = useRefusalNews();
  const text = news?.text;
  // biome-ignore lint/correctness/useExhaustiveDependencies: the text stands for the notices
  useEffect(() => {
    if (!news || (isBusy && !isInboxOpen)) return;
    // If this write fails, the message is only shown again later.
    news.markTold().catch(() => undefined);
    if (isInboxOpen) return;
    const action = { label: t('rej_seeWhy'), icon: 'inbox', onPress: () => router.push(paths.rejections) } as const;
    snackbar.show(news.text, { tone: news.isRefusal ? 'danger' : 'neutral', action });
  }, [text, isBusy, isInboxOpen]);
  return null;
}
