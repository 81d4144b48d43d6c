import { useT } from '@/core/messages/useT';
import { Wrap } from '@/ui/page/Wrap';
import { StatusBadge } from '@/ui/text/StatusBadge';

export function ExpiredBadge() {
  const t = useT();
  return (
    <Wrap>
      <StatusBadge tone="danger" icon="alert" label={t('bs_expired')} />
    </Wrap>
  );
}
