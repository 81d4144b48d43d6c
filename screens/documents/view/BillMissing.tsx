import type { ReadState } from '@/core/company/useRepoQuery';
import { useT } from '@/core/messages/useT';
import { EmptyState } from '@/ui/lists/EmptyState';
import { Loading, ReadFailed } from '@/ui/page/PageStates';

/** Stands in for a document that is still being read, could not be read, or is not there. */
export function BillMissing({ read, onBack }: { readonly read: ReadState; readonly onBack?: () => void }) {
  const t = useT();
  if (read.error) return <ReadFailed error={read.error} retry={read.retry} />;
  if (read.isLoading) return <Loading />;
  const back = onBack && ({ label: t('back'), icon: 'arrow-left', onPress: onBack } as const);
  return <EmptyState icon="inbox" title={t('sales_notFound')} body={t('sales_notFoundBody')} action={back} />;
}
