import type { CompanyDatabase } from '@/core/device/platform';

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
export function shareSync(db: CompanyDatabase, companyId: string): void {
  const name = lockOf(companyId);
  const connect = db.connect.bind(db);
  const disconnect = db.disconnect.bind(db);
  let leave = () => {};
  const open = new Promise<void>((resolve) => {
    leave = resolve;
  });
  let left: Promise<void> | undefined;

  db.connect = (connector) =>
    new Promise((resolve, reject) => {
      left = navigator.locks.request(name, { mode: 'shared' }, () => {
        connect(connector).then(resolve, reject);
        return open;
      });
    });
  db.disconnect = async () => {
    leave();
    await left;
    await navigator.locks.request(name, { ifAvailable: true }, (alone) => (alone ? disconnect() : undefined));
  };
}
