/*
 * Runs the static queries of `LedgerQueries` against a test database and passes the rows through
 * the matching mappers, so that SQL and mapping are checked together. Each test opens its own
 * database.
 */
import { expect, test } from 'vitest';
import type { SqlQuery } from '../store/sql';
import { addRow, openTestCompany, shop } from '../testing/company';
import { LedgerQueries } from './ledgerQueries';

const { companyId } = shop;

test("a party's balance nets receivables and payables, and cash and bank balances are added up", async () => {
  const db = await openTestCompany();
  // The trader's balance is 500 - 800 = -300: the SALES line names the same party, but its account
  // code is not counted. Cash and bank give 300 - 1000 = -700.
  const lines: [account: string, party: string | null, debit: number, credit: number][] = [
    ['AR', shop.trader, 500, 0],
    ['AP', shop.trader, 0, 800],
    ['SALES', shop.trader, 0, 999],
    ['AR', shop.customer, 70, 0],
    ['CASH', null, 300, 0],
    ['BANK', null, 0, 1000],
  ];
  for (const [index, [account_code, party_id, debit_minor, credit_minor]] of lines.entries()) {
    await addRow(db, 'journal_lines', { id: `l${index}`, account_code, party_id, debit_minor, credit_minor });
  }
  const balance = async ({ sql, params }: SqlQuery) => LedgerQueries.mapBalance(await db.getAll(sql, params));
  expect(await balance(LedgerQueries.partyBalanceQuery({ companyId, partyId: shop.trader }))).toBe(-300n);
  // SUM over no rows is NULL, which the query turns into 0.
  expect(await balance(LedgerQueries.partyBalanceQuery({ companyId, partyId: 'nobody' }))).toBe(0n);
  expect(await balance(LedgerQueries.cashAndBankQuery(companyId))).toBe(-700n);
});

test('stock adds up without floating-point errors', async () => {
  const db = await openTestCompany();
  const place = { companyId, branchId: shop.godownId, itemId: shop.soap };
  // As binary floating-point numbers, 0.1 + 0.2 gives 0.30000000000000004. The result is compared
  // as text, so such an error would show.
  for (const qty_delta of ['0.1', '0.2']) {
    const row = { id: qty_delta, branch_id: shop.godownId, item_id: shop.soap, qty_delta };
    await addRow(db, 'stock_movements', row);
  }
  const { sql, params } = LedgerQueries.stockQuery(place);
  expect(LedgerQueries.mapStock(await db.getAll(sql, params)).toString()).toBe('0.3');
});

test('unresolved refused documents are listed, the newest first', async () => {
  const db = await openTestCompany();
  // Row 2 is resolved and must be left out. Row 3 was refused two days after row 1, so it comes
  // first.
  for (const [id, resolved_at] of [
    ['1', null],
    ['2', 'done'],
    ['3', null],
  ] as const) {
    await db.execute(
      'INSERT INTO rejected_documents (id, company_id, doc_type, rejected_at, resolved_at) VALUES (?, ?, ?, ?, ?)',
      [id, companyId, 'sale', `2025-05-0${id}`, resolved_at],
    );
  }
  const { sql, params } = LedgerQueries.rejectedDocumentsQuery(companyId);
  const documents = LedgerQueries.mapRejectedDocuments(await db.getAll(sql, params));
  expect(documents.map((document) => document.id)).toEqual(['3', '1']);
  // The insert leaves out `reason` and `number`. The required field is expected as an empty
  // string, the nullable one as null.
  expect(documents[0]).toMatchObject({ docType: 'sale', reason: '', number: null, resolvedAt: null });
});
