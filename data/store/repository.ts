import { v7 } from 'uuid';
import type { Hlc } from './clock';
import type { CompanyDatabase } from './database';
import { nowIso } from './nowIso';

/** Base class of the repositories that write. */
export abstract class Repository {
  protected readonly db: CompanyDatabase;
  protected readonly hlc: Hlc;
  protected readonly uuid: () => string;

  constructor(db: CompanyDatabase, hlc: Hlc, uuid: () => string = v7) {
    this.db = db;
    this.hlc = hlc;
    this.uuid = uuid;
  }

  /**
   * Makes the stamps for the rows of one operation. Call it once for each operation, so that all its rows have the same
   * time.
   */
  protected stamps() {
    return { uuid: this.uuid, hlc: this.hlc, now: nowIso() };
  }
}
