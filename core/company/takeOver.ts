import { forgetOthersReports } from '@/data/reports/reportCache';
import type { CompanyDatabase } from '@/data/store/database';
import { noteAuthor } from '@/data/unsent/authors';
import { requeue } from '@/data/unsent/setAside';
import type { Me } from '../api/records';

/** Call it before a user saves anything in a company's books: it would else be sent, or kept back, in the name of the last one. */
export async function takeOver(db: CompanyDatabase, userId: string, user?: Me['user']): Promise<void> {
  await noteAuthor(db, { userId, name: user?.name || (user?.email ?? '') });
  await requeue(db, userId);
  await forgetOthersReports(db, userId);
}
