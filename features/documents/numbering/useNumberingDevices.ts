import { useRef, useState } from 'react';
import { refusedAction, toUserError, type UserError } from '@/core/api/userError';
import { useApi, useObservable } from '@/core/app/accessors';
import { useCompanyScope } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import { type Formatter, type MessageId, useFormatter, type Values } from '@/core/messages/useT';
import { SettingsRepository } from '@/data/company/settingsRepository';
import { InvoiceRepository } from '@/data/documents/invoiceRepository';
import { nowIso } from '@/data/store/nowIso';
import { Perm } from '@/domain/company/permissions';
import { SettingsRegistry } from '@/domain/settings/settingsRegistry';
import { ungrouped } from '../../shared/values/parseAmount';

export const LOST_DEVICE_SKIP_MAX = 10_000;

export interface NumberingDeviceView {
  readonly deviceId: string;
  readonly letter: string;
  readonly thisDevice: boolean;
  /** Whether the device usually continues the shared series when it is offline. */
  readonly main: boolean;
  readonly lastSync: string | null;
  readonly lastBilled: string | null;
  readonly removed: string | null;
  readonly canRemove: boolean;
}

/**
 * The dialog that removes a lost device. It asks whether the device made bills that were never uploaded, and how many
 * numbers such bills may have used (`skip`).
 */
export interface DeviceRemoval {
  readonly letter: string;
  readonly lastSync: string | null;
  readonly skip: string;
  readonly setSkip: (text: string) => void;
  readonly skipValid: boolean;
  readonly busy: boolean;
}

type Removed =
  | { readonly ok: true; readonly message: MessageId; readonly values: Values }
  | { readonly ok: false; readonly error: UserError };

export function parseSkip(text: string): number | null {
  const digits = text.trim();
  return /^\d{1,5}$/.test(digits) && Number(digits) <= LOST_DEVICE_SKIP_MAX ? Number(digits) : null;
}

const inEnglish: Formatter['date'] = (date, options) => new Date(date).toLocaleString('en-IN', options);

export function deviceTime(stored: string | null, format = inEnglish): string | null {
  const time = new Date(stored ?? '');
  if (Number.isNaN(time.getTime())) return null;
  return format(time, { day: 'numeric', month: 'short', hour: 'numeric', minute: '2-digit' });
}

export type NumberingDevices = ReturnType<typeof useNumberingDevices>;

/** The devices that number bills. When a lost device is removed, the numbers that it may have used can be skipped. */
export function useNumberingDevices() {
  const { data, status } = useCompanyScope();
  const { companyId, deviceId } = data;
  const api = useApi();
  const { date } = useFormatter();
  const canManage = useCan(Perm.settingsManage);
  const { connected: online } = useObservable(status);
  const { data: settings } = useRepoQuery(SettingsRepository.allQuery(companyId), SettingsRepository.mapAll);
  const list = useRepoQuery(InvoiceRepository.numberingDevicesQuery(companyId), InvoiceRepository.mapNumberingDevices);
  // The times at which devices were removed on this page, since the synced rows show a removal only after the next
  // sync. The key is the device's letter: a removed device that is used again gets a new letter, and does not count as
  // removed.
  const [removedHere, setRemovedHere] = useState<Readonly<Record<string, string>>>({});
  const [pickedId, setPickedId] = useState<string | null>(null);
  const [skip, setSkip] = useState('');
  const [busy, setBusy] = useState(false);
  const runningRemoval = useRef<Promise<Removed> | null>(null);

  const devices = list.data.map((row): NumberingDeviceView => {
    const removedAt = row.removedAt ?? removedHere[row.letter] ?? null;
    const thisDevice = row.deviceId === deviceId;
    return {
      deviceId: row.deviceId,
      letter: row.letter,
      thisDevice,
      main: row.sole,
      lastSync: deviceTime(row.lastSyncedAt, date),
      lastBilled: deviceTime(row.lastBilledAt, date),
      removed: deviceTime(removedAt, date),
      canRemove: canManage && !removedAt && !thisDevice,
    };
  });
  const picked = devices.find((device) => device.deviceId === pickedId);
  const skipCount = parseSkip(ungrouped(skip));

  async function send(
    { deviceId: id, letter }: NumberingDeviceView,
    madeBills: boolean,
    count: number,
  ): Promise<Removed> {
    setBusy(true);
    try {
      const { skipped } = await api.removeNumberingDevice(companyId, id, {
        madeBills,
        skip: madeBills ? count : undefined,
      });
      setRemovedHere((last) => ({ ...last, [letter]: nowIso() }));
      setPickedId(null);
      if (skipped.length === 0) return { ok: true, message: 'dev_removed', values: {} };
      return { ok: true, message: 'dev_removedSkipped', values: { skip: count } };
    } catch (error) {
      return { ok: false, error: toUserError(error) };
    } finally {
      runningRemoval.current = null;
      setBusy(false);
    }
  }

  const dialog: DeviceRemoval | null = picked
    ? { letter: picked.letter, lastSync: picked.lastSync, skip, setSkip, skipValid: skipCount !== null, busy }
    : null;

  return {
    devices,
    isLoading: list.isLoading,
    error: list.error,
    retry: list.retry,
    online,
    canManage,
    dialog,
    startRemove(id: string) {
      setPickedId(id);
      setSkip(`${SettingsRegistry.intValue(settings, 'numbering.lost_device_skip')}`);
    },
    cancelRemove: () => setPickedId(null),
    /**
     * Removes a lost device. `madeBills` is true if the device may have made bills that were never uploaded. If it was
     * the main device, these bills may have numbers of the shared series. The service then skips as many numbers as the
     * user typed, so that no number is used twice.
     */
    async remove(madeBills: boolean): Promise<Removed> {
      if (!canManage) return refusedAction('err_noPermission');
      if (!picked?.canRemove) return refusedAction('err_unknown');
      const count = madeBills ? skipCount : 0;
      if (count === null) return refusedAction('dev_err_skip');
      // A second tap waits for the running request, and sends no other.
      runningRemoval.current ??= send(picked, madeBills, count);
      return runningRemoval.current;
    },
  };
}
