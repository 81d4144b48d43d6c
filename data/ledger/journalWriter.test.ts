/*
 * Writes one journal entry with three lines in a transaction on a test database, then reads the
 * stored rows back. The checks cover the entry itself, the order and account lookup of its lines,
 * and the clock stamps of all rows.
 */
import { expect, test } from 'vitest';
import { Hlc } from '../store/clock';
import { addRow, openTestCompany, shop } from '../testing/company';
import { writeJournal } from './journalWriter';

test('a journal entry keeps its lines in order, even if an account was deleted', async () => {
  const db = await openTestCompany();
  // The lookup of account ids skips rows with `deleted_at`, so the code OLD finds no id although
  // its row exists. Its line must still be written, with a null `account_id`.
  await addRow(db, 'accounts', { id: 'old', code: 'OLD', kind: 'ledger', deleted_at: '2025-01-01T00:00:00.000Z' });
  let ids = 0;
  const ctx = { uuid: () => `id${++ids}`, hlc: new Hlc(shop.deviceId), deviceId: shop.deviceId, now: 'now' };
  const entryId = await db.writeTransaction((tx) =>
    writeJournal(
      tx,
      {
        orgId: shop.orgId,
        companyId: shop.companyId,
        branchId: null,
        sourceType: 'invoice',
        sourceId: 'bill',
        date: '2025-05-01',
        narration: 'Sale 1',
        lines: [
          { account: 'AR', debit: 500n, credit: 0n, partyId: shop.customer },
          { account: 'BANK', debit: 300n, credit: 0n, bankAccountId: shop.bankId },
          { account: 'OLD', debit: 0n, credit: 800n },
        ],
      },
      ctx,
    ),
  );
  expect(await db.getAll('SELECT * FROM journal_entries')).toEqual([
    expect.objectContaining({ id: entryId, entry_date: '2025-05-01', source_id: 'bill', device_id: shop.deviceId }),
  ]);
  // Sorted by `hlc`, not by `line_no`, so this also checks that the stamps rise in the order in
  // which the lines were passed.
  const lines = await db.getAll(
    `SELECT line_no, account_code, account_id, party_id, bank_account_id, debit_minor, credit_minor
      FROM journal_lines WHERE entry_id = ? ORDER BY hlc`,
    [entryId],
  );
  expect(lines.map((line) => Object.values(line))).toEqual([
    [1, 'AR', 'acc-AR', shop.customer, null, 500, 0],
    [2, 'BANK', 'acc-BANK', null, shop.bankId, 300, 0],
    [3, 'OLD', null, null, null, 0, 800],
  ]);
  // UNION drops duplicates, so 4 rows mean that the entry and its three lines all have different
  // stamps.
  const stamps = await db.getAll('SELECT hlc FROM journal_entries UNION SELECT hlc FROM journal_lines');
  expect(stamps).toHaveLength(4);
});
