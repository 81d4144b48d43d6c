import { v7 } from 'uuid';
import type { Hlc } from './clock';
import type { CompanyDatabase } from './database';
import { nowIso } from './nowIso';

/** What every repository that also writes is built from. */
export abstract class Repository {
  protected readonly db: CompanyDatabase;
  protected readonly hlc: Hlc;
  protected readonly uuid: () => string;

  constructor(db: CompanyDatabase, hlc: Hlc, uuid: () => string = v7) {
    this.db = db;
    this.hlc = hlc;
    this.uuid = uuid;
  }

  /** For the rows of one operation. */
  protected stamps() {
    return { uuid: this.uuid, hlc: this.hlc, now: nowIso() };
  }
}
