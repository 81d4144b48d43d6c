import type { DbReader } from '../store/database';
import { str, text } from '../store/rowReaders';
import { sql } from '../store/sql';
import { ItemImageRepository, type PictureUpload } from './itemImageRepository';

/** The pictures that are worth sending, the oldest first. Only their ids: the pictures of a day are too much at once. */
export async function waitingPictures(db: DbReader, companyId: string): Promise<string[]> {
  const query = sql`SELECT image_id FROM (${ItemImageRepository.pendingUploadsQuery()})
    WHERE company_id = ${companyId} ORDER BY created_at`;
  return (await db.getAll(query.sql, query.params)).map((row) => text(row, 'image_id'));
}

/** Whether the service has the picture's record, "pending" while it waits. Null when the picture was deleted. */
export async function pictureSyncStatus(db: DbReader, imageId: string): Promise<string | null> {
  const row = await db.getOptional('SELECT sync_status FROM item_images WHERE id = ?', [imageId]);
  return row && (str(row, 'sync_status') ?? '');
}

/** Null when it was sent or dropped meanwhile. */
export async function readUpload(db: DbReader, imageId: string): Promise<PictureUpload | null> {
  const rows = await db.getAll('SELECT * FROM image_uploads WHERE image_id = ? LIMIT 1', [imageId]);
  return ItemImageRepository.mapUploads(rows)[0] ?? null;
}
