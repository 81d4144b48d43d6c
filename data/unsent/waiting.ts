import { ItemImageRepository } from '../items/itemImageRepository';
import type { DbReader, Row } from '../store/database';
import { int, text } from '../store/rowReaders';
import { type SqlQuery, sql } from '../store/sql';

/**
 * Reads whether changes wait for upload, and the number of pictures in `image_uploads`, their own upload queue. The
 * pictures themselves are not read, since each can have up to a megabyte.
 */
export const queueQuery = (): SqlQuery =>
  sql`SELECT EXISTS (SELECT 1 FROM ps_crud) AS changes, (SELECT COUNT(*) FROM image_uploads) AS pictures`;

/**
 * Ids of the users with changes or pictures that wait for upload on this device. An empty text stands for an unknown
 * user. Changes that are set aside do not count: they wait until their user signs in, not for the network.
 */
export async function unsentPeople(db: DbReader): Promise<ReadonlySet<string>> {
  const query = sql`SELECT user_id FROM change_authors a WHERE EXISTS (
      SELECT 1 FROM ps_crud WHERE id > a.after_change AND id <= COALESCE(
        (SELECT MIN(after_change) FROM change_authors WHERE after_change > a.after_change), id))
    UNION SELECT '' FROM ps_crud WHERE id <= COALESCE((SELECT MIN(after_change) FROM change_authors), id)
    UNION SELECT user_id FROM set_aside WHERE is_back = 1 AND EXISTS (SELECT 1 FROM ps_crud)
    UNION SELECT COALESCE(user_id, '') FROM (${ItemImageRepository.pendingUploadsQuery()}) u
      WHERE NOT EXISTS (SELECT 1 FROM set_aside WHERE is_back = 0 AND instr(changes, u.image_id) > 0)`;
  return new Set((await db.getAll(query.sql, query.params)).map((row) => text(row, 'user_id')));
}

/**
 * Returns a row if this device can now hand over the shared bill numbers to the service. The service must have asked
 * for them, and all changes saved on this device must be uploaded.
 */
export const handoverDueQuery = (deviceId: string): SqlQuery =>
  sql`SELECT 1 FROM numbering_devices
    WHERE device_id = ${deviceId} AND handover = 1 AND deleted_at IS NULL
      AND NOT EXISTS (SELECT 1 FROM ps_crud) AND NOT EXISTS (SELECT 1 FROM set_aside WHERE is_back = 0)`;

/** Counts one user's transactions and pictures that wait for upload. Includes those of an unknown user. */
export const unsentOfQuery = (userId: string): SqlQuery =>
  sql`SELECT (SELECT COUNT(DISTINCT tx_id) FROM ps_crud c WHERE ${userId} = COALESCE(
      (SELECT user_id FROM set_aside s WHERE s.id = CAST(c.tx_id AS TEXT)),
      (SELECT user_id FROM change_authors a WHERE a.after_change < c.id ORDER BY a.after_change DESC LIMIT 1),
      ${userId}))
    + (SELECT COUNT(*) FROM (${ItemImageRepository.pendingUploadsQuery()}) WHERE COALESCE(user_id, ${userId}) = ${userId})
    AS n`;
export const mapUnsent = ([row = {}]: readonly Row[]): number => int(row, 'n') ?? 0;

/** How many transactions are set aside for each user, until that user signs in again. */
export const awayQuery = (): SqlQuery =>
  sql`SELECT user_name, COUNT(*) AS n FROM set_aside WHERE is_back = 0 GROUP BY user_id ORDER BY user_name`;

export interface AwayWork {
  readonly name: string;
  readonly count: number;
}
export const mapAway = (rows: readonly Row[]): AwayWork[] =>
  rows.map((row) => ({ name: text(row, 'user_name'), count: int(row, 'n') ?? 0 }));
