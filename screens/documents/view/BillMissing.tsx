import type { ReadState } from '@/core/company/useRepoQuery';
import { useT } from '@/core/messages/useT';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { RecordGone } from '../../shared/page/RecordGone';

interface BillMissingProps {
  readonly id: string;
  readonly read: ReadState;
  readonly onBack?: () => void;
}

/** Shown in place of a document that is loading, can't be read or does not exist. */
export function BillMissing({ id, read, onBack }: BillMissingProps) {
  const t = useT();
  if (read.error) return <ReadFailed error={read.error} retry={read.retry} />;
  if (read.isLoading) return <Loading />;
  const back = onBack && ({ label: t('back'), icon: 'arrow-left', onPress: onBack } as const);
  return <RecordGone id={id} icon="inbox" title={t('sales_notFound')} body={t('sales_notFoundBody')} action={back} />;
}
