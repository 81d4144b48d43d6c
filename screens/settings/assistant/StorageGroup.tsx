/*
 * Lets an organisation turn storage on or off and choose how long data is kept. `StorageGroup`
 * decides what can be shown, and `StorageRows` holds the controls and needs settings that have
 * been read. Changes go through one `save` helper as partial settings. Turning storage off is the
 * only change that asks for confirmation first.
 */
import { useState } from 'react';
import type { AiSettings } from '@/core/api/assistant';
import { useT } from '@/core/messages/useT';
import type { AssistantSettingsModel } from '@/features/assistant/settings/useAssistantSettings';
import { Segmented } from '@/ui/controls/Segmented';
import { ThemedSwitch } from '@/ui/controls/ThemedSwitch';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { Note } from '@/ui/text/Note';
import { Text } from '@/ui/text/Text';
import { Divided, Group, Inset } from '../blocks/Group';
import { SettingRow } from '../blocks/SettingRow';
import { useSaveNotice } from '../blocks/useSaveNotice';
import { AwaitingService } from './AwaitingService';

interface StorageProps {
  /**
   * Excludes the missing case, so the caller has to check `model.org` before it renders the group.
   */
  readonly org: NonNullable<AssistantSettingsModel['org']>;
}

/**
 * Takes `settings` separately from `org`, so that it is known to be present here and needs no
 * further null checks.
 */
function StorageRows({ org, settings }: StorageProps & { readonly settings: AiSettings }) {
  const t = useT();
  const withNotice = useSaveNotice();
  const [asking, setAsking] = useState(false);
  // Sends only the changed fields, e.g. `{ retentionDays: 30 }`, which leaves `storageEnabled` out
  // of the request.
  const save = (change: Partial<AiSettings>) => void withNotice(org.save(change));
  const on = settings.storageEnabled;

  // Turning on saves at once, while turning off only opens the sheet. `value` stays tied to the
  // settings, so the switch still reads as on while the question is open, and cancelling has
  // nothing to undo. It is disabled during a save so that two changes don't overlap.
  const storage = (
    <ThemedSwitch
      label={t('aiSettings_storage')}
      value={on}
      disabled={org.saving}
      onChange={(wanted) => (wanted ? save({ storageEnabled: true }) : setAsking(true))}
    />
  );
  // Each number of days is both the option's id and part of its label, so the chosen id can be
  // saved as it is: 30 becomes `{ retentionDays: 30 }`. The choice is locked while storage is off,
  // but the current period stays visible.
  const retention = (
    <Segmented
      label={t('aiSettings_keepFor')}
      options={org.retentionOptions.map((n) => ({ id: n, label: t('aiSettings_days', { n }) }))}
      value={settings.retentionDays}
      disabled={org.saving || !on}
      onChange={(retentionDays) => save({ retentionDays })}
    />
  );
  return (
    <>
      <Divided>
        <SettingRow label={t('aiSettings_storage')} summary={t('aiSettings_storageHelp')} control={storage} />
        <SettingRow
          stack
          disabled={!on}
          label={t('aiSettings_keepFor')}
          summary={t('aiSettings_keepForHelp')}
          control={retention}
        />
        <Inset>
          {on ? (
            <Text variant="caption">{t('aiSettings_consent')}</Text>
          ) : (
            <Note icon="info" tone="info">
              {t('aiSettings_offNote')}
            </Note>
          )}
        </Inset>
      </Divided>
      <ConfirmSheet
        danger
        open={asking}
        title={t('aiSettings_offConfirmTitle')}
        body={t('aiSettings_offConfirmBody')}
        confirmLabel={t('aiSettings_turnOff')}
        onClose={() => setAsking(false)}
        onConfirm={() => {
          // Closes the sheet first, then sends the change that the switch held back.
          setAsking(false);
          save({ storageEnabled: false });
        }}
      />
    </>
  );
}

/** Whether the service stores what users say to the assistant, and for how long. Applies to the whole organisation. */
export function StorageGroup({ org }: StorageProps) {
  // The two conditions are independent. Settings that are already present stay on screen when the
  // status is no longer `ready`, with the waiting state below them. Without settings, only the
  // waiting state shows.
  return (
    <Group title={useT()('aiSettings_org')}>
      {org.settings && <StorageRows org={org} settings={org.settings} />}
      {org.status !== 'ready' && (
        <Inset>
          <AwaitingService status={org.status} offlineText="aiSettings_orgNeedsInternet" retry={org.retry} />
        </Inset>
      )}
    </Group>
  );
}
