import { AppSchema } from '@/data/schema/schema';
import type { CompanyDatabase, Platform } from '../device/platform';

interface Held {
  close(): Promise<void>;
}

/** Each company's file on this device is held by one at a time: two would write into each other's books. */
export class CompanyFiles {
  private readonly openDatabase: Platform['openDatabase'];
  /** By company, what resolves when its last holder is gone. */
  private readonly held = new Map<string, Promise<void>>();
  private readonly visitors = new Map<string, () => void>();
  private readonly inUse = new Map<string, Promise<CompanyDatabase>>();

  constructor({ openDatabase }: Pick<Platform, 'openDatabase'>) {
    this.openDatabase = openDatabase;
  }

  /** Starts once the former holder has let go of the file. `leave` ends it at any time. */
  private hold<T extends Held>(companyId: string, start: () => Promise<T>) {
    let leave = () => {};
    const left = new Promise<void>((resolve) => {
      leave = resolve;
    });
    const opened = (this.held.get(companyId) ?? Promise.resolve()).then(start);
    const gone = left.then(() => opened).then((holder) => holder.close());
    this.held.set(
      companyId,
      gone.catch(() => undefined),
    );
    return { opened, leave };
  }

  /** For whoever works in the company. A visitor gives way to them. */
  enter<T extends Held & { readonly data: { readonly db: CompanyDatabase } }>(
    companyId: string,
    start: () => Promise<T>,
  ) {
    this.visitors.get(companyId)?.();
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

  /** Does something in a company's books, whether somebody works in them or not. Null when it had to give way. */
  async visit<T>(companyId: string, work: (db: CompanyDatabase) => Promise<T>): Promise<T | null> {
    const inUse = this.inUse.get(companyId);
    if (inUse) return work(await inUse);
    this.visitors.get(companyId)?.();
    const { opened, leave } = this.hold(companyId, async () => {
      const db = await this.openDatabase(companyId, AppSchema);
      await db.init();
      return { db, close: () => db.close() };
    });
    let sendAway = () => {};
    const sentAway = new Promise<null>((resolve) => {
      sendAway = () => resolve(null);
    });
    this.visitors.set(companyId, sendAway);
    try {
      return await Promise.race([opened.then(({ db }) => work(db)), sentAway]);
    } finally {
      if (this.visitors.get(companyId) === sendAway) this.visitors.delete(companyId);
      leave();
    }
  }
}
