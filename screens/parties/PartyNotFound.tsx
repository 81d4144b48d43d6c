import { useT } from '@/core/messages/useT';
import { EmptyState } from '@/ui/lists/EmptyState';

export function PartyNotFound() {
  const t = useT();
  return <EmptyState icon="inbox" title={t('parties_notFound')} body={t('parties_notFoundBody')} />;
}
