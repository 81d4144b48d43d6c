import { useT } from '@/core/messages/useT';
import { useItemEditor } from '@/features/items/editor/useItemEditor';
import type { ItemEditorTarget } from '@/features/items/editor/useItemForm';
import { type ActionResult, showResult, useAction } from '@/features/shared/editing/useAction';
import { EmptyState } from '@/ui/lists/EmptyState';
import { EditorFrame } from '@/ui/page/EditorFrame';
import { Loading, NotAllowed, ReadFailed } from '@/ui/page/PageStates';
import { UnsavedSheet } from '@/ui/sheets/UnsavedSheet';
import { EditorOverlay } from '../../shared/page/EditorOverlay';
import { SaveButtons } from '../../shared/page/SaveButtons';
import { ItemEditorBody } from './ItemEditorBody';
import type { ItemPartProps } from './ItemFields';

interface ItemEditorProps {
  readonly target: ItemEditorTarget;
  readonly onClose: () => void;
  readonly onSaved?: (id: string) => void;
  readonly onScan?: (code: string) => void;
}

function useAnnouncingEditor({ target, onSaved, ...callbacks }: ItemEditorProps) {
  const t = useT();
  return useItemEditor(target, {
    ...callbacks,
    onSaved(id, andNew) {
      showResult(t, { ok: true, message: andNew ? 'items_savedNext' : 'itemSaved' });
      onSaved?.(id);
    },
  });
}

function Content({ editor }: ItemPartProps) {
  const t = useT();
  const { ready, notFound, read } = editor;
  if (!editor.canWrite) return <NotAllowed onBack={editor.requestClose} />;
  // The form stays when the item is deleted on another device or can't be read again, so that typed values are not
  // lost.
  return (
    <>
      {notFound && <EmptyState icon="inbox" title={t('items_notFound')} body={t('items_notFoundBody')} />}
      {read.error ? <ReadFailed error={read.error} retry={read.retry} /> : !ready && !notFound && <Loading />}
      {ready && <ItemEditorBody key={editor.revision} editor={editor} />}
    </>
  );
}

function EditorLayout({ editor }: ItemPartProps) {
  const t = useT();
  const { run } = useAction((save: () => Promise<ActionResult>) => save());
  const { confirm, saving, isNew } = editor;
  const savable = editor.canWrite && editor.ready && !editor.notFound;
  const newHint = editor.chargesGst ? 'items_editorNewGstHint' : 'items_editorNewHint';
  const footer = savable && (
    <SaveButtons
      isNew={isNew}
      saving={saving}
      onSave={() => run(editor.save)}
      onSaveAndNew={() => run(editor.saveAndNew)}
    />
  );
  return (
    <>
      <EditorFrame
        title={editor.title || t('editItem')}
        subtitle={savable ? (editor.subtitle ?? t(newHint)) : undefined}
        onBack={editor.requestClose}
        busy={saving}
        refusals={editor.refusals}
        footer={footer}
      >
        <Content editor={editor} />
      </EditorFrame>
      <UnsavedSheet
        open={confirm.open}
        name={confirm.name}
        onSave={savable ? () => run(confirm.save) : undefined}
        onDiscard={confirm.discard}
        onKeepEditing={confirm.cancel}
      />
    </>
  );
}

/** The item editor as a page. */
export function ItemEditorScreen(props: ItemEditorProps) {
  return <EditorLayout editor={useAnnouncingEditor(props)} />;
}

/** The item editor over another screen, e.g. over the item list or a bill. */
export function ItemEditorModal(props: ItemEditorProps) {
  const editor = useAnnouncingEditor(props);
  return (
    <EditorOverlay title={editor.title} onClose={editor.requestClose}>
      <EditorLayout editor={editor} />
    </EditorOverlay>
  );
}
