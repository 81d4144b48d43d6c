import { forgetOthersReports } from '@/data/reports/reportCache';
import type { CompanyDatabase } from '@/data/store/database';
import { noteAuthor } from '@/data/unsent/authors';
import { requeue } from '@/data/unsent/setAside';
import type { Me } from '../api/records';

/**
 * Prepares a company's database for a user. Call it before the user saves anything there: new changes would otherwise
 * count as the previous user's.
 */
export async function takeOver(db: CompanyDatabase, userId: string, user?: Me['user']): Promise<void> {
  await noteAuthor(db, { userId, name: user?.name || (user?.email ?? '') });
  await requeue(db, userId);
  await forgetOthersReports(db, userId);
}
