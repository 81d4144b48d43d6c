import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import { Button } from '@/ui/controls/Button';
import { OptionPicker } from '@/ui/fields/OptionPicker';
import { GroupNameSheet } from '../groups/GroupNameSheet';
import { type PartOfEditor, PartyFieldFrame } from './PartyFields';

/** Chooses the party's group, or creates a new one. */
export function GroupField({ editor }: PartOfEditor) {
  const t = useT();
  const [newName, setNewName] = useState<string | null>(null);
  const chosen = editor.groups.find(({ id }) => id === editor.values.groupId);

  async function create() {
    if (await editor.createGroup(newName ?? '')) setNewName(null);
  }

  return (
    <>
      <PartyFieldFrame editor={editor} field="groupId">
        <OptionPicker
          label={t('parties_group')}
          options={[
            { value: '', label: t('parties_noGroup') },
            ...editor.groups.map(({ id, name }) => ({ value: id, label: name, icon: 'layers' as const })),
          ]}
          value={chosen?.id ?? ''}
          onPick={(id) => editor.set('groupId', id || null)}
          extra={(close) => (
            <Button
              variant="soft"
              icon="plus"
              label={t('parties_newGroup')}
              onPress={() => {
                close();
                setNewName('');
              }}
            />
          )}
        />
      </PartyFieldFrame>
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
