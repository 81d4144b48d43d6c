/*
 * Gathers the names and learned aliases against which spoken names are resolved. For each
 * requested field it reads a list, from the local database or, for users, through the query
 * client, together with the aliases of that field. All reads run in parallel and end up in two
 * objects keyed by field. A failed database list rejects the whole call, while failed members or
 * aliases become empty lists.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useCallback } from 'react';
import { useApi } from '@/core/app/accessors';
import { useCompanyData } from '@/core/company/companyContext';
import { memberName, membersQuery } from '@/core/team/members';
import { AiRepository } from '@/data/assistant/aiRepository';
import { BankRepository } from '@/data/cashbank/bankRepository';
import { CompanyRepository } from '@/data/company/companyRepository';
import { FirmRepository } from '@/data/company/firmRepository';
import { ItemRepository } from '@/data/items/itemRepository';
import { MasterRepository } from '@/data/items/masterRepository';
import { PartyRepository } from '@/data/parties/partyRepository';
import type { Row } from '@/data/store/database';
import { readQuery } from '@/data/store/readQuery';
import { text } from '@/data/store/rowReaders';
import type { NameField } from '../report/nameFields';
import type { LearnedName, NameTarget } from './resolveName';

/**
 * Both objects have keys only for the requested fields, so a field that was not requested is
 * undefined, not empty.
 */
export interface NameLists {
  readonly lists: Readonly<Partial<Record<NameField, readonly NameTarget[]>>>;
  readonly aliases: Readonly<Partial<Record<NameField, readonly LearnedName[]>>>;
}

/**
 * Has no entry for "user", whose names come from the members query in `listOf`. Any other new
 * field needs an entry here.
 */
const listQueries = {
  party: PartyRepository.namesQuery,
  godown: CompanyRepository.branchesQuery,
  item: ItemRepository.namesQuery,
  category: MasterRepository.categoriesQuery,
  firm: FirmRepository.firmsQuery,
  party_group: PartyRepository.groupNamesQuery,
  bank: BankRepository.banksQuery,
};

/**
 * Each query above must therefore return the columns `id` and `name`.
 */
const mapTargets = (rows: Row[]): NameTarget[] => rows.map((row) => ({ id: text(row, 'id'), name: text(row, 'name') }));

/**
 * Returns a function that reads all names for the given fields, e.g. of parties and items. The company's members are
 * left out if they cannot be read, e.g. while offline.
 */
export function useNameLists(): (fields: readonly NameField[]) => Promise<NameLists> {
  const { db, companyId } = useCompanyData();
  const api = useApi();
  const queryClient = useQueryClient();
  // The returned function keeps its identity until the database, company, API or query client
  // changes, so it can be a dependency of effects.
  return useCallback(
    async (fields) => {
      const members = () =>
        queryClient.fetchQuery(membersQuery(api, companyId)).then(
          (all) => all.map((member) => ({ id: member.userId, name: memberName(member) })),
          () => [],
        );
      // Must throw if the local database cannot be read: an empty list would mean that there is no such record.
      const listOf = (field: NameField) =>
        field === 'user' ? members() : readQuery(db, listQueries[field](companyId), mapTargets);
      // Aliases only improve the matching. Without them, names are still resolved by their
      // spelling, so a failed read need not stop the question.
      const aliasesOf = (field: NameField) =>
        readQuery(db, AiRepository.aliasesQuery(companyId, field), AiRepository.mapAliases).catch(() => []);
      // Keeps each result paired with its field, whichever read finishes first. One rejected read
      // rejects them all.
      const byField = async <List>(read: (field: NameField) => Promise<List>) =>
        Object.fromEntries(await Promise.all(fields.map(async (field) => [field, await read(field)] as const)));
      const [lists, aliases] = await Promise.all([byField(listOf), byField(aliasesOf)]);
      return { lists, aliases };
    },
    [db, companyId, api, queryClient],
  );
}
