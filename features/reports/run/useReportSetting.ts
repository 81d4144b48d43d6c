import { useMemo } from 'react';
import { usePrefs } from '@/core/app/accessors';
import { todayIso } from '@/core/calendar/calendar';
import { useCompanyData } from '@/core/company/companyContext';
import { useMultiFirm } from '@/core/company/firms';
import { useCan } from '@/core/company/permissions';
import { allReads, type ReadState, useRecordQuery, useRepoQuery } from '@/core/company/useRepoQuery';
import { BankRepository } from '@/data/cashbank/bankRepository';
import { CompanyRepository } from '@/data/company/companyRepository';
import { FirmRepository } from '@/data/company/firmRepository';
import { SettingsRepository } from '@/data/company/settingsRepository';
import { Perm } from '@/domain/company/permissions';
import { useSaleSettings } from '../../shared/documents/saleSettings';
import { firmFilterShown, useFirmOptions } from '../../shared/lists/firmFilter';
import type { ReportSetting } from './reportQuestion';

const unread = () => null;

/**
 * Loads the data that a report's parameters depend on, e.g. the firms and bank accounts. Request no report while `read`
 * is loading: it could be for the wrong firm.
 */
export function useReportSetting(withBanks = true): { readonly setting: ReportSetting; readonly read: ReadState } {
  const { companyId } = useCompanyData();
  const { fyStartMonth } = useSaleSettings();
  const options = useFirmOptions();
  const multiFirm = useMultiFirm();
  // This query reads every bill and payment, so it only runs if the firm filter depends on its result.
  const billing = useRecordQuery(
    options.length > 1 && !multiFirm ? FirmRepository.firmsWithDocumentsQuery(companyId) : null,
    FirmRepository.mapCount,
  );
  const show = firmFilterShown({ firms: options.length, multiFirm, firmsWithDocuments: billing.data });
  const banks = useRepoQuery(withBanks ? BankRepository.banksQuery(companyId) : null, BankRepository.mapBanks);
  const savedViews = usePrefs((prefs) => prefs.reportViews);
  const costView = useCan(Perm.costView);
  const today = todayIso();
  // Repeats the queries of the hooks above, which do not tell whether their data is loaded.
  const read = allReads(
    banks,
    billing,
    useRepoQuery(SettingsRepository.allQuery(companyId), unread),
    useRepoQuery(CompanyRepository.companyQuery(companyId), unread),
    useRepoQuery(FirmRepository.firmsQuery(companyId), unread),
  );
  const setting = useMemo(
    () => ({ today, fyStartMonth, banks: banks.data, firms: { show, options }, savedViews, costView }),
    [today, fyStartMonth, banks.data, show, options, savedViews, costView],
  );
  return { setting, read };
}
