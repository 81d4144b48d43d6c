import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { useSentBack } from '@/core/sync/rejections';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { EmptyState, type EmptyStateProps } from '@/ui/lists/EmptyState';
import { Loading, ReadFailed } from '@/ui/page/PageStates';

/** Stands in for a record that is not on this device. Who saved it a moment ago must not read that others deleted it. */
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
