import type { CompanyDatabase } from '@/core/device/platform';
import type { SharedSyncWorker } from './syncWorker';

const lockOf = (companyId: string) => `garvel-open-${companyId}`;

/** Asked of a company that this tab does not have open. */
export async function isOpenElsewhere(companyId: string): Promise<boolean> {
  const { held = [] } = await navigator.locks.query();
  return held.some(({ name }) => name === lockOf(companyId));
}

/**
 * All tabs that have a company open share one sync, and ending it ends it for all of them: the others would send no more
 * bills. So only the last one to leave ends it.
 */
export function shareSync(db: CompanyDatabase, companyId: string, worker: SharedSyncWorker): void {
  const name = lockOf(companyId);
  const connect = db.connect.bind(db);
  const disconnect = db.disconnect.bind(db);
  let leave = () => {};
  let stopLooking = () => {};
  const open = new Promise<void>((resolve) => {
    leave = resolve;
  });
  let left: Promise<void> | undefined;

  db.connect = (connector) =>
    new Promise((resolve, reject) => {
      left = navigator.locks.request(name, { mode: 'shared' }, () => {
        connect(connector).then(resolve, reject);
        stopLooking();
        stopLooking = worker.joinOlder(() => connect(connector));
        return open;
      });
    });
  db.disconnect = async () => {
    leave();
    stopLooking();
    await left;
    await navigator.locks.request(name, { ifAvailable: true }, (alone) => (alone ? disconnect() : undefined));
  };
}
