import { type PlainMessageId, useT } from '@/core/messages/useT';
import type { CommandResult } from '@/features/shared/editing/saveResult';
import { useAction } from '@/features/shared/editing/useAction';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';

interface AskToDeleteSheetProps {
  readonly title: PlainMessageId;
  readonly body: PlainMessageId;
  readonly confirm: PlainMessageId;
  readonly deleted: PlainMessageId;
  /** Null keeps the sheet closed. */
  readonly remove: (() => Promise<CommandResult>) | null;
  readonly onClose: () => void;
}

/** Asks before deleting. Closes afterwards, even if deleting failed, and shows the result in a snackbar. */
export function AskToDeleteSheet({ title, body, confirm, deleted, remove, onClose }: AskToDeleteSheetProps) {
  const t = useT();
  const deletion = useAction(async () => {
    const result = await remove?.();
    onClose();
    return result?.ok ? { ok: true, message: deleted } : result;
  });
  return (
    <ConfirmSheet
      open={remove !== null}
      title={t(title)}
      body={t(body)}
      confirmLabel={t(confirm)}
      danger
      busy={deletion.busy}
      onConfirm={() => void deletion.run()}
      onClose={onClose}
    />
  );
}
