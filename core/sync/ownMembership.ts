import type { CompanyDatabase } from '@/data/store/database';
import { sql } from '@/data/store/sql';
import { whileDue } from './whileDue';

interface Options {
  readonly userId: string;
  /** Reloads the profile, which alone says whether the user still belongs to the company. */
  readonly refreshMe: () => Promise<void>;
  readonly onError: (error: unknown) => void;
}

/**
 * Watches the user's own row among the members. A sync service takes all rows of a company away from who was removed, who
 * would then go on in an empty shop. Returns what ends it.
 */
export const watchOwnMembership = (db: CompanyDatabase, { userId, refreshMe, onError }: Options): (() => void) =>
  whileDue(db, {
    query: sql`SELECT id FROM company_members WHERE user_id = ${userId} AND deleted_at IS NULL`,
    // Before the first download nobody has a row. Later it may be missing from the start, when the app was closed over it.
    isDue: (rows) => rows.length === 0 && db.currentStatus.hasSynced === true,
    ask: refreshMe,
    onError,
  });
