import { keepRefused } from '@/data/rejections/kept';
import type {
  CompanyDatabase,
  QueuedChange,
  QueuedTransaction,
  SyncConnector,
  SyncCredentials,
} from '@/data/store/database';
import { lastOperation, rowsAfter, syncedThrough } from '@/data/store/syncedThrough';
import { type Origin, originOf } from '@/data/unsent/authors';
import { forgetSetAside, setAside } from '@/data/unsent/setAside';
import { ApiError, SessionExpiredError } from '../api/errors';
import type { GarvelApi } from '../api/garvelApi';
import type { UploadOp } from '../api/sync';
import type { Sender } from '../session/senders';

/**
 * The maximum number of transactions that one `uploadData` sends. The sync client calls it again for the rest, and
 * updates its status in between.
 */
export const UPLOAD_TX_PER_CALL = 50;

/** The user who has the company open, and how to upload changes in the name of any user. */
export interface People {
  /** Null while nobody has the company open, as when `sendLeftovers` uploads its changes. */
  readonly userId: string | null;
  /** Resolves to null if that user has to sign in first. */
  readonly senderOf: (userId: string) => Promise<Sender | null>;
}

interface ConnectorOptions {
  readonly api: Pick<GarvelApi, 'uploadAfterRestore' | 'issueSyncToken' | 'uploadOps'>;
  readonly db: CompanyDatabase;
  readonly companyId: string;
  readonly deviceId: string;
  readonly appVersion: string;
  readonly rewriteUrl?: (url: string) => string;
  /** Absent means that `api` uploads all changes, whoever saved them. */
  readonly people?: People;
}

/** Whether the service would refuse the same upload again. If so, later changes must not wait for this upload. */
function isFinal(error: unknown): boolean {
  if (error instanceof SessionExpiredError) return true;
  return error instanceof ApiError && error.status < 500 && ![408, 426, 429].includes(error.status);
}

/** Gives the sync client its credentials, and uploads the waiting changes of this device, the oldest first. */
export class GarvelConnector implements SyncConnector {
  private readonly options: ConnectorOptions;

  constructor(options: ConnectorOptions) {
    this.options = options;
  }

  async fetchCredentials(): Promise<SyncCredentials> {
    const { api, db, companyId, deviceId, rewriteUrl = (url) => url } = this.options;
    const position = await lastOperation(db);
    const issued = await api.issueSyncToken(companyId, deviceId, position);
    if (issued.forgottenAfter !== undefined) {
      // Uploads the rows that the service has lost. The sync client would otherwise delete them here, too.
      await api.uploadAfterRestore(companyId, deviceId, position, await rowsAfter(db, issued.forgottenAfter));
      return this.fetchCredentials();
    }
    const { token, expiresAt, powersyncUrl } = issued;
    return { endpoint: rewriteUrl(powersyncUrl), token, expiresAt };
  }

  async uploadData(db: CompanyDatabase): Promise<void> {
    for (let sent = 0; sent < UPLOAD_TX_PER_CALL; sent += 1) {
      if (!(await this.uploadNext(db))) return;
    }
  }

  /**
   * Uploads the oldest queued transaction, or moves it from the queue to the table `set_aside`, so that later
   * transactions can be uploaded. Resolves to false if the queue is empty, or if the transaction must stay in it.
   */
  async uploadNext(db: CompanyDatabase): Promise<boolean> {
    const { api, people } = this.options;
    const transaction = await db.getNextCrudTransaction();
    if (!transaction) return false;
    const storedOrigin = await originOf(db, transaction);
    const userId = storedOrigin.userId ?? people?.userId ?? null;
    const origin = { ...storedOrigin, userId, syncedThrough: storedOrigin.syncedThrough ?? (await syncedThrough(db)) };
    if (!people) {
      await this.send(db, transaction, origin, api);
    } else if (userId === null) {
      // Nobody knows who saved this transaction. It waits for the next user who opens the company, and is uploaded as
      // theirs.
      return false;
    } else if (userId === people.userId) {
      const ownSender = await people.senderOf(userId);
      // The user's session has ended, so nothing can be uploaded in their name.
      if (!ownSender) throw new SessionExpiredError();
      await this.send(db, transaction, origin, ownSender);
    } else if (!(await this.sendForOther(db, transaction, origin, await people.senderOf(userId)))) {
      await setAside(db, transaction, origin);
    }
    return true;
  }

  /**
   * Uploads a transaction of a user who does not have the company open. Resolves to false if that user has to sign in
   * first, or if the service would refuse the upload again.
   */
  private async sendForOther(
    db: CompanyDatabase,
    transaction: QueuedTransaction,
    origin: Origin,
    sender: Sender | null,
  ): Promise<boolean> {
    try {
      if (sender) await this.send(db, transaction, origin, sender);
      return sender !== null;
    } catch (error) {
      if (!isFinal(error)) throw error;
      return false;
    }
  }

  private async send(
    db: CompanyDatabase,
    transaction: QueuedTransaction,
    { userId, name, syncedThrough: position, wasSetAside }: Origin,
    sender: Pick<Sender, 'uploadOps'>,
  ): Promise<void> {
    const { companyId, deviceId, appVersion, people } = this.options;
    const { transactionId, crud } = transaction;
    const ops = crud.map((change) => uploadOp(transactionId ?? 0, change));
    const { rejected } = await sender.uploadOps(companyId, deviceId, appVersion, ops, position);
    const savedBy = people && people.userId !== userId ? name : '';
    if (Number(rejected) > 0) await keepRefused(db, transaction, savedBy);
    await transaction.complete();
    if (wasSetAside) await forgetSetAside(db, transaction);
  }
}

function uploadOp(transactionId: number, { clientId, table, op, id, opData = {} }: QueuedChange): UploadOp {
  const { hlc } = opData;
  return {
    op_id: `${transactionId}:${clientId}`,
    table,
    op,
    row_id: id,
    hlc: typeof hlc === 'string' ? hlc : `${`${Date.now()}`.padStart(13, '0')}-0000-00000000`,
    data: Object.fromEntries(Object.entries(opData).map(([column, value]) => [column, exact(value)])),
  };
}

/** Sends fractions as text, because the service stores decimals as text. */
const exact = (value: unknown) => (typeof value === 'number' && !Number.isInteger(value) ? `${value}` : value);
