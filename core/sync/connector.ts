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

/** The sync client calls again for the rest, and shows its state in between. */
export const UPLOAD_TX_PER_CALL = 50;

/** Who works here, and in whose names this device can send. */
export interface People {
  /** Null while nobody is signed in. */
  readonly userId: string | null;
  /** Null for who has to sign in first. */
  readonly senderOf: (userId: string) => Promise<Sender | null>;
}

interface ConnectorOptions {
  readonly api: Pick<GarvelApi, 'giveBack' | 'issueSyncToken' | 'uploadOps'>;
  readonly db: CompanyDatabase;
  readonly companyId: string;
  readonly deviceId: string;
  readonly appVersion: string;
  readonly rewriteUrl?: (url: string) => string;
  /** Without them `api` sends everything. */
  readonly people?: People;
}

/** Whether the service will go on saying no, so that nothing behind may wait for it. */
function isFinal(error: unknown): boolean {
  if (error instanceof SessionExpiredError) return true;
  return error instanceof ApiError && error.status < 500 && ![408, 426, 429].includes(error.status);
}

/** Gets the sync client its credentials, and carries what was written here to the service, in the order it was written. */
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
      // The sync client would delete here what the service has lost.
      await api.giveBack(companyId, deviceId, position, await rowsAfter(db, issued.forgottenAfter));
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

  /** False when nothing waits that can be sent now. Why the service refused a change comes back by sync. */
  async uploadNext(db: CompanyDatabase): Promise<boolean> {
    const { api, people } = this.options;
    const transaction = await db.getNextCrudTransaction();
    if (!transaction) return false;
    const noted = await originOf(db, transaction);
    const userId = noted.userId ?? people?.userId ?? null;
    const origin = { ...noted, userId, syncedThrough: noted.syncedThrough ?? (await syncedThrough(db)) };
    if (!people) {
      await this.send(db, transaction, origin, api);
    } else if (userId === null) {
      // Saved before anybody noted by whom. Whoever signs in next takes it over.
      return false;
    } else if (userId === people.userId) {
      const own = await people.senderOf(userId);
      // Signed out, and about to be closed.
      if (!own) throw new SessionExpiredError();
      await this.send(db, transaction, origin, own);
    } else if (!(await this.sendForOther(db, transaction, origin, await people.senderOf(userId)))) {
      await setAside(db, transaction, origin);
    }
    return true;
  }

  /** False when somebody who has left can no longer send, or may not: the next person's bills must not wait for that. */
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
    { userId, name, syncedThrough: known, wasSetAside }: Origin,
    sender: Pick<Sender, 'uploadOps'>,
  ): Promise<void> {
    const { companyId, deviceId, appVersion, people } = this.options;
    const { transactionId, crud } = transaction;
    const ops = crud.map((change) => uploadOp(transactionId ?? 0, change));
    const { rejected } = await sender.uploadOps(companyId, deviceId, appVersion, ops, known);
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

/** A fraction travels as text: another machine might read it as a slightly different number. */
const exact = (value: unknown) => (typeof value === 'number' && !Number.isInteger(value) ? `${value}` : value);
