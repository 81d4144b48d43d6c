import { ItemImageRepository } from '../items/itemImageRepository';
import type { Row } from '../store/database';
import { int, text } from '../store/rowReaders';
import { type SqlQuery, sql } from '../store/sql';

/** How many saves and pictures have not been sent from this device. */
export const unsentQuery = (): SqlQuery =>
  sql`SELECT (SELECT COUNT(DISTINCT tx_id) FROM ps_crud)
    + (SELECT COUNT(*) FROM (${ItemImageRepository.pendingUploadsQuery()})) AS n`;

/** The same of one person alone. */
export const unsentOfQuery = (userId: string): SqlQuery =>
  sql`SELECT (SELECT COUNT(DISTINCT tx_id) FROM ps_crud c WHERE ${userId} = COALESCE(
      (SELECT user_id FROM set_aside s WHERE s.id = CAST(c.tx_id AS TEXT)),
      (SELECT user_id FROM change_authors a WHERE a.after_change < c.id ORDER BY a.after_change DESC LIMIT 1),
      ${userId}))
    + (SELECT COUNT(*) FROM (${ItemImageRepository.pendingUploadsQuery()}) WHERE COALESCE(user_id, ${userId}) = ${userId})
    AS n`;

/** What waits on this device until the people who saved it sign in again. */
export const awayQuery = (): SqlQuery =>
  sql`SELECT user_name, COUNT(*) AS n FROM set_aside WHERE is_back = 0 GROUP BY user_id ORDER BY user_name`;

export interface AwayWork {
  readonly name: string;
  readonly count: number;
}
export const mapAway = (rows: readonly Row[]): AwayWork[] =>
  rows.map((row) => ({ name: text(row, 'user_name'), count: int(row, 'n') ?? 0 }));

export const mapUnsent = ([row = {}]: readonly Row[]): number => int(row, 'n') ?? 0;
