import type { TableName } from '../schema/schema';
import type { DbTransaction } from './database';

/** The record that was to be changed is deleted, perhaps by another device while its editor stood open. */
export class RecordGoneError extends Error {
  override name = 'RecordGoneError';

  constructor() {
    super('record_gone');
  }
}

/** Saved into a deleted row, a change would be told as a success and never be seen again. */
export async function assertLiveRow(tx: DbTransaction, table: TableName, id: string): Promise<void> {
  const row = await tx.getOptional(`SELECT 1 FROM ${table} WHERE id = ? AND deleted_at IS NULL`, [id]);
  if (!row) throw new RecordGoneError();
}
