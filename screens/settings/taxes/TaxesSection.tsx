/*
 * Lists the tax rates and tax groups of the settings page, with buttons to add, edit and delete
 * them. One useTaxSettings result feeds everything here: the rows and buttons call its actions,
 * these set its dialog or confirm value, and that value in turn opens the edit sheet or the delete
 * question. Edits, deletions and saves report their outcome through useSaveNotice.
 */
import { useT } from '@/core/messages/useT';
import { type TaxKind, useTaxSettings } from '@/features/settings/taxes/useTaxSettings';
import { Button } from '@/ui/controls/Button';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { EntryRow } from '../blocks/EntryRow';
import { Divided, Group } from '../blocks/Group';
import { useSaveNotice } from '../blocks/useSaveNotice';
import { TaxSheet } from './TaxSheet';

/**
 * Tabular digits all have the same width, so the percentages line up from row to row.
 */
const taxStyles = themed(({ colors }) => ({
  percent: { fontVariant: ['tabular-nums'] },
  members: { color: colors.primary },
}));

export function TaxesSection() {
  const styles = useStyles(taxStyles);
  const t = useT();
  const withNotice = useSaveNotice();
  const taxes = useTaxSettings();
  // A null confirm means that no deletion is being asked about.
  const { canManage, dialog, confirm, rates, groups } = taxes;
  // The error is tested before the loading state, so a failed read shows its message even if
  // loading is still reported. Both returns come after the hooks, which React needs to run in the
  // same order on every render.
  if (taxes.error) return <ReadFailed {...taxes} />;
  if (taxes.isLoading) return <Loading />;

  // Builds the props that rate rows and group rows have in common. The kind travels with the id
  // because both lists share the same edit and delete functions, which must know which list the id
  // belongs to.
  const actions = (kind: TaxKind, id: string) => ({
    canManage,
    onEdit: () => void withNotice(taxes.openEdit(kind, id)),
    onDelete: () => void withNotice(taxes.askDelete(kind, id)),
  });
  // TaxSheet is mounted only while there is a dialog, but ConfirmSheet stays mounted and is
  // switched by its open flag. It therefore has to render with a null confirm too: the title then
  // falls back to the one for rates, and the body is undefined.
  return (
    <>
      <Group title={t('taxes_rates')}>
        <Divided>
          {rates.map(({ id, name, percent }) => (
            <EntryRow
              key={id}
              name={name}
              right={
                <Text variant="muted" style={styles.percent}>
                  {percent}
                </Text>
              }
              {...actions('rate', id)}
            />
          ))}
        </Divided>
      </Group>
      {canManage && <Button variant="secondary" icon="plus" label={t('taxes_addRate')} onPress={taxes.openAddRate} />}
      <Group title={t('taxes_groups')}>
        <Divided>
          {groups.map(({ id, name, members }) => (
            <EntryRow key={id} name={name} {...actions('group', id)}>
              <Text variant="caption" numberOfLines={2} style={styles.members}>
                {members.map((member) => member.name).join('   ')}
              </Text>
            </EntryRow>
          ))}
        </Divided>
      </Group>
      {canManage && <Button variant="secondary" icon="plus" label={t('taxes_addGroup')} onPress={taxes.openAddGroup} />}
      {dialog && <TaxSheet taxes={taxes} dialog={dialog} />}
      <ConfirmSheet
        danger
        open={confirm !== null}
        title={t(confirm?.kind === 'group' ? 'taxes_deleteGroup' : 'taxes_deleteRate')}
        body={[...rates, ...groups].find(({ id }) => id === confirm?.id)?.name}
        confirmLabel={t('ok')}
        onConfirm={() => void withNotice(taxes.confirmDelete())}
        onClose={taxes.cancelDelete}
      />
    </>
  );
}
