import { useT } from '@/core/messages/useT';
import { useInFront } from '@/core/navigation/inFront';
import type { PartyEditorTarget } from '@/features/parties/editor/partyEditorTabs';
import { usePartyEditor } from '@/features/parties/editor/usePartyEditor';
import { showResult } from '@/features/shared/editing/useAction';
import { Dialog } from '@/ui/sheets/Dialog';
import { SlideIn } from '@/ui/sheets/SlideIn';
import { EditorLayout } from './EditorLayout';

export interface PartyEditorProps {
  readonly target: PartyEditorTarget;
  readonly onClose: () => void;
  readonly onSaved?: (id: string) => void;
}

function useTellingEditor({ target, onClose, onSaved }: PartyEditorProps) {
  const t = useT();
  return usePartyEditor(target, {
    onClose,
    onSaved(id, andNew) {
      showResult(t, { ok: true, message: andNew ? 'parties_savedNext' : 'parties_saved' });
      onSaved?.(id);
    },
  });
}

/** The party editor as a page of its own. */
export function PartyEditorScreen(props: PartyEditorProps) {
  return <EditorLayout editor={useTellingEditor(props)} />;
}

const whole = { flex: 1 };

/** The party editor over another screen. It steps aside for a page that it opens, and returns with what was typed. */
export function PartyEditorModal(props: PartyEditorProps) {
  const editor = useTellingEditor(props);
  if (!useInFront()) return null;
  return (
    <Dialog title={editor.title} onClose={editor.requestClose}>
      <SlideIn style={whole}>
        <EditorLayout editor={editor} />
      </SlideIn>
    </Dialog>
  );
}
