import type { Row } from './database';
import { str, text } from './rowReaders';

const lastCounter = 0xffff;

/**
 * Hybrid logical clock. Stamps the rows that this device writes. A later stamp sorts after an earlier one, even if the
 * device's clock was set back.
 */
export class Hlc {
  readonly deviceId: string;
  /**
   * The first 8 characters of the device id, without hyphens. Every stamp ends with them, so that no two devices write
   * the same stamp.
   */
  readonly device: string;
  readonly clock: () => Date;
  lastMs = 0;
  counter = 0;

  constructor(deviceId: string, clock: () => Date = () => new Date()) {
    this.deviceId = deviceId;
    this.device = deviceId.replaceAll('-', '').padEnd(8, '0').slice(0, 8);
    this.clock = clock;
  }

  next(at: Date = this.clock()): string {
    const ms = at.getTime();
    if (ms > this.lastMs) {
      this.moveTo(ms);
    } else if (this.counter < lastCounter) {
      // The time is not later than that of the last stamp, e.g. in the same millisecond. The counter still makes the
      // new stamp sort later.
      this.counter += 1;
    } else {
      this.moveTo(this.lastMs + 1);
    }
    return `${`${this.lastMs}`.padStart(13, '0')}-${this.counter.toString(16).padStart(4, '0')}-${this.device}`;
  }

  /** Moves the clock forward to the time of `stamp`, if that is later. */
  observe(stamp: string): void {
    const digits = stamp.slice(0, 13);
    const ms = /^[+-]?\d+$/.test(digits) ? Number(digits) : 0;
    if (ms > this.lastMs) this.moveTo(ms);
  }

  /**
   * Makes sure that the next stamp sorts after `stamp`. `observe` alone does not, since it ignores the counter in
   * `stamp`.
   */
  follow(stamp: string): void {
    const last = `${`${this.lastMs}`.padStart(13, '0')}-${this.counter.toString(16).padStart(4, '0')}`;
    if (stamp.slice(0, last.length) > last) this.observe(`${Number(stamp.slice(0, 13)) + 1}`.padStart(13, '0'));
  }

  private moveTo(ms: number) {
    this.lastMs = ms;
    this.counter = 0;
  }
}

/** The columns that nearly every synced table has, as fields. */
export interface RowMeta {
  readonly id: string;
  readonly orgId: string;
  readonly companyId: string;
  readonly hlc: string;
  readonly syncStatus: string;
  readonly createdAt: string;
  readonly updatedAt: string;
  readonly deletedAt: string | null;
}

export function mapMeta(row: Row): RowMeta {
  return {
    id: text(row, 'id'),
    orgId: text(row, 'org_id'),
    companyId: text(row, 'company_id'),
    hlc: text(row, 'hlc'),
    syncStatus: text(row, 'sync_status'),
    createdAt: text(row, 'created_at'),
    updatedAt: text(row, 'updated_at'),
    deletedAt: str(row, 'deleted_at'),
  };
}
