import { useSession } from '@/core/app/accessors';
import { useT } from '@/core/messages/useT';
import { useAction } from '@/features/shared/editing/useAction';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';

/** Asks whoever signs out before their work has been sent. It stands above all pages, since many of them offer the way out. */
export function LeavingSheet() {
  const t = useT();
  const count = useSession(({ leaving }) => leaving);
  const answer = useAction(useSession(({ answerLeaving }) => answerLeaving));
  if (count === null) return null;
  return (
    <ConfirmSheet
      open
      title={t('leaving_title')}
      body={t('leaving_body', { count })}
      confirmLabel={t('logout')}
      busy={answer.busy}
      onConfirm={() => void answer.run(true)}
      onClose={() => void answer.run(false)}
    />
  );
}
