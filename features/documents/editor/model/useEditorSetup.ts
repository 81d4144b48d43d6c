import { useMemo } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { useFirms, useMultiFirm } from '@/core/company/firms';
import { usePermissions } from '@/core/company/permissions';
import { allReads, useRepoQuery } from '@/core/company/useRepoQuery';
import { CompanyRepository } from '@/data/company/companyRepository';
import { FirmRepository } from '@/data/company/firmRepository';
import { TaxRepository } from '@/data/company/taxRepository';
import { ItemRepository } from '@/data/items/itemRepository';
import { MasterRepository } from '@/data/items/masterRepository';
import type { DocType } from '@/domain/documents/documentTypes';
import { useLastPaymentType } from '../../../cashbank/banks/lastPaymentType';
import { useBankAccounts } from '../../../cashbank/banks/useBankAccounts';
import { usePostDatedCheques } from '../../../cashbank/cheques/postDatedCheques';
import { loyaltyRules } from '../../../parties/loyalty/loyaltyRules';
import { usePartySettings } from '../../../parties/partySettings';
import { useCustomFieldDefs } from '../../../shared/customFields/useCustomFields';
import { useSaleSettings } from '../../../shared/documents/saleSettings';
import { useBranches } from '../../../stock/godowns/useBranches';
import { useBatchSerialSettings } from '../../../stock/tracking/useBatchSerialSettings';

/** The company's settings and lists that the editor needs for any document. */
export type EditorSetup = ReturnType<typeof useEditorSetup>['setup'];

/** While `read` is loading, the settings are defaults. A bill that is started with them could be taxed wrongly. */
export function useEditorSetup(docType: DocType) {
  const company = useCompanyData();
  const { companyId } = company;
  const settings = useSaleSettings();
  const { shipping, creditLimit, read: settingsRead } = usePartySettings();
  const tracking = useBatchSerialSettings();
  const postDated = usePostDatedCheques().on;
  const { can } = usePermissions();
  const { firms, inEffect } = useFirms();
  const multiFirm = useMultiFirm();
  const godowns = useBranches();
  const banks = useBankAccounts();
  const lastPayment = useLastPaymentType(docType);
  const customDefs = useCustomFieldDefs('invoice');
  const taxChoices = useRepoQuery(TaxRepository.choicesQuery(companyId), TaxRepository.mapChoices);
  const units = useRepoQuery(MasterRepository.unitsQuery(companyId), MasterRepository.mapUnits);
  const pricesWithTax = useRepoQuery(ItemRepository.pricesWithTaxQuery(companyId), ItemRepository.mapPricesWithTax);
  const firmsRead = useRepoQuery(FirmRepository.firmsQuery(companyId), FirmRepository.mapFirms);
  const companyRead = useRepoQuery(CompanyRepository.companyQuery(companyId), CompanyRepository.mapCompany);
  const unitCodeOf = useMemo(() => {
    const codes = new Map<string | null, string>(units.data.map(({ id, code }) => [id, code]));
    return (unitId: string | null) => codes.get(unitId) ?? '';
  }, [units.data]);
  const rules = useMemo(() => loyaltyRules(settings.settings), [settings.settings]);

  const setup = {
    company,
    settings,
    shipping,
    /** Whether the company uses credit limits. */
    creditLimit,
    tracking,
    postDated,
    loyaltyRules: rules,
    can,
    firms,
    firmInEffect: inEffect,
    multiFirm,
    branches: godowns.all,
    bankAccounts: banks.accounts,
    lastPayment,
    customDefs: customDefs.data,
    taxChoices: taxChoices.data,
    pricesWithTax: pricesWithTax.data,
    units: units.data,
    unitCodeOf,
  };
  return {
    setup,
    read: allReads(settingsRead, companyRead, firmsRead, godowns, banks, customDefs, taxChoices, units, pricesWithTax),
  };
}
