/*
 * Offers the switch for learning and a button that clears what was learned. The switch saves by
 * itself through `PreferenceSwitch`, but clearing takes two steps: the button only opens a sheet,
 * and confirming there calls `clearHabits`.
 */
import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import { Button } from '@/ui/controls/Button';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { Divider, Group } from '../blocks/Group';
import { SettingRow } from '../blocks/SettingRow';
import { useSaveNotice } from '../blocks/useSaveNotice';
import { type AssistantGroupProps, PreferenceSwitch } from './PreferenceSwitch';

export function LearningGroup({ model }: AssistantGroupProps) {
  const t = useT();
  const withNotice = useSaveNotice();
  // Local to this group, since an open question is not part of the settings. The button sets it,
  // and both cancelling and confirming reset it.
  const [asking, setAsking] = useState(false);
  return (
    <Group title={t('aiSettings_learning')}>
      <PreferenceSwitch
        model={model}
        name="learningEnabled"
        label="aiSettings_learning"
        summary="aiSettings_learningHelp"
      />
      <Divider />
      <SettingRow
        stack
        label={t('aiSettings_clear')}
        summary={t('aiSettings_clearHelp')}
        control={
          <Button variant="secondary" icon="trash" label={t('aiSettings_clear')} onPress={() => setAsking(true)} />
        }
      />
      <ConfirmSheet
        danger
        open={asking}
        title={t('aiSettings_clearConfirmTitle')}
        body={t('aiSettings_clearConfirmBody')}
        confirmLabel={t('aiSettings_clearAction')}
        onClose={() => setAsking(false)}
        onConfirm={() => {
          // Closes the sheet before the request starts, so it isn't left open to be confirmed
          // again while clearing is under way.
          setAsking(false);
          void withNotice(model.clearHabits());
        }}
      />
    </Group>
  );
}
