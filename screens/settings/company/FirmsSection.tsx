import { View } from 'react-native';
import { useFirmSettings } from '@/core/company/firmSettings';
import { useT } from '@/core/messages/useT';
import { useHelpTopics } from '@/core/settings/useHelpTopics';
import { Button } from '@/ui/controls/Button';
import { Touchable } from '@/ui/controls/Touchable';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { OptionBlock } from '@/ui/sheets/OptionBlock';
import { Note } from '@/ui/text/Note';
import { StatusBadge } from '@/ui/text/StatusBadge';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { Divided, Group } from '../blocks/Group';
import { SavingSwitch } from '../blocks/SavingSwitch';
import { SettingRow } from '../blocks/SettingRow';
import { SnackSheet, useNotify, useSnack } from '../blocks/SnackHost';
import { topicTexts } from '../blocks/topicTexts';
import { useSaveNotice } from '../blocks/useSaveNotice';
import { FirmSheet } from './FirmSheet';

type Firms = ReturnType<typeof useFirmSettings>;

const scopes = {
  all: {
    badge: 'firm_allDevices',
    tone: 'primary',
    icon: 'cloud',
    title: 'firm_allMyDevices',
    hint: 'firm_allMyDevicesHint',
  },
  device: {
    badge: 'firm_thisDevice',
    tone: 'warning',
    icon: 'smartphone',
    title: 'firm_justThisDevice',
    hint: 'firm_justThisDeviceHint',
  },
} as const;

const firmStyles = themed(({ colors, fontWeight, radius, space, target }) => ({
  row: { flexDirection: 'row', alignItems: 'center', paddingRight: space[1] },
  pick: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[3],
    minHeight: target.primary,
    paddingHorizontal: space[4],
    paddingVertical: space[3],
  },
  mark: { width: 22, height: 22, borderWidth: 2, borderColor: colors.borderStrong, borderRadius: radius.full },
  marked: { borderWidth: 7, borderColor: colors.primary },
  texts: { flex: 1, gap: space[1] },
  name: { fontWeight: fontWeight.medium },
}));

function FirmRow({ firms, row: { firm, selected, badge } }: { firms: Firms; row: Firms['rows'][number] }) {
  const styles = useStyles(firmStyles);
  const t = useT();
  const snack = useSnack();
  const scope = badge && scopes[badge];
  function pick() {
    if (firms.pick(firm) === 'disabled') snack({ message: t('firm_disabledToast'), tone: 'error' });
  }
  return (
    <View style={styles.row}>
      <Touchable
        framed
        accessibilityRole="radio"
        accessibilityState={{ checked: selected }}
        style={styles.pick}
        onPress={pick}
      >
        <View style={[styles.mark, selected && styles.marked]} />
        <View style={styles.texts}>
          <Text numberOfLines={1} style={styles.name}>
            {firm.name}
          </Text>
          {scope && (
            <StatusBadge
              tone={scope.tone}
              icon={scope.icon}
              label={`${t('firm_badgeDefault')} · ${t(scope.badge)}`.toUpperCase()}
            />
          )}
        </View>
      </Touchable>
      {firms.canManage && (
        <Button
          variant="ghost"
          icon="edit"
          accessibilityLabel={t('firm_editAria', { name: firm.name })}
          onPress={() => firms.editor.openEdit(firm)}
        />
      )}
    </View>
  );
}

function SetDefaultSheet({ firms, firm }: { firms: Firms; firm: NonNullable<Firms['asking']> }) {
  const t = useT();
  const snack = useSnack();
  const notify = useNotify();
  async function choose(scope: keyof typeof scopes) {
    const result = await firms.setDefault(firm, scope);
    if (result.ok) snack({ message: t(result.message, { name: result.name }), tone: 'ok' });
    else notify(result);
  }
  const offered = firms.canManage ? (['all', 'device'] as const) : (['device'] as const);
  return (
    <SnackSheet open title={t('firm_setDefaultTitle', { name: firm.name })} onClose={firms.cancelAsk}>
      <Text variant="muted">{t('firm_setDefaultBody')}</Text>
      {offered.map((scope) => (
        <OptionBlock
          key={scope}
          options={[
            { value: scope, label: t(scopes[scope].title), subtitle: t(scopes[scope].hint), icon: scopes[scope].icon },
          ]}
          row={() => ({ accessibilityRole: 'button', onPress: () => void choose(scope) })}
        />
      ))}
    </SnackSheet>
  );
}

/** The company's firms, and which of them is the default for new bills. */
export function FirmsSection() {
  const t = useT();
  const withNotice = useSaveNotice();
  const firms = useFirmSettings();
  const topics = useHelpTopics();
  const { multiFirm, canManage, companyDefault, rows, editor } = firms;
  if (firms.error) return <ReadFailed {...firms} />;
  if (firms.isLoading || topics.isLoading) return <Loading />;
  const label = t('settings_multiFirm');
  return (
    <>
      <Group>
        <Divided>
          <SettingRow
            label={label}
            {...topicTexts(topics.help('help.general.multi_firm'))}
            control={
              <SavingSwitch
                label={label}
                value={multiFirm}
                disabled={!canManage}
                save={(on) => withNotice(firms.setMultiFirm(on))}
              />
            }
          />
          {rows.map((row) => (
            <FirmRow key={row.firm.id} firms={firms} row={row} />
          ))}
        </Divided>
      </Group>
      {firms.canAdd && <Button icon="plus" label={t('firm_addFirm')} onPress={editor.openCreate} />}
      {!multiFirm && (
        <Note icon="info">
          {companyDefault && rows.length > 1 ? t('firm_offUses', { name: companyDefault.name }) : t('firm_offNote')}
        </Note>
      )}
      {firms.asking && <SetDefaultSheet firms={firms} firm={firms.asking} />}
      {editor.isOpen && <FirmSheet editor={editor} />}
    </>
  );
}
