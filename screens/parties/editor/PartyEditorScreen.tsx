import { useT } from '@/core/messages/useT';
import type { PartyEditorTarget } from '@/features/parties/editor/partyEditorTabs';
import { usePartyEditor } from '@/features/parties/editor/usePartyEditor';
import { showResult } from '@/features/shared/editing/useAction';
import { EditorOverlay } from '../../shared/page/EditorOverlay';
import { EditorLayout } from './EditorLayout';

interface PartyEditorProps {
  readonly target: PartyEditorTarget;
  readonly onClose: () => void;
  readonly onSaved?: (id: string) => void;
}

function useAnnouncingEditor({ target, onClose, onSaved }: PartyEditorProps) {
  const t = useT();
  return usePartyEditor(target, {
    onClose,
    onSaved(id, andNew) {
      showResult(t, { ok: true, message: andNew ? 'parties_savedNext' : 'parties_saved' });
      onSaved?.(id);
    },
  });
}

/** The party editor as a page. */
export function PartyEditorScreen(props: PartyEditorProps) {
  return <EditorLayout editor={useAnnouncingEditor(props)} />;
}

/** The party editor over another screen. */
export function PartyEditorModal(props: PartyEditorProps) {
  const editor = useAnnouncingEditor(props);
  return (
    <EditorOverlay title={editor.title} onClose={editor.requestClose}>
      <EditorLayout editor={editor} />
    </EditorOverlay>
  );
}
