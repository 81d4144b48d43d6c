import { expect, test } from 'vitest';
import { documentInput, openBooks, paymentInput } from '../../testing/books';
import { addRow, shop } from '../../testing/company';
import type { BillLinkInput, DocumentInput } from '../documents/documentInput';

const traded = (docType: DocumentInput['docType'], more: Partial<DocumentInput> = {}) =>
  documentInput(docType, { partyId: shop.trader, ...more });

/**
 * Opens books with a sale of 118.00. The customer has paid 78.00 of it: 18.00 in cash with the bill, and 60.00 by a
 * payment that is linked to the bill. Some of the other documents can be set off against this sale, others cannot.
 */
async function openTraded() {
  const books = await openBooks();
  const { finalizer } = books;
  const sale = traded('sale', { receivedRows: [{ mode: 'cash', amountMinor: 1_800n }] });
  await finalizer.finalizeNew(sale, { id: 'sale' });
  await finalizer.finalizePayment(
    paymentInput(6_000n, { partyId: shop.trader, links: [{ invoiceId: 'sale', amountMinor: 6_000n }] }),
  );
  const others: Record<string, DocumentInput> = {
    first: traded('purchase'),
    second: traded('expense'),
    returned: traded('credit_note'),
    sold: traded('sale'),
    'other firm': traded('purchase', { firmId: shop.otherFirmId }),
    'other party': documentInput('purchase'),
    ended: traded('purchase'),
    estimate: traded('estimate'),
    'paid in cash': traded('purchase', { paymentMode: 'cash' }),
  };
  for (const [id, input] of Object.entries(others)) await finalizer.finalizeNew(input, { id });
  await finalizer.deleteInvoice('ended');
  return books;
}

const rows = (links: Record<string, bigint>): BillLinkInput[] =>
  Object.entries(links).map(([invoiceId, amountMinor]) => ({ invoiceId, amountMinor }));

test('a sale is set off against purchases and returns, and a new list replaces the old set-offs', async () => {
  const { db, finalizer } = await openTraded();
  const stored = () =>
    db.getAll(
      `SELECT receivable_invoice_id AS receivable, payable_invoice_id AS payable, amount_minor AS amount FROM bill_links
       WHERE deleted_at IS NULL ORDER BY payable_invoice_id`,
    );
  await finalizer.setBillLinks('sale', rows({ first: 1_000n, second: 500n }));
  await finalizer.setBillLinks('sale', rows({ first: 1_000n, returned: 3_000n }));
  expect(await stored()).toEqual([
    { receivable: 'sale', payable: 'first', amount: 1_000 },
    { receivable: 'sale', payable: 'returned', amount: 3_000 },
  ]);
  // Saves the set-off between the sale and the return again, now as a set-off of the return. The return is also set off
  // against another sale.
  await finalizer.setBillLinks('returned', rows({ sale: 3_000n, sold: 8_800n }));
  expect(await stored()).toHaveLength(3);
  await finalizer.setBillLinks('returned', []);
  expect(await stored()).toEqual([{ receivable: 'sale', payable: 'first', amount: 1_000 }]);
});

test('a bill can only be set off against open bills of the same party and firm', async () => {
  const { db, finalizer } = await openTraded();
  const refusals: [refusal: string, bill: string, links: Record<string, bigint>][] = [
    ['bill_links_not_allowed', 'estimate', { first: 1n }],
    ['bill_links_not_allowed', 'paid in cash', { sold: 1n }],
    ['over_available', 'sale', { 'paid in cash': 1n }],
    ['linked_bill_not_live', 'sale', { ended: 1n }],
    ['linked_bill_not_live', 'sale', { gone: 1n }],
    ['linked_bill_other_party', 'sale', { 'other party': 1n }],
    ['linked_bill_other_firm', 'sale', { 'other firm': 1n }],
    ['linked_bill_same_side', 'sale', { sold: 1n }],
    ['row_not_positive', 'sale', { first: 0n }],
    ['over_available', 'sale', { first: 11_801n }],
    ['over_linked', 'sale', { first: 4_000n, second: 1n }],
  ];
  for (const [refusal, bill, links] of refusals) {
    await expect(finalizer.setBillLinks(bill, rows(links)), refusal).rejects.toThrow(new RegExp(`^${refusal}$`));
  }
  await finalizer.setBillLinks('sale', rows({ first: 4_000n }));

  // Another device has linked a payment for the full total in the meantime. The set-off can still be removed.
  await addRow(db, 'payment_allocations', { id: 'far', payment_id: 'far', invoice_id: 'sale', amount_minor: 11_800 });
  await finalizer.setBillLinks('sale', []);
  expect(await db.getAll('SELECT 1 FROM bill_links WHERE deleted_at IS NULL')).toEqual([]);
});

test('the total of a bill cannot fall below its payments and set-offs', async () => {
  const { finalizer } = await openTraded();
  await finalizer.setBillLinks('sale', rows({ first: 4_000n }));
  const [received] = [{ mode: 'cash', amountMinor: 1_800n }];
  const discounted = (amount: string, more: Partial<DocumentInput> = {}) => {
    const sale = traded('sale', { receivedRows: [received], ...more });
    return finalizer.amendInvoice('sale', {
      ...sale,
      lines: sale.lines.map((line) => ({ ...line, unitPrice: line.unitPrice.minus(amount) })),
    });
  };
  await expect(discounted('50')).rejects.toThrow(/^links_exceed_total$/);
  await expect(discounted('10')).rejects.toThrow(/^received_exceeds_total$/);
  // The empty list removes the stored set-offs, so this lower total is allowed.
  await discounted('10', { billLinks: [] });
});
