import type { TableName } from '../schema/schema';
import type { DbTransaction } from './database';

/** The record to be changed no longer exists, e.g. because another device deleted it while its editor was open. */
export class RecordGoneError extends Error {
  override name = 'RecordGoneError';

  constructor() {
    super('record_gone');
  }
}

/** Refuses to edit a deleted row: the save would be reported as a success, but the change would never be visible. */
export async function assertLiveRow(tx: DbTransaction, table: TableName, id: string): Promise<void> {
  const row = await tx.getOptional(`SELECT 1 FROM ${table} WHERE id = ? AND deleted_at IS NULL`, [id]);
  if (!row) throw new RecordGoneError();
}
