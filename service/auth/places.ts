import { isHere } from '../http/askerAddress';
import type { Store } from '../store/store';

export const placeTables = [
  `CREATE TABLE places (
    /** The devices and addresses from which a user has signed in. */
    user_id TEXT NOT NULL REFERENCES users (id) ON DELETE CASCADE,
    place TEXT NOT NULL,
    PRIMARY KEY (user_id, place)
  ) STRICT, WITHOUT ROWID;
  INSERT OR IGNORE INTO places SELECT user_id, 'device ' || (device ->> 'device_id') FROM sessions
    WHERE device ->> 'device_id' <> '';`,
];

/** Where a request comes from. A request with a reset code names no device. */
export interface Place {
  readonly address: string;
  readonly deviceId?: string;
}

const namesOf = ({ address, deviceId }: Place) => [
  ...(address ? [`address ${address}`] : []),
  ...(deviceId ? [`device ${deviceId}`] : []),
];

export function rememberPlace(store: Store, userId: string, place: Place): void {
  for (const name of namesOf(place)) store.run('INSERT OR IGNORE INTO places VALUES (?, ?)', userId, name);
}

/**
 * Two keys that stand for a sender. The sender's attempts are counted under `tries`. `queue` names the queue in which
 * the sender's passwords wait to be hashed.
 */
export interface Asker {
  readonly tries: string;
  readonly queue: string;
}

/**
 * Recognises a sender by the devices and addresses from which the user has signed in before. Unknown senders share one
 * limit of attempts for each account, since they could send a new device id with each attempt. Attempts from the
 * service's own PC are counted separately.
 */
export function askerOf(store: Store, email: string, place: Place): Asker {
  const sql = 'SELECT 1 FROM places JOIN users ON users.id = user_id WHERE email = ? AND place = ?';
  const knownPlaces = namesOf(place).filter((name) => store.get(sql, email, name) !== undefined);
  const name = [email, ...knownPlaces].join(' ');
  return { tries: isHere(place.address) ? `${name} here` : name, queue: knownPlaces.length > 0 ? name : place.address };
}
