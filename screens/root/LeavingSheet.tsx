import { useSession } from '@/core/app/accessors';
import { useT } from '@/core/messages/useT';
import { useAction } from '@/features/shared/editing/useAction';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';

/**
 * Asks before a user with unsent changes signs out. Mounted once above all pages, since several of them have a sign-out
 * button.
 */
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
