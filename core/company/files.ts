import { AppSchema } from '@/data/schema/schema';
import type { CompanyDatabase, Platform } from '../device/platform';

interface Closable {
  close(): Promise<void>;
}

/**
 * Opens the companies' database files on this device, each only once at a time. Otherwise two sessions could write to
 * the same file.
 */
export class CompanyFiles {
  private readonly openDatabase: Platform['openDatabase'];
  /** By company id, a promise that resolves when the file is closed. */
  private readonly closing = new Map<string, Promise<void>>();
  private readonly endVisits = new Map<string, () => void>();
  private readonly inUse = new Map<string, Promise<CompanyDatabase>>();

  constructor({ openDatabase }: Pick<Platform, 'openDatabase'>) {
    this.openDatabase = openDatabase;
  }

  /**
   * Waits until no other code has the company's file open, then calls `start` to open it. The returned `leave` closes
   * the file again.
   */
  private hold<T extends Closable>(companyId: string, start: () => Promise<T>) {
    let leave = () => {};
    const whenLeft = new Promise<void>((resolve) => {
      leave = resolve;
    });
    const opened = (this.closing.get(companyId) ?? Promise.resolve()).then(start);
    const closed = whenLeft.then(() => opened).then((holder) => holder.close());
    this.closing.set(
      companyId,
      closed.catch(() => undefined),
    );
    return { opened, leave };
  }

  /** Opens a company for the user to work in. Ends a running `visit` first. */
  enter<T extends Closable & { readonly data: { readonly db: CompanyDatabase } }>(
    companyId: string,
    start: () => Promise<T>,
  ) {
    this.endVisits.get(companyId)?.();
    const { opened, leave } = this.hold(companyId, start);
    const db = opened.then(({ data }) => data.db);
    db.catch(() => undefined);
    this.inUse.set(companyId, db);
    return {
      opened,
      leave: () => {
        if (this.inUse.get(companyId) === db) this.inUse.delete(companyId);
        leave();
      },
    };
  }

  isInUse(companyId: string): boolean {
    return this.inUse.has(companyId);
  }

  /**
   * Runs `work` on a company's database, even if the company is not open. Resolves to null if the company is opened, or
   * visited again, before `work` is done.
   */
  async visit<T>(companyId: string, work: (db: CompanyDatabase) => Promise<T>): Promise<T | null> {
    const inUse = this.inUse.get(companyId);
    if (inUse) return work(await inUse);
    this.endVisits.get(companyId)?.();
    const { opened, leave } = this.hold(companyId, async () => {
      const db = await this.openDatabase(companyId, AppSchema);
      await db.init();
      return { db, close: () => db.close() };
    });
    let endVisit = () => {};
    const visitEnded = new Promise<null>((resolve) => {
      endVisit = () => resolve(null);
    });
    this.endVisits.set(companyId, endVisit);
    try {
      return await Promise.race([opened.then(({ db }) => work(db)), visitEnded]);
    } finally {
      if (this.endVisits.get(companyId) === endVisit) this.endVisits.delete(companyId);
      leave();
    }
  }
}
