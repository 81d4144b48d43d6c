import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { useSentBack } from '@/core/sync/rejections';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { EmptyState, type EmptyStateProps } from '@/ui/lists/EmptyState';
import { Loading, ReadFailed } from '@/ui/page/PageStates';

/**
 * Shown when a record is not on this device. If the service has refused the record, it links to the reason: the user
 * who has just saved it must not read that it was deleted.
 */
export function RecordGone({ id, ...missing }: EmptyStateProps & { readonly id: string }) {
  const t = useT();
  const navigate = useNavigate();
  const sentBack = useSentBack(id);
  if (sentBack.isLoading) return <Loading />;
  if (sentBack.error) return <ReadFailed error={sentBack.error} retry={sentBack.retry} />;
  if (!sentBack.data) return <EmptyState {...missing} />;
  const see = { label: t('rej_seeWhy'), onPress: () => navigate(paths.rejections) };
  return <EmptyState icon="undo" title={t('rej_gone')} body={t('rej_goneBody')} action={see} />;
}
