import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { Button } from '@/ui/controls/Button';
import { EditorFrame } from '@/ui/page/EditorFrame';
import { Loading, NotAllowed, ReadFailed } from '@/ui/page/PageStates';
import { UnsavedSheet } from '@/ui/sheets/UnsavedSheet';
import { SaveButtons } from '../../shared/page/SaveButtons';
import { PartyNotFound } from '../PartyNotFound';
import { EditorBody } from './EditorBody';
import type { PartOfEditor } from './PartyFields';

function Content({ editor }: PartOfEditor) {
  if (!editor.canSave) return <NotAllowed onBack={editor.requestClose} />;
  if (editor.notFound) return <PartyNotFound />;
  if (editor.ready) return <EditorBody key={editor.revision} editor={editor} />;
  return editor.read.error ? <ReadFailed {...editor.read} /> : <Loading />;
}

export function EditorLayout({ editor }: PartOfEditor) {
  const t = useT();
  const navigate = useNavigate();
  const { saving, confirm } = editor;
  const savable = editor.canSave && editor.ready && !editor.notFound;
  const settings = (
    <Button
      variant="ghost"
      icon="settings"
      accessibilityLabel={t('parties_formSettings')}
      onPress={() => navigate(paths.settingsSection('party'))}
    />
  );
  const footer = savable && (
    <SaveButtons isNew={editor.isNew} saving={saving} onSave={editor.save} onSaveAndNew={editor.saveAndNew} />
  );
  return (
    <>
      <EditorFrame
        title={editor.title || t('parties_edit')}
        subtitle={(editor.title && editor.subtitle) || undefined}
        onBack={editor.requestClose}
        actions={settings}
        footer={footer}
        busy={saving}
        refusals={editor.refusals}
      >
        <Content editor={editor} />
      </EditorFrame>
      <UnsavedSheet
        open={confirm.open}
        name={confirm.name}
        onSave={savable ? confirm.save : undefined}
        onDiscard={confirm.discard}
        onKeepEditing={confirm.cancel}
      />
    </>
  );
}
