import { useT } from '@/core/messages/useT';
import {
  type DeviceRemoval,
  type NumberingDevices,
  type NumberingDeviceView,
  useNumberingDevices,
} from '@/features/documents/numbering/useNumberingDevices';
import { Button } from '@/ui/controls/Button';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { NumberInput } from '@/ui/fields/MoneyInput';
import { EmptyState } from '@/ui/lists/EmptyState';
import { ReadFailed } from '@/ui/page/PageStates';
import { SideBySide } from '@/ui/page/SideBySide';
import { Note } from '@/ui/text/Note';
import { Text } from '@/ui/text/Text';
import { Divided, Group } from '../blocks/Group';
import { SettingRow } from '../blocks/SettingRow';
import { SnackSheet, useSnack } from '../blocks/SnackHost';
import { RegistrySection } from '../registry/RegistrySection';

const numberingKeys = ['numbering.offline_hours', 'numbering.lost_device_skip'];

function DeviceRow({ device, list }: { device: NumberingDeviceView; list: NumberingDevices }) {
  const t = useT();
  const { deviceId, letter, thisDevice, main, lastSync, lastBilled, removed, canRemove } = device;
  const never = t('dev_never');
  const lastUse = `${t('dev_lastSync', { date: lastSync ?? never })} · ${t('dev_lastBilled', { date: lastBilled ?? never })}`;
  return (
    <SettingRow
      label={[t('dev_series', { letter }), thisDevice && t('dev_thisDevice'), main && t('dev_main')]
        .filter(Boolean)
        .join(' · ')}
      summary={removed ? t('dev_removedOn', { date: removed }) : lastUse}
      control={
        canRemove && (
          <Button
            variant="secondary"
            icon="trash"
            label={t('dev_remove')}
            disabled={!list.online}
            onPress={() => list.startRemove(deviceId)}
          />
        )
      }
    />
  );
}

function RemovalSheet({ dialog, list }: { dialog: DeviceRemoval; list: NumberingDevices }) {
  const t = useT();
  const snack = useSnack();
  const { lastSync, skipValid, busy } = dialog;
  async function remove(madeBills: boolean) {
    const result = await list.remove(madeBills);
    if (result.ok) snack({ message: t(result.message, result.values), tone: 'ok' });
    else snack({ message: [t(result.error.message), result.error.detail].filter(Boolean).join(' — '), tone: 'error' });
  }
  const footer = (
    <SideBySide>
      <Button variant="secondary" label={t('dev_no')} disabled={busy} onPress={() => void remove(false)} />
      <Button label={t('dev_notSure')} disabled={busy || !skipValid} onPress={() => void remove(true)} />
    </SideBySide>
  );
  return (
    <SnackSheet open title={t('dev_removeTitle')} footer={footer} busy={busy} onClose={list.cancelRemove}>
      <Note icon="lock" tone="info">
        {t('dev_staysSignedIn', { forgot: t('auth_forgotPassword') })}
      </Note>
      <Text>{lastSync ? t('dev_removeBody', { date: lastSync }) : t('dev_removeBodyNever')}</Text>
      <FieldWithHelp
        label={t('dev_skipLabel')}
        help={t('dev_skipHelp')}
        error={skipValid ? undefined : t('dev_err_skip')}
      >
        <NumberInput inputMode="numeric" value={dialog.skip} invalid={!skipValid} onChangeText={dialog.setSkip} />
      </FieldWithHelp>
    </SnackSheet>
  );
}

/** The company's billing devices, each with the letter of its own number series. A lost device can be removed here. */
export function DevicesSection() {
  const t = useT();
  const list = useNumberingDevices();
  if (list.error) return <ReadFailed {...list} />;
  if (list.isLoading) return null;
  return (
    <>
      <Note icon="info">{t('dev_help')}</Note>
      <RegistrySection group="general" keys={numberingKeys} />
      {!list.online && <Note icon="cloud-off">{t('dev_needsInternet')}</Note>}
      {list.devices.length === 0 ? (
        <EmptyState icon="smartphone" title={t('dev_empty')} />
      ) : (
        <Group title={t('dev_title')}>
          <Divided>
            {list.devices.map((device) => (
              <DeviceRow key={device.deviceId} device={device} list={list} />
            ))}
          </Divided>
        </Group>
      )}
      {list.dialog && <RemovalSheet dialog={list.dialog} list={list} />}
    </>
  );
}
