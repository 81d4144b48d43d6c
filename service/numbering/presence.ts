import type { Store } from '../store/store';
import type { SyncedDevice } from '../sync/uploads';

interface Presence {
  /** When the device opened its stream. Null once that tells nothing any more. */
  sinceMs: number | null;
  /** Asks the device to open its stream anew. */
  recall(): void;
}

/** Gone with the process, like the streams themselves. */
const present = new WeakMap<Store, Map<string, Presence>>();

/** A device that comes back begins at once to send what it has. */
const quietMs = 3000;

const keyOf = ({ companyId, deviceId }: SyncedDevice) => `${companyId} ${deviceId}`;
const presenceOf = (store: Store, device: SyncedDevice) => present.get(store)?.get(keyOf(device));

/** Notes that a device listens to its company. Gives what notes that it has gone. */
export function enter(store: Store, device: SyncedDevice, recall: () => void): () => void {
  const devices = present.get(store) ?? new Map<string, Presence>();
  present.set(store, devices);
  const presence = { sinceMs: Date.now(), recall };
  devices.set(keyOf(device), presence);
  return () => {
    if (devices.get(keyOf(device)) === presence) devices.delete(keyOf(device));
  };
}

/** A device that uploads says by itself when it has sent everything. */
export function noteUpload(store: Store, device: SyncedDevice): void {
  const presence = presenceOf(store, device);
  if (presence) presence.sinceMs = null;
}

/** A stream looks open long after its device has lost the network. Only one that is opened after this call counts. */
export function recallDevice(store: Store, device: SyncedDevice): void {
  noteUpload(store, device);
  presenceOf(store, device)?.recall();
}

/** Whether a device has connected since it was last recalled, and had nothing to send. */
export function isBackIdle(store: Store, device: SyncedDevice): boolean {
  const sinceMs = presenceOf(store, device)?.sinceMs ?? null;
  return sinceMs !== null && Date.now() - sinceMs >= quietMs;
}
