/*
 * Runs the loyalty repository against a test company's database and checks its writes, queries and
 * mappers together. The first test writes through `adjust` and reads back through the watch and
 * the balance query. The second puts ledger rows and bills straight into the tables, so each
 * expected total can be worked out by hand. The third finalizes a real sale and looks for the
 * points it earned.
 */
import { expect, test, vi } from 'vitest';
import { Hlc } from '../store/clock';
import type { CompanyDatabase, SqlValue } from '../store/database';
import { documentInput, finalizerOf } from '../testing/books';
import { addRow, addSetting, openTestCompany, shop } from '../testing/company';
import { read } from '../testing/read';
import { LoyaltyRepository } from './loyaltyRepository';

const { orgId, companyId, customer, otherCustomer, farCustomer, trader } = shop;

/**
 * The spread comes last, so a row can replace the default party and date, as rows f and g below
 * do.
 */
const point = (db: CompanyDatabase, id: string, row: Record<string, SqlValue>) =>
  addRow(db, 'loyalty_ledger', { id, party_id: customer, entry_date: '2025-05-01', ...row });

test('points can be added and deducted manually, with a reason', async () => {
  const db = await openTestCompany();
  const loyalty = new LoyaltyRepository(db, new Hlc(shop.deviceId));
  const seen = vi.fn();
  const stop = loyalty.watchRecent({ companyId, partyId: customer }, seen);
  const input = { orgId, companyId, partyId: customer, date: '2025-06-01', expiresOn: '2026-06-01', note: ' Diwali ' };
  const added = await loyalty.adjust({ ...input, pointsC: 500n });
  const deducted = await loyalty.adjust({ ...input, pointsC: -200n, date: '2025-06-02' });
  const stored = { partyId: customer, partyName: 'Asha', kind: 'adjust', note: 'Diwali', invoiceId: null };
  // The watch delivers its rows asynchronously, so the test waits until the latest call matches
  // and ignores earlier ones. The newest date comes first, and the deduction has lost the expiry
  // date it was given.
  await vi.waitFor(() =>
    expect(seen.mock.lastCall?.[0]).toMatchObject([
      { ...stored, id: deducted, pointsC: -200n, expiresOn: null },
      { ...stored, id: added, pointsC: 500n, expiresOn: '2026-06-01' },
    ]),
  );
  stop();

  // The first two cases also have an empty note, which fixes the order of the checks: amount, then
  // date, then note.
  for (const [wrong, message] of [
    [{ pointsC: 0n, note: '' }, 'loyalty adjustment cannot be zero'],
    [{ pointsC: 1n, date: '2024-1-5', note: '' }, 'loyalty adjustment needs its date'],
    [{ pointsC: 1n, note: '  ' }, 'loyalty_note_required'],
  ] as const) {
    await expect(loyalty.adjust({ ...input, ...wrong })).rejects.toThrow(message);
  }
  // Still two entries, so the refused adjustments wrote nothing.
  const entries = await read(db, LoyaltyRepository.balanceQuery(customer), LoyaltyRepository.mapPointRows);
  expect(entries).toHaveLength(2);
  const days = ['2025-05-31', '2025-06-01', '2025-06-02', '2026-06-01'];
  // The 500 points count from their own date, and the deduction leaves 300 a day later. On the
  // expiry date itself they are already gone, and the balance is 0, not -200.
  expect(days.map((date) => LoyaltyRepository.availableOn(entries, date))).toEqual([0n, 500n, 300n, 0n]);
});

test('the loyalty screen shows the totals of earned and redeemed points', async () => {
  const db = await openTestCompany();
  await point(db, 'a', { kind: 'earn', points_c: 1000, invoice_id: 'bill' });
  await point(db, 'b', { kind: 'adjust', points_c: 200 });
  await point(db, 'c', { kind: 'adjust', points_c: -50 });
  await point(db, 'd', { kind: 'redeem', points_c: -300, invoice_id: 'used' });
  // A deleted entry: its 9 points must not appear in any result below.
  await point(db, 'e', { kind: 'earn', points_c: 9, deleted_at: '2025-05-02T00:00:00.000Z' });
  await point(db, 'f', {
    kind: 'revert',
    points_c: -300,
    party_id: otherCustomer,
    invoice_id: 'note',
    entry_date: '2025-06-01',
  });
  await point(db, 'g', { kind: 'earn', points_c: 700, party_id: farCustomer });
  // Deleting the party takes its 700 points out of the totals, the party list and the rows by
  // party, but its sale stays among the redeemed sales.
  await db.execute("UPDATE parties SET deleted_at = '2025-06-01' WHERE id = ?", [farCustomer]);
  const bill = { doc_type: 'sale', party_id: customer, loyalty_points_c: 300, loyalty_value_minor: 3000 };
  await addRow(db, 'invoices', { ...bill, id: 'used', number: 'S-1', doc_date: '2025-05-01' });
  await addRow(db, 'invoices', { ...bill, id: 'cancelled', status: 'cancelled' });
  await addRow(db, 'invoices', { ...bill, id: 'far', party_id: farCustomer, number: 'S-2', doc_date: '2025-05-01' });

  // Awarded is 1000 earned plus the positive adjustment of 200. The discount comes from the bill
  // `used` alone, since the others are cancelled or belong to the deleted party.
  expect(await read(db, LoyaltyRepository.cardsQuery(companyId), LoyaltyRepository.mapCards)).toEqual({
    awardedC: 1200n,
    discountMinor: 3000n,
  });
  // Each call also compares the count query with the rows of the window, so the two cannot drift
  // apart in their filters unnoticed.
  const list = async (search = '') => {
    const window = await read(
      db,
      LoyaltyRepository.partiesQuery({ companyId, search }),
      LoyaltyRepository.mapPartiesWindow,
    );
    const count = LoyaltyRepository.partiesCountQuery({ companyId, search });
    expect(await read(db, count, LoyaltyRepository.mapCount)).toBe(window.rows.length);
    return window.rows;
  };
  const nothing = { phone: '', balanceMinor: 0n };
  // Asha's claimed 350 is the 300 redeemed plus the 50 deducted by hand. Bina's revert counts as
  // neither earned nor claimed.
  expect(await list()).toEqual([
    { ...nothing, id: otherCustomer, name: 'Bina', earnedC: 0n, claimedC: 0n, discountMinor: 0n },
    { ...nothing, id: customer, name: 'Asha', earnedC: 1200n, claimedC: 350n, discountMinor: 3000n },
  ]);
  // The quote is matched as plain text, and no party has such a name.
  expect((await list("a' OR 1=1 --")).length).toBe(0);
  const redeemed = await read(db, LoyaltyRepository.redeemedSalesQuery(companyId), LoyaltyRepository.mapRedeemed);
  expect(redeemed.map(({ id, partyName, valueMinor }) => [id, partyName, valueMinor])).toEqual([
    ['far', 'Kiran', 3000n],
    ['used', 'Asha', 3000n],
  ]);
  const points = await read(db, LoyaltyRepository.companyPointRowsQuery(companyId), LoyaltyRepository.mapRowsByParty);
  expect([...points].map(([id, rows]) => [id, rows.map((row) => row.pointsC)])).toEqual([
    [customer, [1000n, 200n, -50n, -300n]],
    [otherCustomer, [-300n]],
  ]);
  // Naming a bill leaves out its own entries: the -300 redeemed on `used` is missing here.
  const own = await read(db, LoyaltyRepository.balanceQuery(customer, 'used'), LoyaltyRepository.mapPointRows);
  expect(own.map((row) => row.pointsC)).toEqual([1000n, 200n, -50n]);
  const recent = await read(db, LoyaltyRepository.recentQuery({ companyId, limit: 1 }), LoyaltyRepository.mapEntries);
  expect(recent.map((row) => row.id)).toEqual(['f']);
  // The revert is stored as -300 but read as a positive 300.
  const reverted = LoyaltyRepository.invoiceEarnedQuery('note', 'revert');
  expect(await read(db, reverted, LoyaltyRepository.mapPointsC)).toBe(300n);
});

test("the history of a party's points shows the bill of each entry", async () => {
  const db = await openTestCompany();
  // Switched on before the sale is finalized, because the points are expected as a result of
  // finalizing.
  await addSetting(db, 'loyalty.enabled', true);
  const { invoiceId, number } = await finalizerOf(db).finalizeNew(documentInput('sale', { partyId: trader }));
  expect(await read(db, LoyaltyRepository.invoiceEarnedQuery(invoiceId), LoyaltyRepository.mapPointsC)).toBe(118n);
  const history = LoyaltyRepository.partyTransactionsQuery(trader);
  expect(await read(db, history, LoyaltyRepository.mapTransactions)).toMatchObject([
    { kind: 'earn', pointsC: 118n, date: '2025-06-15', invoiceId, docType: 'sale', number, totalMinor: 11800n },
  ]);
});
