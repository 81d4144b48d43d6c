import { useState } from 'react';
import { View } from 'react-native';
import { useOneAtATime } from '@/core/forms/oneAtATime';
import { useT } from '@/core/messages/useT';
import type { SaveResult } from '@/core/settings/useSaveFeedback';
import { type PrefixTypeRow, SUGGESTION_HINT } from '@/features/documents/settings/prefixRules';
import { useTransactionPrefixes } from '@/features/documents/settings/useTransactionPrefixes';
import { Button } from '@/ui/controls/Button';
import { Chip } from '@/ui/controls/Chip';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input } from '@/ui/fields/Input';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { Wrap } from '@/ui/page/Wrap';
import { Sheet } from '@/ui/sheets/Sheet';
import { Note } from '@/ui/text/Note';
import { Text } from '@/ui/text/Text';
import { Divided, Group } from '../blocks/Group';
import { SettingRow } from '../blocks/SettingRow';
import { useFailureNotice } from './useFailureNotice';

interface PrefixSheetProps {
  readonly list: ReturnType<typeof useTransactionPrefixes>;
  readonly row: PrefixTypeRow;
  readonly onClose: () => void;
}

const pair = { flexDirection: 'row', alignItems: 'center' } as const;

function PrefixSheet({ list, row, onClose }: PrefixSheetProps) {
  const t = useT();
  const withFailureNotice = useFailureNotice();
  const { busy, run } = useOneAtATime();
  const [typed, setTyped] = useState('');
  const problem = list.validate(row, typed);
  const error = problem && typed.trim() ? t(problem) : undefined;
  const runAndClose = (change: () => Promise<SaveResult>) => () =>
    void run(async () => {
      if (await withFailureNotice(change())) onClose();
    });
  const addTyped = runAndClose(() => list.add(row, typed));
  return (
    <Sheet open snackbar title={t(row.labelId)} busy={busy} onClose={onClose}>
      <Text variant="caption">{t('prefix_typeHelp')}</Text>
      <Wrap>
        <Chip label={t('prefix_none')} on={row.selected === ''} onPress={runAndClose(() => list.select(row, ''))} />
        {row.prefixes.map(({ id, prefix }) => (
          <View key={id} style={pair}>
            <Chip label={prefix} on={row.selected === prefix} onPress={runAndClose(() => list.select(row, prefix))} />
            <Button
              variant="ghost"
              icon="trash"
              accessibilityLabel={t('prefix_delete', { prefix })}
              onPress={runAndClose(() => list.remove(id))}
            />
          </View>
        ))}
      </Wrap>
      {row.suggestions.length > 0 && (
        <Group>
          <Divided>
            {row.suggestions.map(({ value, kind }) => (
              <SettingRow
                key={value}
                label={value}
                summary={t(SUGGESTION_HINT[kind])}
                control={
                  <Button
                    variant="secondary"
                    icon="plus"
                    label={t('prefix_add')}
                    accessibilityLabel={`${t('prefix_add')} ${value}`}
                    onPress={runAndClose(() => list.add(row, value))}
                  />
                }
              />
            ))}
          </Divided>
        </Group>
      )}
      <FieldWithHelp label={t('prefix_own')} help={t('prefix_ownHelp')} error={error}>
        {/* No `maxLength`, which would cut off the prefix unnoticed. A prefix that is too long is refused instead. */}
        <Input
          value={typed}
          autoCapitalize="characters"
          autoCorrect={false}
          invalid={Boolean(error)}
          onChangeText={setTyped}
          onSubmitEditing={() => problem || addTyped()}
        />
      </FieldWithHelp>
      <Button icon="plus" label={t('prefix_add')} disabled={problem !== null} onPress={addTyped} />
    </Sheet>
  );
}

/** The prefixes of document numbers, by type of document. */
export function PrefixesSection() {
  const t = useT();
  const list = useTransactionPrefixes();
  const [openType, setOpenType] = useState<string | null>(null);
  const { firm, rows } = list;
  if (list.error) return <ReadFailed {...list} />;
  if (list.isLoading) return <Loading />;
  const open = rows.find(({ docType }) => docType === openType);
  return (
    <>
      <Note icon="info" tone="info">
        {t('prefixes_intro')}
      </Note>
      {firm.show && (
        <FieldWithHelp label={t('prefixes_firm')} hint={t('prefixes_firmHelp')}>
          <Wrap>
            {firm.options.map(({ id, name }) => (
              <Chip key={id} icon="building" label={name} on={id === firm.id} onPress={() => firm.pick(id)} />
            ))}
          </Wrap>
        </FieldWithHelp>
      )}
      {rows.length > 0 && (
        <Group>
          <Divided>
            {rows.map(({ docType, labelId, selected }) => {
              const shown = selected || t('prefix_none');
              const button = (
                <Button
                  variant="secondary"
                  icon="chevron-down"
                  label={shown}
                  accessibilityLabel={`${t(labelId)}: ${shown}`}
                  disabled={!list.canManage}
                  onPress={() => setOpenType(docType)}
                />
              );
              return <SettingRow key={docType} label={t(labelId)} control={button} />;
            })}
          </Divided>
        </Group>
      )}
      {open && <PrefixSheet list={list} row={open} onClose={() => setOpenType(null)} />}
    </>
  );
}
