import { useT } from '@/core/messages/useT';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { Note } from '@/ui/text/Note';

/** On which day money counts that is added to a stored document. */
export function AddedMoneyNote({ added }: { readonly added: DocumentEditor['addedMoney'] }) {
  const t = useT();
  return (
    added && (
      <Note icon="calendar" tone="info">
        {t(added.message, { date: added.date })}
      </Note>
    )
  );
}
