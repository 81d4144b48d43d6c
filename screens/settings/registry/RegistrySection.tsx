import type { ReactNode } from 'react';
import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import type { CompositionSwitch } from '@/core/settings/useRegistrySettings';
import { useRegistrySettings } from '@/features/settings/useRegistrySettings';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { Button } from '@/ui/controls/Button';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { SideBySide } from '@/ui/page/SideBySide';
import { Sheet } from '@/ui/sheets/Sheet';
import { Note } from '@/ui/text/Note';
import { Text } from '@/ui/text/Text';
import { Divided, Group } from '../blocks/Group';
import { LockedNote } from '../blocks/LockedNote';
import { SavingSwitch } from '../blocks/SavingSwitch';
import { SettingRow } from '../blocks/SettingRow';
import { topicTexts } from '../blocks/topicTexts';
import { useSaveNotice } from '../blocks/useSaveNotice';
import { TaxesSection } from '../taxes/TaxesSection';
import { SettingControl } from './SettingControl';
import { TallyTest } from './TallyTest';

type Registry = ReturnType<typeof useRegistrySettings>;

interface CompositionRowProps {
  readonly scheme: CompositionSwitch;
  /**
   * True if a note above the rows already says that the user can change only one setting. This row then needs no note
   * about the missing permission.
   */
  readonly explained: boolean;
}

function CompositionRow({ scheme, explained }: CompositionRowProps) {
  const t = useT();
  const withNotice = useSaveNotice();
  const label = t('settings_compositionScheme');
  const disabled = !scheme.canEdit || scheme.busy;
  return (
    <SettingRow
      label={label}
      summary={t('settings_compositionSchemeHelp')}
      disabled={disabled}
      note={scheme.canEdit || explained ? undefined : t('settings_noPermission')}
      control={
        <SavingSwitch label={label} value={scheme.on} disabled={disabled} save={(on) => withNotice(scheme.set(on))} />
      }
    />
  );
}

function OffSheet({ question }: { readonly question: NonNullable<Registry['offConfirm']> }) {
  const t = useT();
  const withNotice = useSaveNotice();
  const footer = (
    <SideBySide>
      <Button variant="secondary" label={t(question.yes)} onPress={() => void withNotice(question.confirm())} />
      <Button variant="danger" label={t(question.no)} onPress={question.cancel} />
    </SideBySide>
  );
  return (
    <Sheet open title={t(question.title)} footer={footer} onClose={question.cancel}>
      <Text>{t(question.body)}</Text>
    </Sheet>
  );
}

interface RegistryGroupProps {
  readonly registry: Registry;
  /** Shows only these settings. */
  readonly keys?: readonly string[];
  readonly title?: string;
  /** Shown above the rows. */
  readonly children?: ReactNode;
}

/**
 * Settings of the registry in one box. A page with several boxes passes the same `registry` to all of them, so that the
 * settings are read only once.
 */
export function RegistryGroup({ registry, keys, title, children }: RegistryGroupProps) {
  const t = useT();
  const withNotice = useSaveNotice();
  const rows = registry.rows.filter(({ key }) => keys?.includes(key) ?? true);
  return (
    <Group title={title}>
      <Divided>
        {children}
        {rows.map((row) => (
          <SettingRow
            key={row.key}
            label={t(row.label)}
            {...topicTexts(registry.help(row.helpKey))}
            depth={row.depth}
            disabled={row.disabled}
            wraps={row.type === 'int'}
            stack={row.type === 'enum' || row.type === 'string'}
            note={row.requiresLabel ? t('settings_requires', { parent: t(row.requiresLabel) }) : undefined}
            control={<SettingControl row={row} save={(value) => withNotice(registry.change(row.key, value))} />}
          />
        ))}
      </Divided>
    </Group>
  );
}

/** Opens the page on which godowns are added, while godowns are switched on. */
function ManageGodowns({ registry }: { readonly registry: Registry }) {
  const t = useT();
  const navigate = useNavigate();
  if (!registry.rows.some(({ key, value }) => key === 'godown.enabled' && value === true)) return null;
  const open = () => navigate(paths.godowns);
  return <Button variant="secondary" icon="warehouse" label={t('godown_manage')} onPress={open} />;
}

function OnlyRowNote({ row }: { readonly row: NonNullable<Registry['onlyRow']> }) {
  const t = useT();
  return <Note icon="lock">{t('settings_onlyRow', { setting: t(row.label) })}</Note>;
}

/** All settings of one group of the registry, or only those in `keys`. */
export function RegistrySection({ group, keys }: { readonly group: string; readonly keys?: readonly string[] }) {
  const registry = useRegistrySettings(group);
  const { composition, offConfirm, onlyRow } = registry;
  if (registry.error) return <ReadFailed {...registry} />;
  if (registry.isLoading) return <Loading />;
  return (
    <>
      {!registry.canManage && (onlyRow ? <OnlyRowNote row={onlyRow} /> : <LockedNote />)}
      <RegistryGroup registry={registry} keys={keys}>
        {composition && <CompositionRow scheme={composition} explained={onlyRow !== null} />}
      </RegistryGroup>
      {group === 'tally' && <TallyTest />}
      {group === 'godown' && <ManageGodowns registry={registry} />}
      {group === 'tax' && !keys && <TaxesSection />}
      {offConfirm && <OffSheet question={offConfirm} />}
    </>
  );
}
