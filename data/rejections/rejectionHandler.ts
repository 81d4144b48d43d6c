import { Hlc } from '../store/clock';
import type { CompanyDatabase, DbTransaction, Row } from '../store/database';
import { nowIso } from '../store/nowIso';
import { int, str, text } from '../store/rowReaders';
import { type SqlQuery, sql } from '../store/sql';
import { watchQuery } from '../store/watchQuery';
import { rollBackBillLink, rollBackChange, rollBackDocument, rollBackDocumentLink } from './documents';
import { joinReason } from './kept';
import { rollBackPartyOpening, rollBackPayment, rollBackTransfer } from './money';
import { readRecord } from './noticeContents';
import { removeNoticesOfDrafts, resolveNotice } from './notices';
import { isChangeRejection, nameFromPayload } from './payload';
import { OTHER_RECORD, type RejectionReason } from './reasons';
import { addNotice, type RollBack, removeEntries } from './rollBack';
import { rollBackStockEvent, rollBackStockTransfer } from './stock';

interface HandlerOptions {
  readonly db: CompanyDatabase;
  readonly deviceId: string;
  readonly hlc?: Hlc;
  readonly onError?: (error: unknown) => void;
}

/** A refusal for one of these reasons can also contain the next free number of the series. */
const numberingReasons: readonly string[] = [
  'duplicate_number',
  'series_mismatch',
  'firm_mismatch',
  'number_not_issued',
  'device_removed',
] satisfies readonly RejectionReason[];

function logFailure(error: unknown) {
  console.error('[garvel/data] rejection rollback failed', error);
}

/**
 * For records without postings. The sync client has restored the server's rows already, so only the notice is missing.
 */
const addNoticeOnly: RollBack = (tx, rejection, _id, now) => {
  const subject = { id: text(rejection, 'id'), companyId: text(rejection, 'company_id'), docType: OTHER_RECORD };
  return addNotice(tx, rejection, { ...subject, number: nameFromPayload(str(rejection, 'payload')), payload: {} }, now);
};

/**
 * The functions that undo a refused change, by its kind. Documents are not listed here: `undo` recognizes them itself.
 */
const rollBacks: ReadonlyMap<unknown, RollBack> = new Map<string, RollBack>([
  ['bill_link', rollBackBillLink],
  ['document_link', rollBackDocumentLink],
  // Adds no notice, since the bill that used the advance has one.
  ['advance_writeback', (tx, _rejection, id) => removeEntries(tx, sql`source_id = ${id}`, 'pending')],
  ['stock_event', rollBackStockEvent],
  ['party_opening', rollBackPartyOpening],
  ['payment_in', rollBackPayment],
  ['payment_out', rollBackPayment],
  ['cash_transfer', rollBackTransfer],
  ['stock_transfer', rollBackStockTransfer],
  [OTHER_RECORD, addNoticeOnly],
]);

/** Undoes refused changes on this device, and adds a notice for the user. */
export class RejectionHandler {
  private readonly db: CompanyDatabase;
  private readonly deviceId: string;
  private readonly hlc: Hlc;
  private readonly onError: (error: unknown) => void;
  private unwatch: (() => void) | null = null;
  private work: Promise<void> = Promise.resolve();
  /**
   * Ids of the rejections that wait or are being handled. If the watched query delivers them again, they are not queued
   * twice.
   */
  private readonly queued = new Set<string>();

  constructor({ db, deviceId, hlc = new Hlc(deviceId), onError = logFailure }: HandlerOptions) {
    this.db = db;
    this.deviceId = deviceId;
    this.hlc = hlc;
    this.onError = onError;
  }

  static pendingQuery(deviceId: string): SqlQuery {
    return {
      sql: `SELECT s.* FROM sync_rejections s LEFT JOIN local_rejections_handled h ON h.id = s.id
        WHERE s.device_id = ? AND h.id IS NULL ORDER BY s.created_at, s.id`,
      params: [deviceId],
    };
  }

  start(): void {
    this.work = this.work.then(() => removeNoticesOfDrafts(this.db, this.hlc)).catch(this.onError);
    const query = RejectionHandler.pendingQuery(this.deviceId);
    this.unwatch ??= watchQuery(this.db, query, (rows) => rows, this.enqueue, this.onError);
  }

  /** Resolves once all current work is done. */
  async stop(): Promise<void> {
    this.unwatch?.();
    this.unwatch = null;
    await this.work;
  }

  private readonly enqueue = (rejections: readonly Row[]) => {
    for (const rejection of rejections) {
      const id = text(rejection, 'id');
      if (this.queued.has(id)) continue;
      this.queued.add(id);
      this.work = this.work
        .then(() => this.handle(rejection))
        .catch(this.onError)
        .finally(() => this.queued.delete(id));
    }
  };

  /** Undoes a refused change, adds the notice and marks the rejection as handled, all in one transaction. */
  async handle(rejection: Row): Promise<void> {
    const now = nowIso();
    const rejectionId = text(rejection, 'id');
    await this.db.writeTransaction(async (tx) => {
      if (await tx.getOptional('SELECT 1 FROM local_rejections_handled WHERE id = ?', [rejectionId])) return;
      await this.undo(tx, rejection, now);
      await resetSeries(tx, rejection);
      await tx.execute('INSERT INTO local_rejections_handled (id, handled_at) VALUES (?, ?)', [rejectionId, now]);
    });
  }

  private async undo(tx: DbTransaction, rejection: Row, now: string): Promise<void> {
    const id = text(rejection, 'document_id');
    const isKept = await joinReason(tx, rejection);
    const document = await readRecord(tx, 'invoices', id);
    if (document && isChangeRejection(str(rejection, 'payload'))) {
      await rollBackChange(tx, rejection, id, document, now);
      return;
    }
    const ofKind = rollBacks.get(rejection.doc_type);
    const rollBack = document || (isKept && !ofKind) ? rollBackDocument : ofKind;
    await rollBack?.(tx, rejection, id, now, this.hlc);
  }

  /** Closes a notice that the user has read and does not need any more. */
  async discard(noticeId: string): Promise<void> {
    await this.db.writeTransaction((tx) => resolveNotice(tx, noticeId, 'discarded', this.hlc));
  }
}

/**
 * Sets the series to the server's next number. The row gets no new stamp, since this is not a change by this device.
 */
async function resetSeries(tx: DbTransaction, rejection: Row): Promise<void> {
  const seriesId = str(rejection, 'series_id');
  const next = int(rejection, 'series_next_number');
  if (!seriesId || next === null || !numberingReasons.includes(text(rejection, 'reason'))) return;
  await tx.execute('UPDATE number_series SET next_number = ? WHERE id = ?', [next, seriesId]);
}
