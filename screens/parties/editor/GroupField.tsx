import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import { Button } from '@/ui/controls/Button';
import { PickerField } from '@/ui/fields/PickerField';
import { OptionSheet } from '@/ui/sheets/OptionSheet';
import { GroupNameSheet } from '../groups/GroupNameSheet';
import { type PartOfEditor, PartyFieldFrame } from './PartyFields';

/** Chooses the party's group, or makes one on the spot. */
export function GroupField({ editor }: PartOfEditor) {
  const t = useT();
  const [choosing, setChoosing] = useState(false);
  const [newName, setNewName] = useState<string | null>(null);
  const chosen = editor.groups.find(({ id }) => id === editor.values.groupId);

  function beginNew() {
    setChoosing(false);
    setNewName('');
  }
  async function create() {
    if (await editor.createGroup(newName ?? '')) setNewName(null);
  }

  return (
    <>
      <PartyFieldFrame editor={editor} field="groupId">
        <PickerField
          label={t('parties_group')}
          value={chosen?.name ?? t('parties_noGroup')}
          onPress={() => setChoosing(true)}
        />
      </PartyFieldFrame>
      {choosing && (
        <OptionSheet
          open
          title={t('parties_group')}
          options={[
            { value: '', label: t('parties_noGroup') },
            ...editor.groups.map(({ id, name }) => ({ value: id, label: name, icon: 'layers' as const })),
          ]}
          value={chosen?.id ?? ''}
          onPick={(id) => editor.set('groupId', id || null)}
          onClose={() => setChoosing(false)}
          extra={<Button variant="soft" icon="plus" label={t('parties_newGroup')} onPress={beginNew} />}
        />
      )}
      {newName !== null && (
        <GroupNameSheet
          open
          isNew
          name={newName}
          setName={setNewName}
          busy={editor.creatingGroup}
          save={create}
          close={() => setNewName(null)}
        />
      )}
    </>
  );
}
