import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { allReads, useRepoQuery } from '@/core/company/useRepoQuery';
import type { PlainMessageId } from '@/core/messages/useT';
import { itemCountsQuery, mapCounts } from '@/data/items/itemCounts';
import { type Category, MasterRepository } from '@/data/items/masterRepository';
import { Perm } from '@/domain/company/permissions';
import { letterCount } from '@/domain/shared/fieldProblem';
import { plainText } from '../../shared/values/plainText';
import { type MasterResult, masterRefused, removeMaster } from './masterResult';

export type { Category };

const CATEGORY_NAME_MAX = 60;

/** What is wrong with a category's name. `id` is that of the category which is being renamed. */
export function validateCategoryName(name: string, all: readonly Category[], id?: string): PlainMessageId | null {
  if (name.trim() === '') return 'items_nameRequired';
  if (letterCount(name.trim()) > CATEGORY_NAME_MAX) return 'items_nameTooLong';
  return all.some((other) => other.id !== id && plainText(other.name) === plainText(name)) ? 'items_nameTaken' : null;
}

/** The shop's own groups of items. */
export function useCategories(search = '') {
  const { orgId, companyId, repos } = useCompanyData();
  const canWrite = useCan(Perm.itemsWrite);
  const all = useRepoQuery(MasterRepository.categoriesQuery(companyId), MasterRepository.mapCategories);
  const counts = useRepoQuery(itemCountsQuery(companyId, 'category_id'), mapCounts);

  const validate = (name: string, id?: string) => validateCategoryName(name, all.data, id);
  const refusalOf = (name: string, id?: string) => (canWrite ? validate(name, id) : 'err_noPermission');

  async function create(name: string): Promise<MasterResult> {
    const refusal = refusalOf(name);
    if (refusal) return masterRefused(refusal);
    return { ok: true, id: await repos.masters.createCategory({ orgId, companyId, name }) };
  }

  async function rename({ id }: Category, name: string): Promise<MasterResult> {
    const refusal = refusalOf(name, id);
    if (refusal) return masterRefused(refusal);
    await repos.masters.rename('categories', id, name);
    return { ok: true, id };
  }

  /** Its items stay linked to it. */
  async function remove({ id }: Category): Promise<MasterResult> {
    return canWrite ? removeMaster(repos.masters, 'categories', id) : masterRefused('err_noPermission');
  }

  const categories = all.data.filter(({ name }) => plainText(name).includes(plainText(search)));
  return { ...allReads(all, counts), categories, counts: counts.data, validate, create, rename, remove };
}
