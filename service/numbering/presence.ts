import type { Store } from '../store/store';
import type { SyncedDevice } from '../sync/uploads';
import { speaksFor, type UsedDevice } from './billers';

interface Presence {
  readonly userId: string;
  /** When the device opened its stream. Null once that tells nothing any more. */
  sinceMs: number | null;
  /** Asks the device to open its stream anew. */
  recall(): void;
}

/** Gone with the process, like the streams themselves. */
const present = new WeakMap<Store, Map<string, Presence[]>>();

/** A device that comes back begins at once to send what it has. */
const quietMs = 3000;

const keyOf = ({ companyId, deviceId }: SyncedDevice) => `${companyId} ${deviceId}`;
const presencesOf = (store: Store, device: SyncedDevice) => present.get(store)?.get(keyOf(device)) ?? [];

/** Notes that a device listens to its company. Gives what notes that it has gone. */
export function enter(store: Store, device: UsedDevice, recall: () => void): () => void {
  const devices = present.get(store) ?? new Map<string, Presence[]>();
  present.set(store, devices);
  const presence = { userId: device.userId, sinceMs: Date.now(), recall };
  // Two people may be there under one name, and neither must hide the other.
  const others = () => presencesOf(store, device).filter((one) => one !== presence && one.userId !== device.userId);
  devices.set(keyOf(device), [...others(), presence]);
  return () => {
    const left = presencesOf(store, device).filter((one) => one !== presence);
    if (left.length > 0) devices.set(keyOf(device), left);
    else devices.delete(keyOf(device));
  };
}

/** A device that uploads says by itself when it has sent everything. */
export function noteUpload(store: Store, device: UsedDevice): void {
  for (const presence of presencesOf(store, device)) if (presence.userId === device.userId) presence.sinceMs = null;
}

/** A stream looks open long after its device has lost the network. Only one that is opened after this call counts. */
export function recallDevice(store: Store, device: SyncedDevice): void {
  for (const presence of presencesOf(store, device)) {
    presence.sinceMs = null;
    presence.recall();
  }
}

/** Whether a device has connected since it was last recalled, and had nothing to send, as far as its user can say. */
export function isBackIdle(store: Store, device: SyncedDevice): boolean {
  const now = Date.now();
  return presencesOf(store, device).some(
    ({ userId, sinceMs }) => sinceMs !== null && now - sinceMs >= quietMs && speaksFor(store, { ...device, userId }),
  );
}
