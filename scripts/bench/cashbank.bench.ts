import { AccountRepository } from '@/data/cashbank/accountRepository';
import { BankRepository } from '@/data/cashbank/bankRepository';
import { ChequeRepository } from '@/data/cashbank/chequeRepository';
import { type SqlQuery, sql } from '@/data/store/sql';
import { buildChart } from '@/domain/ledger/chart';
import { chartRows, expandableKeys } from '@/features/cashbank/chart/chartRows';
import { busy, openLargeCompany } from './largeCompany';
import { measure } from './measure';

const { companyId, bankId } = busy;
const db = await openLargeCompany();
const read = (query: SqlQuery) => db.getAll(query.sql, query.params);
const readAll = (...queries: SqlQuery[]) => Promise.all(queries.map(read));

/** The baseline: reads each line of the busy account once, as the account's balance requires. */
const eachLine = () =>
  read(
    sql`SELECT SUM(debit_minor - credit_minor) FROM journal_lines WHERE bank_account_id = ${bankId} AND account_code = 'BANK'`,
  );

await measure(
  'the list of bank accounts',
  () => readAll(BankRepository.banksQuery(companyId), BankRepository.printFirmsQuery(companyId)),
  eachLine,
);

for (const search of ['bina traders 1', 'bina', 'a']) {
  await measure(
    `a search of the busy account for "${search}": its first rows, and how many there are`,
    () => read(BankRepository.transactionsQuery(bankId, 300, 0, { search })),
    eachLine,
    { runs: 5, warmUp: 1 },
  );
}

await measure('the list of cheques', () => read(ChequeRepository.chequesQuery(companyId)), eachLine);

const parties = AccountRepository.mapPartyBalances(await read(AccountRepository.partyBalancesQuery(companyId)));
const sections = buildChart({
  accounts: AccountRepository.mapAccounts(await read(AccountRepository.accountsQuery(companyId))),
  ledgerBalances: AccountRepository.mapLedgerBalances(await read(AccountRepository.ledgerBalancesQuery(companyId))),
  parties,
  banks: AccountRepository.mapBankBalances(await read(AccountRepository.bankBalancesQuery(companyId))),
});
const expanded = expandableKeys(sections);

for (const [name, search] of [
  ['a toggle in the chart with all parties open', ''],
  ['a key in the search of the chart', 'a'],
] as const) {
  await measure(
    name,
    () => chartRows(sections, { filter: 'all', search, expanded }),
    () => parties.filter((party) => party.name.toLowerCase().includes(search)).map((party) => ({ ...party })),
  );
}
await db.close();
