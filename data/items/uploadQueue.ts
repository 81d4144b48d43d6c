import type { DbReader } from '../store/database';
import { int, str, text } from '../store/rowReaders';
import { sql } from '../store/sql';
import { rowsSetAside } from '../unsent/setAside';
import { ItemImageRepository, type PictureUpload } from './itemImageRepository';

export interface WaitingPicture {
  readonly imageId: string;
  /** The user who added the picture. Null if unknown, e.g. for a picture from an earlier version of the app. */
  readonly userId: string | null;
}

/**
 * Uploads that have not failed permanently, the oldest first. Reads only the ids, since many full pictures would need
 * too much memory.
 */
export async function waitingPictures(db: DbReader, companyId: string): Promise<WaitingPicture[]> {
  const query = sql`SELECT image_id, user_id FROM (${ItemImageRepository.pendingUploadsQuery()})
    WHERE company_id = ${companyId} ORDER BY created_at`;
  const rows = await db.getAll(query.sql, query.params);
  return rows.map((row) => ({ imageId: text(row, 'image_id'), userId: str(row, 'user_id') }));
}

const RECORD_SQL = `SELECT sync_status = 'pending'
    AND EXISTS (SELECT 1 FROM ps_crud WHERE data ->> 'type' = 'item_images' AND data ->> 'id' = item_images.id) AS waits
  FROM item_images WHERE id = ?`;

/**
 * Returns whether the picture's row in `item_images` has been uploaded, or null if this device has no such row any
 * more.
 */
export async function isRecordSent(db: DbReader, imageId: string): Promise<boolean | null> {
  const row = await db.getOptional(RECORD_SQL, [imageId]);
  if (row) return int(row, 'waits') !== 1;
  const waitsForOwner = (await rowsSetAside(db, 'item_images')).some(({ id }) => id === imageId);
  return waitsForOwner ? false : null;
}

/** Reads an upload with its full picture. Returns null if it was sent or deleted meanwhile. */
export async function readUpload(db: DbReader, imageId: string): Promise<PictureUpload | null> {
  const rows = await db.getAll('SELECT * FROM image_uploads WHERE image_id = ? LIMIT 1', [imageId]);
  return ItemImageRepository.mapUploads(rows)[0] ?? null;
}
