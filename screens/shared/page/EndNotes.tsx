import type { EndNotesRead } from '@/features/shared/editing/useEndNotes';
import { ReadFailed } from '@/ui/page/PageStates';
import { Note } from '@/ui/text/Note';

/** In the question before a record is cancelled or deleted: the money, bills and points that change with it. */
export function EndNotes({ effects: { notes, error, retry } }: { readonly effects: EndNotesRead }) {
  if (error) return <ReadFailed error={error} retry={retry} />;
  return notes.map(({ icon, text }) => (
    <Note key={text} icon={icon}>
      {text}
    </Note>
  ));
}
