import { expect, test } from 'vitest';
import type { CompanyDatabase } from '../store/database';
import { documentInput, openBooks, paymentInput } from '../testing/books';
import { addRow, openTestCompany, shop } from '../testing/company';
import { read } from '../testing/read';
import { BankRepository } from './bankRepository';

const day = (n: number) => new Date(Date.UTC(2025, 0, 1 + n)).toISOString().slice(0, 10);

async function post(db: CompanyDatabase, id: string, sourceId: string, type: string, date: string, amount: number) {
  await addRow(db, 'journal_entries', { id, source_id: sourceId, source_type: type, entry_date: date });
  const line = { entry_id: id, account_code: 'BANK', bank_account_id: shop.bankId, credit_minor: 0 };
  await addRow(db, 'journal_lines', { ...line, id: `${id}-1`, debit_minor: amount });
}

test('the pages of a busy account together contain every transaction once', async () => {
  const db = await openTestCompany();
  // One receipt a day for twenty days, and up to forty more on each of the last five days. Some were cancelled or
  // changed on the last day. Some have no record, or a record with another date than the journal entry.
  for (let n = 0; n < 180; n++) {
    const date = day(n < 20 ? n : 16 + n / 40);
    const id = `receipt-${(n * 37) % 180}`;
    if (n % 9 !== 0) {
      await addRow(db, 'payments', { id, kind: 'in', pay_date: n % 5 === 0 ? day(15 + (n % 7)) : date });
    }
    await post(db, `e${n}`, id, 'payment', date, 100 + n);
    if (n % 7 === 0) await post(db, `r${n}`, id, 'reversal', day(20), -100 - n);
    if (n < 20 && n % 3 === 0) await post(db, `c${n}`, id, 'payment', day(20), 50);
  }
  await post(db, 'opening', shop.bankId, 'bank_opening', day(20), 5000);

  const page = async (limit: number, offset: number) => {
    const query = BankRepository.transactionsQuery(shop.bankId, limit, offset);
    const rows = await read(db, query, BankRepository.mapTransactions);
    return rows.map((row) => row.sourceId);
  };
  const whole = await read(
    db,
    BankRepository.transactionsQuery(shop.bankId, 1000, 0, { oldestFirst: true }),
    BankRepository.mapTransactions,
  );
  const expected = whole.map((row) => row.sourceId).toReversed();
  expect(expected).toHaveLength(156);
  for (const size of [5, 50]) {
    const pages = [];
    for (let offset = 0; offset < expected.length; offset += size) pages.push(...(await page(size, offset)));
    expect(pages).toEqual(expected);
  }
});

test('a search in a busy account finds the same as in a small one, without reading every line', async () => {
  const { db, finalizer } = await openBooks();
  const { orgId, companyId, bankId, otherBankId } = shop;
  const bank = { mode: 'upi', bankAccountId: bankId } as const;
  const owner = { orgId, companyId, date: '2025-06-04' };
  const rent = { partyId: shop.supplier, receivedRows: [{ ...bank, amountMinor: 900n }] };
  await finalizer.finalizeNew(documentInput('sale', { receivedRows: [{ ...bank, amountMinor: 1800n }] }));
  await finalizer.finalizeNew(documentInput('expense', rent));
  await finalizer.finalizePayment(paymentInput(3000n, { ...bank, partyId: shop.otherCustomer }));
  await finalizer.finalizePayment(paymentInput(700n, { mode: 'cheque', partyId: shop.trader }), { id: 'cheque' });
  await finalizer.saveTransfer({
    ...owner,
    kind: 'cheque_deposit',
    toBankAccountId: bankId,
    amountMinor: 700n,
    cheque: { sourceId: 'cheque', rowId: '' },
  });
  const sides = { fromBankAccountId: bankId, toBankAccountId: otherBankId };
  await finalizer.saveTransfer({ ...owner, ...sides, kind: 'bank_to_bank', amountMinor: 500n, description: 'Shift' });
  await post(db, 'opening', bankId, 'bank_opening', '2025-06-01', 5000);

  const found = async (search: string) => {
    const filter = { search };
    const rows = await read(
      db,
      BankRepository.transactionsQuery(bankId, 50, 0, filter),
      BankRepository.mapTransactions,
    );
    const count = await read(db, BankRepository.transactionsCountQuery(bankId, filter), BankRepository.mapCount);
    expect(count).toBe(rows.length);
    return [search, rows.map(({ kind }) => kind).sort()];
  };
  const all = ['bank_to_bank', 'cheque_deposit', 'expense', 'opening', 'payment_in', 'sale'];
  const table: [string, string[]][] = [
    ['asha', ['sale']],
    ['BINA', ['payment_in']],
    ['ravi', ['cheque_deposit']],
    // Also matches "Current account".
    ['rent', ['bank_to_bank', 'cheque_deposit', 'expense']],
    ['hif', ['bank_to_bank']],
    ['1', ['payment_in', 'sale']],
    ['nobody', []],
    ['%', all],
  ];
  for (const row of table) expect(await found(row[0])).toEqual(row);

  // Thousands of lines, so that the account counts as a busy one. They add up to zero, so the list shows no transaction
  // for them.
  await post(db, 'churn', 'churn', 'payment', '2025-06-02', 0);
  await db.execute(
    `WITH RECURSIVE line(n) AS (SELECT 0 UNION ALL SELECT n + 1 FROM line WHERE n < 5999)
      INSERT INTO ps_data__journal_lines (id, data)
      SELECT 'churn-line-' || n, json_set(data, '$.debit_minor', n % 2 * 2 - 1) FROM line, ps_data__journal_lines
      WHERE id = 'churn-1'`,
  );
  for (const row of table) expect(await found(row[0])).toEqual(row);

  const { sql, params } = BankRepository.transactionsCountQuery(bankId, { search: 'asha' });
  const plan = (await db.getAll(`EXPLAIN QUERY PLAN ${sql}`, params)).map(({ detail }) => String(detail));
  // The `list` index contains the searched columns. Without it, SQLite would read the JSON of every record.
  for (const table of ['payments', 'invoices']) {
    expect(plan.find((step) => step.includes(`ps_data__${table} `))).toContain(`INDEX ps_data__${table}__list`);
  }
});
