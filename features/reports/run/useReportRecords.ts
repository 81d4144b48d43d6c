import type { ReportParams } from '@/core/api/reports';
import { useCompanyData } from '@/core/company/companyContext';
import { useRecordQuery, useRepoQuery } from '@/core/company/useRepoQuery';
import { CompanyRepository } from '@/data/company/companyRepository';
import { ItemRepository } from '@/data/items/itemRepository';
import { MasterRepository } from '@/data/items/masterRepository';
import { PartyRepository } from '@/data/parties/partyRepository';
import type { ReportDef } from '@/domain/reports/reportDef';
import { useSaleSettings } from '../../shared/documents/saleSettings';
import { hasParam } from '../model/reportDefs';

/**
 * The records that a report's parameters refer to or offer. Each list is only read if the report has a parameter for
 * it.
 */
export function useReportRecords(def: ReportDef, { party_id, item_id }: ReportParams) {
  const { companyId } = useCompanyData();
  const { godowns } = useSaleSettings();
  const party = party_id ? PartyRepository.partyQuery(party_id) : null;
  const item = item_id ? ItemRepository.itemQuery(item_id) : null;
  const categories = hasParam(def, 'category_id') ? MasterRepository.categoriesQuery(companyId) : null;
  const partyGroups = hasParam(def, 'group_id') ? PartyRepository.groupsQuery(companyId) : null;
  // Offers no godowns if they are switched off in the settings: the stock of all godowns then counts as one.
  const branches = hasParam(def, 'branch_id') && godowns ? CompanyRepository.branchesQuery(companyId) : null;
  return {
    chosenParty: useRecordQuery(party, PartyRepository.mapPartyOrNull).data,
    chosenItem: useRecordQuery(item, ItemRepository.mapItemOrNull).data,
    categories: useRepoQuery(categories, MasterRepository.mapCategories).data,
    partyGroups: useRepoQuery(partyGroups, PartyRepository.mapGroups).data,
    branches: useRepoQuery(branches, CompanyRepository.mapBranches).data,
  };
}
