/*
 * Lists the names the assistant has learned, each with a button that deletes it. The group turns
 * the state of `namesRead` into an error, a loading state, an empty text or the rows, so that one
 * of these shows at a time. A delete goes through the model, and `useSaveNotice` wraps the
 * resulting promise.
 */
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { LearnedNameRow } from '@/features/assistant/settings/learnedNames';
import { Button } from '@/ui/controls/Button';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { Divided, Group, Inset } from '../blocks/Group';
import { useSaveNotice } from '../blocks/useSaveNotice';
import type { AssistantGroupProps } from './PreferenceSwitch';

const nameStyles = themed(({ fontWeight, space }) => ({
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: space[4],
    paddingRight: space[1],
    paddingVertical: space[2],
  },
  texts: { flex: 1 },
  main: { fontWeight: fontWeight.medium },
}));

function NameLine({ name, onDelete }: { readonly name: LearnedNameRow; readonly onDelete: () => void }) {
  const styles = useStyles(nameStyles);
  const t = useT();
  const { phrase, target, kindLabel, hits, lastUsed } = name;
  // Optional facts stay in the list as falsy values and are filtered out before joining. A name
  // with no `lastUsed` therefore gives two facts with one dot between them, not a trailing
  // separator.
  const facts = [
    t(kindLabel),
    t('aiSettings_namesUsed', { hits }),
    lastUsed && t('aiSettings_namesLast', { date: lastUsed }),
  ];
  // A name whose `target` is null still gets a line, with a text in place of the target, so it can
  // still be deleted.
  return (
    <View style={styles.line}>
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.main}>{`“${phrase}” → ${target ?? t('aiSettings_namesMissing')}`}</Text>
        <Text variant="caption" numberOfLines={1}>
          {facts.filter(Boolean).join(' · ')}
        </Text>
      </View>
      <Button
        variant="ghost"
        icon="trash"
        accessibilityLabel={t('aiSettings_deleteName', { phrase })}
        onPress={onDelete}
      />
    </View>
  );
}

export function LearnedNamesGroup({ model }: AssistantGroupProps) {
  const t = useT();
  const withNotice = useSaveNotice();
  const { learnedNames, namesRead } = model;
  // The empty text and the rows both wait for this. Without it, a pending or failed read with an
  // empty list would claim that there are no names.
  const isRead = !namesRead.isLoading && !namesRead.error;
  return (
    <Group title={t('aiSettings_names')}>
      <Divided>
        <Inset>
          <Text variant="caption">{t('aiSettings_namesHelp')}</Text>
          {namesRead.error ? <ReadFailed {...namesRead} /> : namesRead.isLoading && <Loading />}
          {isRead && learnedNames.length === 0 && <Text variant="muted">{t('aiSettings_namesEmpty')}</Text>}
        </Inset>
        {isRead &&
          learnedNames.map((name) => (
            <NameLine key={name.id} name={name} onDelete={() => void withNotice(model.deleteName(name.id))} />
          ))}
      </Divided>
    </Group>
  );
}
