import type { Store } from '../store/store';
import type { SyncedDevice } from '../sync/uploads';

interface Presence {
  streams: number;
  /** When the device last opened a stream or sent something. */
  busyMs: number;
}

/** Gone with the process, like the streams themselves. */
const present = new WeakMap<Store, Map<string, Presence>>();

/** A device that comes back sends what it has at once, one upload after the other. */
const quietMs = 3000;

function presenceOf(store: Store, { companyId, deviceId }: SyncedDevice): Presence {
  const devices = present.get(store) ?? new Map<string, Presence>();
  present.set(store, devices);
  const key = `${companyId} ${deviceId}`;
  const presence = devices.get(key) ?? { streams: 0, busyMs: 0 };
  devices.set(key, presence);
  return presence;
}

/** Notes that a device listens to its company. Gives what notes that it has gone. */
export function enter(store: Store, device: SyncedDevice): () => void {
  const presence = presenceOf(store, device);
  presence.streams += 1;
  presence.busyMs = Date.now();
  return () => {
    presence.streams -= 1;
  };
}

export function noteUpload(store: Store, device: SyncedDevice): void {
  presenceOf(store, device).busyMs = Date.now();
}

/** Whether a device is connected and, as far as can be seen, has nothing left to send. */
export function isInStep(store: Store, device: SyncedDevice): boolean {
  const { streams, busyMs } = presenceOf(store, device);
  return streams > 0 && Date.now() - busyMs >= quietMs;
}
