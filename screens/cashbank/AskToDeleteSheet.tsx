import { type PlainMessageId, useT } from '@/core/messages/useT';
import type { CommandResult } from '@/features/shared/editing/saveResult';
import { useAction } from '@/features/shared/editing/useAction';
import { useEndNotes } from '@/features/shared/editing/useEndNotes';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { EndNotes } from '../shared/page/EndNotes';

interface AskToDeleteSheetProps {
  readonly title: PlainMessageId;
  readonly body: PlainMessageId;
  readonly confirm: PlainMessageId;
  readonly deleted: PlainMessageId;
  /** The transfer or bank account to delete. The question names the money that moves with it. */
  readonly recordId?: string | null;
  /** Null keeps the sheet closed. */
  readonly remove: (() => Promise<CommandResult>) | null;
  readonly onClose: () => void;
}

/** Asks before deleting. Closes afterwards, even if deleting failed, and shows the result in a snackbar. */
export function AskToDeleteSheet(props: AskToDeleteSheetProps) {
  const { title, body, confirm, deleted, recordId = null, remove, onClose } = props;
  const t = useT();
  const effects = useEndNotes(recordId);
  const deletion = useAction(async () => {
    const result = await remove?.();
    onClose();
    return result?.ok ? { ok: true, message: deleted } : result;
  });
  return (
    <ConfirmSheet
      open={remove !== null && !effects.isLoading}
      title={t(title)}
      body={t(body)}
      confirmLabel={t(confirm)}
      danger
      busy={deletion.busy}
      onConfirm={() => void deletion.run()}
      onClose={onClose}
    >
      <EndNotes effects={effects} />
    </ConfirmSheet>
  );
}
