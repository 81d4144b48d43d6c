import { type Company, CompanyRepository } from '@/data/company/companyRepository';
import { useCompanyData } from '../company/companyContext';
import { usePermissions } from '../company/permissions';
import { useRepoQuery } from '../company/useRepoQuery';
import { stateName } from '../messages/gstNames';
import { type Formatter, useFormatter } from '../messages/useT';
import { roleLabel } from '../team/teamLabels';

/** Checks only the name of the role. What a member can really change depends on their permissions. */
export const canManageSettings = (role: string): boolean => ['owner', 'admin', 'accountant'].includes(role);

export function businessDetails(company: Company, { t, date }: Formatter) {
  const { name, gstin, gstRegistration, stateCode, fyStartMonth, baseCurrency } = company;
  const monthName = (month: number) => date(Date.UTC(2000, month - 1, 1), { month: 'long', timeZone: 'UTC' });
  return {
    name,
    gstin: gstin || null,
    registration: `gstReg_${gstRegistration}` as const,
    state: stateCode ? [stateCode, stateName(stateCode, t)].filter(Boolean).join(' · ') : null,
    financialYear: { start: monthName(fyStartMonth), end: monthName(fyStartMonth - 1) },
    currency: baseCurrency,
  };
}

/** Details of the open company, and the user's role in it. */
export function useBusinessSettings() {
  const { companyId } = useCompanyData();
  const formatter = useFormatter();
  const { role, customRoleName } = usePermissions();
  const {
    data: company,
    error,
    retry,
  } = useRepoQuery(CompanyRepository.companyQuery(companyId), CompanyRepository.mapCompany);
  return {
    details: company && businessDetails(company, formatter),
    error,
    retry,
    role: roleLabel(role),
    /** Shown instead of `role`, unless null. */
    customRoleName,
    canManage: canManageSettings(role),
  };
}
