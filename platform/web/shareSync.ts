import type { CompanyDatabase } from '@/core/device/platform';

const lockOf = (companyId: string) => `garvel-open-${companyId}`;

/** Whether another tab has the company open. Only call this in a tab that does not have the company open itself. */
export async function isOpenElsewhere(companyId: string): Promise<boolean> {
  const { held = [] } = await navigator.locks.query();
  return held.some(({ name }) => name === lockOf(companyId));
}

/**
 * Disconnects the sync client only in the last open tab of a company. The company's tabs can share one sync connection,
 * so the others would otherwise no longer sync.
 */
export function shareSync(db: CompanyDatabase, companyId: string): void {
  const name = lockOf(companyId);
  const connect = db.connect.bind(db);
  const disconnect = db.disconnect.bind(db);
  let release = () => {};
  const open = new Promise<void>((resolve) => {
    release = resolve;
  });
  let released: Promise<void> | undefined;

  db.connect = (connector) =>
    new Promise((resolve, reject) => {
      released = navigator.locks.request(name, { mode: 'shared' }, () => {
        connect(connector).then(resolve, reject);
        return open;
      });
    });
  db.disconnect = async () => {
    release();
    await released;
    await navigator.locks.request(name, { ifAvailable: true }, (lock) => (lock ? disconnect() : undefined));
  };
}
