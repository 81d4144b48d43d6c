import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { useIsRefused } from '@/core/sync/rejections';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { EmptyState, type EmptyStateProps } from '@/ui/lists/EmptyState';
import { Loading, ReadFailed } from '@/ui/page/PageStates';

/**
 * Shown when a record is not on this device. If the service has refused the record, the user gets a link to the reason.
 */
export function RecordGone({ id, ...missing }: EmptyStateProps & { readonly id: string }) {
  const t = useT();
  const navigate = useNavigate();
  const refusal = useIsRefused(id);
  if (refusal.isLoading) return <Loading />;
  if (refusal.error) return <ReadFailed error={refusal.error} retry={refusal.retry} />;
  if (!refusal.data) return <EmptyState {...missing} />;
  const seeReason = { label: t('rej_seeWhy'), onPress: () => navigate(paths.rejections) };
  return <EmptyState icon="undo" title={t('rej_gone')} body={t('rej_goneBody')} action={seeReason} />;
}
