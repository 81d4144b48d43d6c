import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { allReads, useRepoQuery } from '@/core/company/useRepoQuery';
import type { PlainMessageId } from '@/core/messages/useT';
import { itemCountsQuery, mapCounts } from '@/data/items/itemCounts';
import { type Category, MasterRepository } from '@/data/items/masterRepository';
import { Perm } from '@/domain/company/permissions';
import { letterCount } from '@/domain/shared/fieldProblem';
import { finds } from '@/domain/shared/finds';
import { refusal } from '../../shared/editing/saveResult';
import { plainText } from '../../shared/values/plainText';
import { type MasterResult, removeMaster } from './masterResult';

export type { Category };

const CATEGORY_NAME_MAX = 60;

/** The error in a category's name. `id` is the renamed category, absent for a new one. */
function validateCategoryName(name: string, all: readonly Category[], id?: string): PlainMessageId | null {
  if (name.trim() === '') return 'items_nameRequired';
  if (letterCount(name.trim()) > CATEGORY_NAME_MAX) return 'items_nameTooLong';
  return all.some((other) => other.id !== id && plainText(other.name) === plainText(name)) ? 'items_nameTaken' : null;
}

/** The shop's item categories, with the functions to add, rename and delete them. */
export function useCategories(search = '') {
  const { orgId, companyId, repos } = useCompanyData();
  const canWrite = useCan(Perm.itemsWrite);
  const all = useRepoQuery(MasterRepository.categoriesQuery(companyId), MasterRepository.mapCategories);
  const counts = useRepoQuery(itemCountsQuery(companyId, 'category_id'), mapCounts);

  const validate = (name: string, id?: string) => validateCategoryName(name, all.data, id);
  const problemOf = (name: string, id?: string) => (canWrite ? validate(name, id) : 'err_noPermission');

  async function create(name: string): Promise<MasterResult> {
    const problem = problemOf(name);
    if (problem) return refusal(problem);
    return { ok: true, id: await repos.masters.createCategory({ orgId, companyId, name }) };
  }

  /** `category` is the category as it was when the form was opened. If the name is unchanged, nothing is written. */
  async function rename(category: Category, name: string): Promise<MasterResult> {
    const { id } = category;
    const problem = problemOf(name, id);
    if (problem) return refusal(problem);
    if (name !== category.name) await repos.masters.rename('categories', id, name);
    return { ok: true, id };
  }

  /** The items keep their link to the deleted category, so that an undo restores it everywhere. */
  async function remove({ id }: Category): Promise<MasterResult> {
    return canWrite ? removeMaster(repos.masters, 'categories', id) : refusal('err_noPermission');
  }

  const categories = all.data.filter(({ name }) => finds(search, [name]));
  return { ...allReads(all, counts), categories, counts: counts.data, validate, create, rename, remove };
}
