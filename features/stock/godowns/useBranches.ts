import { useMemo } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import { changedColumns } from '@/core/forms/changedColumns';
import { type Branch, CompanyRepository } from '@/data/company/companyRepository';
import { Perm } from '@/domain/company/permissions';
import { finds } from '@/domain/shared/finds';
import { validateGodown } from '@/domain/stock/godownValidation';
import { plainText } from '../../shared/values/plainText';
import { type GodownInput, godownInputOf } from './godownInput';

/** There is no limit on the number of godowns. */
export const branchLimit = Infinity;

const notAllowed = { ok: false, reason: 'no_permission', message: 'err_noPermission' } as const;
const duplicate = { ok: false, reason: 'duplicate_name', message: 'err_branchNameTaken' } as const;

const validate = (input: GodownInput, isMain: boolean) => validateGodown({ ...input, type: input.godownType, isMain });

/**
 * The company's godowns, the main one first. Also works while godowns are switched off, since every company has a main
 * godown.
 */
export function useBranches(search = '') {
  const { orgId, companyId, repos } = useCompanyData();
  const canManage = useCan(Perm.branchesManage);
  const { data: all, ...read } = useRepoQuery(
    CompanyRepository.branchesQuery(companyId),
    CompanyRepository.mapBranches,
  );
  const branches = useMemo(
    () => all.filter(({ name, phone, email }) => finds(search, [name, phone, email])),
    [all, search],
  );

  const nameTaken = (name: string, exceptId?: string) =>
    all.some((godown) => godown.id !== exceptId && plainText(godown.name) === plainText(name));

  async function create(input: GodownInput) {
    if (!canManage) return notAllowed;
    if (nameTaken(input.name)) return duplicate;
    return { ok: true, id: await repos.company.createBranch({ ...input, orgId, companyId }) } as const;
  }

  /** `godown` is the record that the form was filled from. Only columns that differ from it are written. */
  async function update(godown: Branch, input: GodownInput) {
    const { id } = godown;
    if (!canManage) return notAllowed;
    if (nameTaken(input.name, id)) return duplicate;
    await repos.company.updateBranch(id, changedColumns(godownInputOf(godown), input));
    return { ok: true, id } as const;
  }

  return { ...read, all, branches, total: all.length, nameTaken, create, update, validate };
}
