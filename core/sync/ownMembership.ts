import type { CompanyDatabase } from '@/data/store/database';
import { sql } from '@/data/store/sql';
import { whileDue } from './whileDue';

interface Options {
  readonly userId: string;
  /** Reloads the profile, which says whether the user still belongs to the company. */
  readonly refreshMe: () => Promise<void>;
  readonly onError: (error: unknown) => void;
}

/**
 * Reloads the profile when the user's row in `company_members` disappears from this device, i.e. when the user was
 * removed from the company.
 */
export const watchOwnMembership = (db: CompanyDatabase, { userId, refreshMe, onError }: Options): (() => void) =>
  whileDue(db, {
    query: sql`SELECT id FROM company_members WHERE user_id = ${userId} AND deleted_at IS NULL`,
    // Before the first sync, there is no row yet. After the first sync, a missing row means that the user was removed,
    // possibly while the app was closed.
    isDue: (rows) => rows.length === 0 && db.currentStatus.hasSynced === true,
    ask: refreshMe,
    onError,
  });
