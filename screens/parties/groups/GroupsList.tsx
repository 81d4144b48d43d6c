import { useState } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { type PartyGroups, usePartyGroups } from '@/features/parties/groups/usePartyGroups';
import { Button } from '@/ui/controls/Button';
import { SearchField } from '@/ui/fields/SearchField';
import { EmptyState } from '@/ui/lists/EmptyState';
import { PageBody } from '@/ui/page/PageBody';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { ActionSheet } from '@/ui/sheets/ActionSheet';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { useStyles } from '@/ui/theme/useStyles';
import { NothingMatches } from '../../shared/lists/NothingMatches';
import { partyRowStyles } from '../rowStyles';
import { GroupNameSheet } from './GroupNameSheet';
import { GroupRow } from './GroupRow';

interface WithModel {
  readonly model: PartyGroups;
}

function GroupMenu({ model, id, onClose }: WithModel & { readonly id: string | null; readonly onClose: () => void }) {
  const t = useT();
  const { groups, editor, move, remove } = model;
  const at = groups.findIndex((each) => each.id === id);
  const group = groups[at];
  if (!group) return null;
  const isLast = at === groups.length - 1;
  return (
    <ActionSheet
      open
      title={group.name}
      onClose={onClose}
      actions={[
        { label: t('parties_renameGroup'), icon: 'edit', onPress: () => editor.openRename(group) },
        at > 0 && { label: t('parties_moveUp'), icon: 'arrow-up', onPress: () => void move(group.id, -1) },
        !isLast && { label: t('parties_moveDown'), icon: 'arrow-down', onPress: () => void move(group.id, 1) },
        { label: t('parties_deleteGroup'), icon: 'trash', danger: true, onPress: () => remove.ask(group) },
      ]}
    />
  );
}

function GroupRows({ model, onMenu }: WithModel & { readonly onMenu: (id: string) => void }) {
  const t = useT();
  const { groups, canManage } = model;
  if (model.error) return <ReadFailed error={model.error} retry={model.retry} />;
  if (model.isLoading) return <Loading />;
  if (model.isEmpty) {
    const add = { label: t('parties_newGroup'), icon: 'plus', onPress: model.editor.openNew } as const;
    return (
      <EmptyState
        icon="layers"
        title={t('parties_noGroups')}
        body={t('parties_noGroupsBody')}
        action={canManage ? add : undefined}
      />
    );
  }
  if (groups.length === 0) return <NothingMatches onClear={() => model.setSearch('')} />;
  return (
    <View>
      {groups.map((group, index) => (
        <GroupRow
          key={group.id}
          group={group}
          first={index === 0}
          last={index === groups.length - 1}
          model={model}
          onMenu={canManage ? () => onMenu(group.id) : undefined}
        />
      ))}
    </View>
  );
}

export function GroupsList() {
  const styles = useStyles(partyRowStyles);
  const t = useT();
  const model = usePartyGroups();
  const [menuFor, setMenuFor] = useState<string | null>(null);
  if (!model.enabled)
    return <EmptyState icon="layers" title={t('parties_groupsOff')} body={t('parties_groupsOffBody')} />;

  const { editor, remove } = model;
  return (
    <PageBody>
      <View style={styles.line}>
        <View style={styles.texts}>
          <SearchField value={model.search} onChangeText={model.setSearch} placeholder={t('parties_searchGroups')} />
        </View>
        {model.canManage && <Button icon="plus" label={t('parties_newGroup')} onPress={editor.openNew} />}
      </View>
      <GroupRows model={model} onMenu={setMenuFor} />
      <GroupMenu model={model} id={menuFor} onClose={() => setMenuFor(null)} />
      <GroupNameSheet {...editor} />
      {remove.target && (
        <ConfirmSheet
          open
          danger
          title={t('parties_deleteGroupTitle', { name: remove.target.name })}
          body={t('parties_deleteGroupBody', { count: remove.target.partyCount })}
          confirmLabel={t('parties_deleteGroup')}
          busy={remove.busy}
          onConfirm={() => void remove.confirm()}
          onClose={remove.cancel}
        />
      )}
    </PageBody>
  );
}
