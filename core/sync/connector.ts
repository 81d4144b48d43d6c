import { keepRefused } from '@/data/rejections/kept';
import type { CompanyDatabase, QueuedChange, SyncConnector, SyncCredentials } from '@/data/store/database';
import { syncedThrough } from '@/data/store/syncedThrough';
import type { GarvelApi } from '../api/garvelApi';
import type { UploadOp } from '../api/sync';

/** The sync client calls again for the rest, and shows its state in between. */
export const UPLOAD_TX_PER_CALL = 50;

export interface ConnectorOptions {
  readonly api: Pick<GarvelApi, 'issueSyncToken' | 'uploadOps'>;
  readonly companyId: string;
  readonly deviceId: string;
  readonly appVersion: string;
  readonly rewriteUrl?: (url: string) => string;
}

/** Gets the sync client its credentials, and carries what was written here to the service, in the order it was written. */
export class GarvelConnector implements SyncConnector {
  private readonly options: ConnectorOptions;

  constructor(options: ConnectorOptions) {
    this.options = options;
  }

  async fetchCredentials(): Promise<SyncCredentials> {
    const { api, companyId, deviceId, rewriteUrl = (url) => url } = this.options;
    const { token, expiresAt, powersyncUrl } = await api.issueSyncToken(companyId, deviceId);
    return { endpoint: rewriteUrl(powersyncUrl), token, expiresAt };
  }

  async uploadData(db: CompanyDatabase): Promise<void> {
    for (let sent = 0; sent < UPLOAD_TX_PER_CALL; sent += 1) {
      if (!(await this.uploadNext(db))) return;
    }
  }

  /** False when nothing waits. Why the service refused a change comes back by sync. */
  async uploadNext(db: CompanyDatabase): Promise<boolean> {
    const { api, companyId, deviceId, appVersion } = this.options;
    const transaction = await db.getNextCrudTransaction();
    if (!transaction) return false;
    const { transactionId, crud } = transaction;
    const ops = crud.map((change) => uploadOp(transactionId ?? 0, change));
    const { rejected } = await api.uploadOps(companyId, deviceId, appVersion, ops, await syncedThrough(db));
    if (Number(rejected) > 0) await keepRefused(db, transaction);
    await transaction.complete();
    return true;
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
