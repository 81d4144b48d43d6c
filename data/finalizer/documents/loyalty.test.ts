import { expect, test } from 'vitest';
import type { CompanyDatabase } from '../../store/database';
import { documentInput, line, openBooks } from '../../testing/books';
import { addRow, addSetting, shop } from '../../testing/company';
import type { DocumentInput } from './documentInput';

/** Turns on loyalty points: one for each 100.00, worth 1.00 and valid for 30 days. The customer has 50 points. */
async function openLoyalBooks() {
  const books = await openBooks();
  await addSetting(books.db, 'loyalty.enabled', true);
  await addSetting(books.db, 'loyalty.expiry_days', 30);
  const gift = { id: 'gift', party_id: shop.customer, kind: 'adjust', points_c: 5_000, entry_date: '2025-01-01' };
  await addRow(books.db, 'loyalty_ledger', gift);
  return books;
}

/** The loyalty entries of documents that are not in `seen` yet, as "party kind points expiry". */
async function newEntries(db: CompanyDatabase, seen: Set<unknown>): Promise<string[]> {
  const rows = await db.getAll('SELECT * FROM loyalty_ledger WHERE invoice_id IS NOT NULL ORDER BY hlc');
  const added = rows.filter((row) => !seen.has(row.id));
  for (const row of added) seen.add(row.id);
  return added.map((row) =>
    [row.party_id, row.kind, row.points_c, row.expires_at].filter((part) => part !== null).join(' '),
  );
}

/** A sale of 2500.00 without tax. */
const sale = (more: Partial<DocumentInput> = {}) =>
  documentInput('sale', { lines: [line('plain', '25', { taxCode: 'exempt' })], ...more });

test('changing a bill adds only the difference in points, and cancelling it reverses them all', async () => {
  const { db, finalizer } = await openLoyalBooks();
  const seen = new Set();
  const added = () => newEntries(db, seen);
  await finalizer.finalizeNew(sale({ loyaltyPointsC: 1_000n }), { id: 'bill' });
  expect(await added()).toEqual(['asha redeem -1000', 'asha earn 2490 2025-07-15']);
  expect(await db.get('SELECT loyalty_points_c, loyalty_value_minor FROM invoices')).toEqual({
    loyalty_points_c: 1_000,
    loyalty_value_minor: 1_000,
  });
  await finalizer.amendInvoice('bill', sale({ loyaltyPointsC: 600n }));
  expect(await added()).toEqual(['asha redeem 400', 'asha earn 4 2025-07-15']);
  // The points that the bill itself has redeemed are available to it again.
  await finalizer.amendInvoice('bill', sale({ loyaltyPointsC: 5_000n }));
  expect(await added()).toEqual(['asha redeem -4400', 'asha earn -44']);
  await finalizer.amendInvoice('bill', sale({ partyId: shop.otherCustomer }));
  expect(await added()).toEqual(['asha redeem 5000', 'asha earn -2450', 'bina earn 2500 2025-07-15']);

  await db.execute(`UPDATE company_settings SET value = 'false' WHERE key = 'loyalty.enabled'`);
  await finalizer.cancelInvoice('bill', 'Returned');
  expect(await added()).toEqual(['bina earn -2500']);
});

test('a return reverses the points that its goods earned, and returns those that were used for them', async () => {
  const { db, finalizer } = await openLoyalBooks();
  await finalizer.finalizeNew(sale(), { id: 'bill' });
  const seen = new Set();
  await newEntries(db, seen);
  const lines = [line('plain', '3', { taxCode: 'exempt' })];
  const note = documentInput('credit_note', { refInvoiceId: 'bill', loyaltyPointsC: 500n, lines });
  await finalizer.finalizeNew(note, { id: 'note' });
  expect(await newEntries(db, seen)).toEqual(['asha return 500 2025-07-15', 'asha revert -295']);
  // An older version may have calculated another number of points. The stored number is kept as long as the amount of
  // the return does not change.
  await db.execute("UPDATE loyalty_ledger SET points_c = -290 WHERE kind = 'revert'");
  await finalizer.amendInvoice('note', { ...note, notes: 'Torn' });
  expect(await newEntries(db, seen)).toEqual([]);
  await finalizer.finalizeNew({ ...note, refInvoiceId: null, loyaltyPointsC: 0n });
  expect(await newEntries(db, seen)).toEqual([]);
});

test('a customer owes no points after a bill is reduced to the quantity that was returned', async () => {
  const { db, finalizer } = await openLoyalBooks();
  const soldQty = (qty: string) => ({ lines: [line('plain', qty, { taxCode: 'exempt' })] });
  await finalizer.finalizeNew(sale(soldQty('10')), { id: 'bill' });
  await finalizer.finalizeNew(documentInput('credit_note', { refInvoiceId: 'bill', ...soldQty('8') }));
  // A point now costs twice as much to earn.
  await addSetting(db, 'loyalty.earn_amount_per_point', 20_000);
  await finalizer.amendInvoice('bill', sale(soldQty('8')));
  expect(await db.get('SELECT SUM(points_c) AS left FROM loyalty_ledger WHERE invoice_id IS NOT NULL')).toEqual({
    left: 0,
  });
});

test('a bill with an earlier date cannot use points that a later bill has used', async () => {
  const { finalizer } = await openLoyalBooks();
  // This bill uses 50 points and earns 24.5.
  await finalizer.finalizeNew(sale({ loyaltyPointsC: 5_000n }));
  const late = (loyaltyPointsC: bigint) => sale({ docDate: '2025-06-10', loyaltyPointsC });
  await expect(finalizer.finalizeNew(late(2_451n))).rejects.toThrow(/^loyalty_over_limit$/);
  await finalizer.finalizeNew(late(2_450n));
});

test('points are refused where they cannot be used', async () => {
  const { db, finalizer } = await openLoyalBooks();
  const refusals: [DocumentInput['docType'], Partial<DocumentInput>, string][] = [
    ['sale', { loyaltyPointsC: -1n }, 'loyalty_negative'],
    ['purchase', { loyaltyPointsC: 1n }, 'loyalty_not_sale'],
    ['credit_note', { loyaltyPointsC: 1n }, 'loyalty_not_converted'],
    ['sale', { loyaltyPointsC: 1n, partyId: null }, 'loyalty_needs_party'],
    ['sale', { loyaltyPointsC: 5_001n }, 'loyalty_over_limit'],
  ];
  for (const [docType, fault, message] of refusals) {
    await expect(finalizer.finalizeNew(documentInput(docType, fault))).rejects.toThrow(message);
  }
  await finalizer.finalizeNew(sale(), { id: 'bill' });
  const tooManyPoints = documentInput('credit_note', { refInvoiceId: 'bill', loyaltyPointsC: 11_801n });
  await expect(finalizer.finalizeNew(tooManyPoints)).rejects.toThrow('loyalty_exceeds_total');
  await db.execute(`UPDATE company_settings SET value = '1' WHERE key = 'loyalty.enabled'`);
  await expect(finalizer.finalizeNew(sale({ loyaltyPointsC: 1n }))).rejects.toThrow('loyalty_off');
});
