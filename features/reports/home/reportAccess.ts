import { useMemo } from 'react';
import { usePermissions } from '@/core/company/permissions';
import { Perm } from '@/domain/company/permissions';
import type { ReportDef } from '@/domain/reports/reportDef';
import { reportDef } from '../model/reportDefs';

export interface ReportAccess {
  readonly allowed: boolean;
  /** The report covers only the bills that this member made. */
  readonly ownOnly: boolean;
}

export function reportAccess(def: ReportDef | null, can: (permission: string) => boolean): ReportAccess {
  if (!def || (def.cost && !can(Perm.costView))) return { allowed: false, ownOnly: false };
  if (can(def.perm)) return { allowed: true, ownOnly: false };
  const ownOnly = def.own_perm !== undefined && can(def.own_perm);
  return { allowed: ownOnly, ownOnly };
}

export function useReportAccess(): { readonly access: (def: ReportDef | null) => ReportAccess } {
  const { can } = usePermissions();
  return useMemo(() => ({ access: (def) => reportAccess(def, can) }), [can]);
}

export const useReportAllowed = (reportId: string): boolean => useReportAccess().access(reportDef(reportId)).allowed;
