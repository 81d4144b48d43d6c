import type { Hlc } from '../store/clock';
import type { CompanyDatabase } from '../store/database';
import { nowIso } from '../store/nowIso';
import { Repository } from '../store/repository';
import type { WriteContext } from './journalWriter';

/** A repository that writes journal entries, which name their device. */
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
