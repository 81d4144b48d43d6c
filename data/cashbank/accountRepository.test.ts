/*
 * Checks the ledger accounts against a test company's database: their opening balances, the rules
 * for changing and deleting them, and the balances in the chart of accounts. Opening balances are
 * checked twice, as the value that can be read back and as the journal lines behind it. The
 * balance test posts a sale and a payment first, and then reads the totals of ledgers, parties and
 * bank accounts.
 */
import { expect, test } from 'vitest';
import { Hlc } from '../store/clock';
import { documentInput, finalizerOf, journalOf, paymentInput } from '../testing/books';
import { addRow, openTestCompany, shop } from '../testing/company';
import { read } from '../testing/read';
import { type AccountOpeningInput, AccountRepository } from './accountRepository';

const { orgId, companyId } = shop;

async function openAccounts() {
  const db = await openTestCompany();
  const accounts = new AccountRepository(db, new Hlc(shop.deviceId), { deviceId: shop.deviceId });
  const fields = { name: 'Van loan', type: 'liability', groupCode: 'LOANS' };
  // Saves the same account fields each time, so only the opening balance differs between calls. A
  // null id adds an account.
  const save = (id: string | null, side: AccountOpeningInput['side'], amountMinor: number, asOf = '2025-04-01') =>
    accounts.save({ orgId, companyId, id, fields, opening: { side, amountMinor, asOf } });
  const account = (id: string) => read(db, AccountRepository.accountQuery(id), AccountRepository.mapAccountOrNull);
  return { db, accounts, fields, save, account };
}

test('an account keeps its opening balance in the journal', async () => {
  const { db, save } = await openAccounts();
  const id = await save(null, 'dr', 50000);
  const opening = () =>
    read(db, AccountRepository.openingLinesQuery(id), (rows) => AccountRepository.mapOpening(rows, id));
  await save(id, 'cr', 20000, '2025-05-01');
  // Saving the same opening again must post nothing, which the journal below confirms: it has one
  // entry of 20000, not two.
  await save(id, 'cr', 20000, '2025-05-01');
  expect(await opening()).toEqual({ value: { side: 'cr', amountMinor: 20000n }, asOf: '2025-05-01' });
  // An amount of 0 removes the opening: the last entry is reversed and no new one is posted.
  await save(id, 'dr', 0);
  expect(await opening()).toEqual({ value: null, asOf: null });

  // Posted entries are not edited. Both openings stay here in full, each balanced against
  // `OPENING_EQ`.
  expect(await journalOf(db, id, 'account_opening')).toEqual([
    `Dr ${id} 50000`,
    'Cr OPENING_EQ 50000',
    'Dr OPENING_EQ 20000',
    `Cr ${id} 20000`,
  ]);
  // Each reversal swaps debit and credit of its entry, so together with the lines above the
  // account comes to 0.
  expect(await journalOf(db, id, 'account_opening_reversal')).toEqual([
    `Cr ${id} 50000`,
    'Dr OPENING_EQ 50000',
    `Dr ${id} 20000`,
    'Cr OPENING_EQ 20000',
  ]);
});

test('accounts can be added, changed and, if nothing was posted to them, deleted', async () => {
  const { db, accounts, fields, save, account } = await openAccounts();
  const id = await accounts.save({ orgId, companyId, fields });
  const stored = { id, code: id, name: 'Van loan', type: 'liability', kind: 'ledger', groupCode: 'LOANS' };
  expect(await account(id)).toEqual({ ...stored, parentLedgerCode: '', displayCode: '', isSystem: false });

  const opening = { side: 'dr', amountMinor: -1, asOf: '2025-04-01' } as const;
  const renamed = { ...fields, name: 'Loan', type: 'asset', displayCode: '21' };
  // The negative amount rejects the whole save, so the new name sent with it must not be stored
  // either.
  await expect(accounts.save({ orgId, companyId, id, fields: renamed, opening })).rejects.toThrow('opening_negative');
  expect(await account(id)).toMatchObject(stored);
  await accounts.save({ orgId, companyId, id, fields: renamed });
  // The name and the display code change, but the type stays "liability" although "asset" was
  // given.
  expect(await account(id)).toMatchObject({ ...stored, name: 'Loan', displayCode: '21' });

  await accounts.delete(id);
  // Deleting an unknown id does nothing and throws no error.
  await accounts.delete('nothing');
  expect(await account(id)).toBeNull();
  // The opening is set and then taken back. The balance is 0, but the journal still has lines for
  // this account, so it cannot be deleted.
  const used = await save(null, 'dr', 5);
  await save(used, 'dr', 0);
  await expect(accounts.delete(used)).rejects.toThrow('account_in_use');

  await addRow(db, 'accounts', { id: 'g', code: 'ASSETS', kind: 'group', enabled: 1 });
  const groups = () => read(db, AccountRepository.accountsQuery(companyId), AccountRepository.mapGroupsEnabled);
  expect([...(await groups())]).toEqual([['ASSETS', true]]);
  await accounts.setGroupEnabled('g', false);
  expect([...(await groups())]).toEqual([['ASSETS', false]]);
  // A group is not an account that can be opened, so the account query gives null for its id.
  expect(await account('g')).toBeNull();
});

test('the chart of accounts has the balance of every ledger, party and bank account', async () => {
  const { db } = await openAccounts();
  const finalizer = finalizerOf(db);
  await finalizer.finalizeNew(documentInput('sale'));
  await finalizer.finalizePayment(paymentInput(3_000n, { mode: 'upi', bankAccountId: shop.bankId }));
  const ledgers = await read(db, AccountRepository.ledgerBalancesQuery(companyId), AccountRepository.mapLedgerBalances);
  // Debit balances are positive and credit balances negative. The customer still owes 8,800 after
  // paying 3,000 into the bank, while the sales ledger stands at -10,000.
  expect([ledgers.get('AR'), ledgers.get('SALES'), ledgers.get('BANK')]).toEqual([8_800n, -10_000n, 3_000n]);
  const parties = await read(db, AccountRepository.partyBalancesQuery(companyId), AccountRepository.mapPartyBalances);
  expect(parties).toHaveLength(5);
  expect(parties).toContainEqual({ id: shop.customer, name: 'Asha', kind: 'customer', balanceMinor: 8_800n });

  // A deleted bank account must stay in the list with its balance, or its 3,000 would be missing
  // from the chart.
  await db.execute("UPDATE bank_accounts SET deleted_at = '2025-07-01'");
  const banks = await read(db, AccountRepository.bankBalancesQuery(companyId), AccountRepository.mapBankBalances);
  expect(banks).toEqual([{ id: shop.bankId, name: 'Current account', balanceMinor: 3_000n }]);
});
