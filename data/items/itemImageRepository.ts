import type { DbTransaction, Row } from '../store/database';
import { nowIso } from '../store/nowIso';
import { Repository } from '../store/repository';
import { bool, int, str, text } from '../store/rowReaders';
import { insertStamp, updateRow } from '../store/rowStamp';
import { insertRows, type SqlQuery, sql, sqlList } from '../store/sql';
import { currentAuthor } from '../unsent/authors';

export const MAX_ITEM_IMAGES = 5;

/** Error codes of the service after which an upload is not tried again. */
export const PERMANENT_UPLOAD_ERRORS = ['IMAGE_QUOTA', 'IMAGE_INVALID', 'IMAGE_TOO_LARGE', 'FORBIDDEN'] as const;

/** A picture to be added. `thumb` and `full` are Base64 text. */
export interface PreparedPicture {
  readonly thumb: string;
  readonly width: number;
  readonly height: number;
  readonly contentType: string;
  readonly full: string;
}

export interface ItemPicture {
  readonly id: string;
  readonly itemId: string;
  readonly sortOrder: number;
  readonly isPrimary: boolean;
  readonly thumb: string;
  readonly width: number;
  readonly height: number;
  /** "ready" once the full picture has been uploaded. */
  readonly status: 'ready' | 'pending';
  /** The full picture until it is uploaded, if it was added on this device. */
  readonly localData: string | null;
  readonly localContentType: string | null;
  readonly uploadError: string | null;
}

/** A full picture that waits for its upload. */
export interface PictureUpload {
  readonly imageId: string;
  readonly companyId: string;
  readonly contentType: string;
  readonly data: string;
  readonly attempts: number;
}

interface NewPicture {
  readonly orgId: string;
  readonly companyId: string;
  readonly itemId: string;
  readonly image: PreparedPicture;
}

/**
 * Pictures of items. The synced table `item_images` contains their thumbnails. Full pictures wait in `image_uploads`, a
 * local table, until they are uploaded.
 */
export class ItemImageRepository extends Repository {
  /** The main picture first. */
  static imagesQuery(itemId: string): SqlQuery {
    return sql`SELECT p.*, u.data AS local_data, u.content_type AS local_content_type, u.last_error AS upload_error
      FROM item_images p LEFT JOIN image_uploads u ON u.image_id = p.id
      WHERE p.item_id = ${itemId} AND p.deleted_at IS NULL ORDER BY p.is_primary DESC, p.sort_order, p.created_at`;
  }

  static mapImages(rows: readonly Row[]): ItemPicture[] {
    return rows.map((row) => ({
      id: text(row, 'id'),
      itemId: text(row, 'item_id'),
      sortOrder: int(row, 'sort_order') ?? 1,
      isPrimary: bool(row, 'is_primary'),
      thumb: text(row, 'thumb'),
      width: int(row, 'width') ?? 0,
      height: int(row, 'height') ?? 0,
      status: row.status === 'ready' ? 'ready' : 'pending',
      localData: str(row, 'local_data'),
      localContentType: str(row, 'local_content_type'),
      uploadError: str(row, 'upload_error') || null,
    }));
  }

  /** All waiting uploads, the oldest first, without those that failed permanently. */
  static pendingUploadsQuery(): SqlQuery {
    return sql`SELECT * FROM image_uploads
      WHERE last_error IS NULL OR last_error NOT IN (${sqlList(PERMANENT_UPLOAD_ERRORS)}) ORDER BY created_at`;
  }

  static mapUploads(rows: readonly Row[]): PictureUpload[] {
    return rows.map((row) => ({
      imageId: text(row, 'image_id'),
      companyId: text(row, 'company_id'),
      contentType: text(row, 'content_type'),
      data: text(row, 'data'),
      attempts: int(row, 'attempts') ?? 0,
    }));
  }

  async add({ itemId, image, ...owner }: NewPicture): Promise<string> {
    const id = this.uuid();
    await this.db.writeTransaction(async (tx) => {
      const live = await tx.get(
        'SELECT COUNT(*) AS n, MAX(sort_order) AS last FROM item_images WHERE item_id = ? AND deleted_at IS NULL',
        [itemId],
      );
      const count = int(live, 'n') ?? 0;
      if (count >= MAX_ITEM_IMAGES) throw new Error(`An item can have at most ${MAX_ITEM_IMAGES} pictures`);
      const now = nowIso();
      await insertRows(tx, 'item_images', [
        {
          id,
          item_id: itemId,
          sort_order: (int(live, 'last') ?? 0) + 1,
          is_primary: count === 0 ? 1 : 0,
          thumb: image.thumb,
          width: image.width,
          height: image.height,
          status: 'pending',
          ...insertStamp(owner, { hlc: this.hlc, now }),
        },
      ]);
      await insertRows(tx, 'image_uploads', [
        {
          id: this.uuid(),
          image_id: id,
          company_id: owner.companyId,
          user_id: await currentAuthor(tx),
          content_type: image.contentType,
          data: image.full,
          attempts: 0,
          last_error: '',
          created_at: now,
        },
      ]);
    });
    return id;
  }

  /** Deletes a picture and its waiting upload. If it was the main picture, the next one becomes the main picture. */
  async remove(id: string): Promise<void> {
    await this.db.writeTransaction(async (tx) => {
      const picture = await tx.getOptional('SELECT item_id, is_primary FROM item_images WHERE id = ?', [id]);
      if (!picture) return;
      const stamps = this.stamps();
      await updateRow(tx, 'item_images', id, { is_primary: 0, deleted_at: stamps.now }, stamps);
      await tx.execute('DELETE FROM image_uploads WHERE image_id = ?', [id]);
      if (!bool(picture, 'is_primary')) return;
      const [next] = await livePictures(tx, text(picture, 'item_id'));
      if (next) await updateRow(tx, 'item_images', text(next, 'id'), { is_primary: 1 }, stamps);
    });
  }

  async setPrimary(itemId: string, id: string): Promise<void> {
    const stamps = this.stamps();
    await this.db.writeTransaction(async (tx) => {
      for (const picture of await livePictures(tx, itemId)) {
        const primary = picture.id === id ? 1 : 0;
        if (int(picture, 'is_primary') === primary) continue;
        await updateRow(tx, 'item_images', text(picture, 'id'), { is_primary: primary }, stamps);
      }
    });
  }

  /** Removes a picture from the upload queue after its upload. */
  async uploaded(id: string): Promise<void> {
    await this.db.execute('DELETE FROM image_uploads WHERE image_id = ?', [id]);
  }

  async uploadFailed(id: string, code: string): Promise<void> {
    await this.db.execute(
      'UPDATE image_uploads SET attempts = COALESCE(attempts, 0) + 1, last_error = ? WHERE image_id = ?',
      [code, id],
    );
  }
}

function livePictures(tx: DbTransaction, itemId: string): Promise<Row[]> {
  return tx.getAll(
    'SELECT id, is_primary FROM item_images WHERE item_id = ? AND deleted_at IS NULL ORDER BY sort_order, created_at',
    [itemId],
  );
}
