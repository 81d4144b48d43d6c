import { expect, test } from 'vitest';
import type { CompanyDatabase } from '../store/database';
import { addRow, openTestCompany, shop } from '../testing/company';
import { read } from '../testing/read';
import { BankRepository } from './bankRepository';

const day = (n: number) => new Date(Date.UTC(2025, 0, 1 + n)).toISOString().slice(0, 10);

async function post(db: CompanyDatabase, id: string, sourceId: string, type: string, date: string, amount: number) {
  await addRow(db, 'journal_entries', { id, source_id: sourceId, source_type: type, entry_date: date });
  const line = { entry_id: id, account_code: 'BANK', bank_account_id: shop.bankId, credit_minor: 0 };
  await addRow(db, 'journal_lines', { ...line, id: `${id}-1`, debit_minor: amount });
}

test('the pages of a busy account put together are its whole list', async () => {
  const db = await openTestCompany();
  // A few quiet weeks, then forty receipts a day. Every seventh was cancelled on the last day, and old ones were changed.
  // Every fifth was given another date without being posted anew, as no version of the app should do, and every ninth
  // has lost its record.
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
