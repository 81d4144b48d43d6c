import type { Store } from '../store/store';

export const openSharedAddress = (store: Store) =>
  store.migrate('shared_address', [
    `CREATE TABLE shared_address (
      /** The address at which other devices can open the app. No row while only this PC can. */
      origin TEXT NOT NULL
    ) STRICT;`,
  ]);

export function noteSharedAddress(store: Store, origin: string | null): void {
  store.transaction(() => {
    store.run('DELETE FROM shared_address');
    if (origin) store.run('INSERT INTO shared_address VALUES (?)', origin);
  });
}

/**
 * Replaces localhost in a link by the PC's address in the network, because on other devices localhost means the device
 * itself.
 */
export function openableElsewhere(store: Store, address: string): string {
  const shared = store.get<{ origin: string }>('SELECT origin FROM shared_address')?.origin;
  const { hostname, pathname } = new URL(address);
  return shared && ['localhost', '127.0.0.1', '[::1]'].includes(hostname) ? new URL(pathname, shared).href : address;
}
