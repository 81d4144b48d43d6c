import type { Hlc } from '../store/clock';
import type { CompanyDatabase } from '../store/database';
import { nowIso } from '../store/nowIso';
import { Repository } from '../store/repository';
import type { WriteContext } from './journalWriter';

/** Base class of repositories that write journal entries. Each entry contains the id of its device. */
export abstract class PostingRepository extends Repository {
  protected readonly deviceId: string;

  constructor(db: CompanyDatabase, hlc: Hlc, { deviceId, uuid }: { deviceId: string; uuid?: () => string }) {
    super(db, hlc, uuid);
    this.deviceId = deviceId;
  }

  protected context(now = nowIso()): WriteContext {
    return { uuid: this.uuid, hlc: this.hlc, deviceId: this.deviceId, now };
  }
}
