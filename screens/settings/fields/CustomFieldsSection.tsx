import { useState } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { CustomFieldEntity } from '@/core/settings/customFields';
import { useCustomFieldsSettings } from '@/core/settings/useCustomFieldsSettings';
import { useAction } from '@/features/shared/editing/useAction';
import { Button } from '@/ui/controls/Button';
import { Touchable } from '@/ui/controls/Touchable';
import { EmptyState } from '@/ui/lists/EmptyState';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { Wrap } from '@/ui/page/Wrap';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { StatusBadge } from '@/ui/text/StatusBadge';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { RemoveButton } from '../../shared/lists/RemoveButton';
import { Divided, Group } from '../blocks/Group';
import { IconTile } from '../blocks/IconTile';
import { LockedNote } from '../blocks/LockedNote';
import { useNotify, useSnack } from '../blocks/SnackHost';
import { CustomFieldForm } from './CustomFieldForm';

type FieldList = ReturnType<typeof useCustomFieldsSettings>;

const fieldStyles = themed(({ fontWeight, space }) => ({
  row: { flexDirection: 'row', alignItems: 'center', paddingRight: space[1] },
  open: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[3],
    paddingHorizontal: space[4],
    paddingVertical: space[3],
  },
  texts: { flex: 1, gap: 2 },
  label: { fontWeight: fontWeight.medium },
}));

const filledTexts = { invoice: 'cf_filledInvoice', item: 'cf_filledItem', party: 'cf_filledParty' } as const;

interface FieldEntryProps {
  readonly list: FieldList;
  readonly entity: CustomFieldEntity;
  readonly field: FieldList['fields'][number];
}

function FieldEntry({ list, entity, field }: FieldEntryProps) {
  const styles = useStyles(fieldStyles);
  const t = useT();
  const snack = useSnack();
  const notify = useNotify();
  const kind = list.typeInfo(field.type);
  /** In how many records the field is filled in, while the question about these is open. */
  const [filled, setFilled] = useState<number | null>(null);

  const { run: askOrRemove } = useAction(async () => {
    const count = await list.filledCount(field);
    if (count > 0) setFilled(count);
    else await remove();
  });
  async function remove() {
    setFilled(null);
    const result = await list.remove(field);
    if (!result.ok) return notify(result);
    const action = { label: t('undo'), onPress: () => void result.undo().then(notify) };
    snack({ message: t('cf_deleted', { name: field.label }), tone: 'ok', action });
  }

  return (
    <View style={styles.row}>
      <Touchable
        framed
        accessibilityRole="button"
        disabled={!list.canManage}
        style={styles.open}
        onPress={() => list.openEdit(field)}
      >
        <IconTile icon={kind.icon} />
        <View style={styles.texts}>
          <Text numberOfLines={1} style={styles.label}>
            {field.label}
          </Text>
          <Text variant="caption" numberOfLines={1}>
            {[t(kind.label), field.options.join(', ')].filter(Boolean).join(' · ')}
          </Text>
          <Wrap>
            {field.required && <StatusBadge tone="warning" label={t('cf_badgeRequired')} />}
            {field.showOnPrint && <StatusBadge tone="info" icon="printer" label={t('cf_badgePrint')} />}
          </Wrap>
        </View>
      </Touchable>
      {list.canManage && <RemoveButton label={`${t('delete')} ${field.label}`} onPress={() => void askOrRemove()} />}
      <ConfirmSheet
        open={filled !== null}
        title={t('cf_deleteTitle', { name: field.label })}
        body={t(filledTexts[entity], { count: filled ?? 0 })}
        confirmLabel={t('delete')}
        danger
        onConfirm={() => void remove()}
        onClose={() => setFilled(null)}
      />
    </View>
  );
}

/** The company's custom fields for one kind of record, e.g. for items. */
export function CustomFieldsSection({ entity = 'item' }: { readonly entity?: CustomFieldEntity }) {
  const t = useT();
  const list = useCustomFieldsSettings(entity);
  const { fields, canManage } = list;
  if (list.error) return <ReadFailed {...list} />;
  if (list.isLoading) return <Loading />;
  const add = { label: t('cf_new'), icon: 'plus', onPress: list.openNew } as const;
  return (
    <>
      {!canManage && <LockedNote />}
      {canManage && fields.length > 0 && <Button {...add} />}
      {fields.length === 0 ? (
        <EmptyState
          icon="tags"
          title={t('cf_emptyTitle')}
          body={t(entity === 'party' ? 'cf_emptyBodyParty' : 'cf_emptyBody')}
          action={canManage ? add : undefined}
        />
      ) : (
        <Group>
          <Divided>
            {fields.map((field) => (
              <FieldEntry key={field.id} list={list} entity={entity} field={field} />
            ))}
          </Divided>
        </Group>
      )}
      {list.editor.open && <CustomFieldForm entity={entity} editor={list.editor} types={list.types} />}
    </>
  );
}
