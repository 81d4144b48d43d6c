import { useCompanyData } from '@/core/company/companyContext';
import { type ReadState, useRecordQuery } from '@/core/company/useRepoQuery';
import { type BankAccount, BankRepository } from '@/data/cashbank/bankRepository';
import { type Company, CompanyRepository } from '@/data/company/companyRepository';
import { type FirmRecord, FirmRepository } from '@/data/company/firmRepository';
import { SettingsRepository } from '@/data/company/settingsRepository';
import { PrintingRepository } from '@/data/printing/printingRepository';
import type { SqlQuery } from '@/data/store/sql';
import type { BankPrintRow } from '@/domain/company/bankPrint';
import type { SettingValues } from '@/domain/settings/settingsRegistry';
import { printedBanksFor } from '../../cashbank/banks/printedBanks';
import { type FirmPictures, mapFirmAssets } from '../firmAssets';
import { firmPrintLook } from './firmLook';
import { useGathered } from './useGathered';

/** The company's data for printed pages. */
export interface PrintShop {
  readonly values: SettingValues;
  readonly company: Company | null;
  readonly firms: readonly FirmRecord[];
  readonly pictures: ReadonlyMap<string, FirmPictures>;
  readonly banks: readonly BankAccount[];
  readonly printFirms: readonly BankPrintRow[];
}

/** The firm of a record, or the default firm, and what it adds to printed pages. */
export function printingFirm(
  { company, firms, pictures, banks, printFirms }: PrintShop,
  firmId: string | null,
  fallbackName = '',
) {
  const firm = firms.find(({ id }) => id === firmId) ?? firms.find(({ isDefault }) => isDefault) ?? null;
  const look = firmPrintLook(firm, company?.name || fallbackName, pictures, (id) =>
    printedBanksFor(banks, printFirms, id),
  );
  return { firm, look };
}

/**
 * Reads the company's data for printing. The result includes the state of all reads, because a bill must not be printed
 * before its logo and bank details are read.
 */
export function usePrintShop(wanted: boolean): ReadState & { readonly data: PrintShop } {
  const { companyId } = useCompanyData();
  const queryFor = (query: (companyId: string) => SqlQuery) => (wanted ? query(companyId) : null);
  const values = useRecordQuery(queryFor(SettingsRepository.allQuery), SettingsRepository.mapAll);
  const company = useRecordQuery(queryFor(CompanyRepository.companyQuery), CompanyRepository.mapCompany);
  const firms = useRecordQuery(queryFor(FirmRepository.firmsQuery), FirmRepository.mapFirms);
  const pictures = useRecordQuery(queryFor(PrintingRepository.firmAssetsQuery), mapFirmAssets);
  const banks = useRecordQuery(queryFor(PrintingRepository.bankAccountsQuery), PrintingRepository.mapBankAccounts);
  const printFirms = useRecordQuery(queryFor(BankRepository.printFirmsQuery), BankRepository.mapPrintFirms);
  return useGathered({ values, company, firms, pictures, banks, printFirms });
}
