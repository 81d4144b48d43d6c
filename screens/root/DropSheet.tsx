import { useObservable } from '@/core/app/accessors';
import { useT } from '@/core/messages/useT';
import { dropQuestion } from '@/core/navigation/leaveQuestions';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';

/** Asks about unsaved changes before all pages are closed at once, e.g. to switch the company. */
export function DropSheet() {
  const t = useT();
  const question = useObservable(dropQuestion);
  return (
    <ConfirmSheet
      danger
      open={question !== null}
      title={t('drop_title')}
      body={t('quit_unsavedForms', { count: question?.forms ?? 1 })}
      confirmLabel={t('discard')}
      onConfirm={() => question?.answer(true)}
      onClose={() => question?.answer(false)}
    />
  );
}
