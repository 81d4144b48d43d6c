import { expect, test } from 'vitest';
import { PrintingRepository } from '../printing/printingRepository';
import { Hlc } from '../store/clock';
import { depositInput, documentInput, inEffect, line, openBooks, paymentInput } from '../testing/books';
import { addRow, shop } from '../testing/company';
import { type FilledFrom, storedVersion } from './filledFrom';

const transfer = depositInput(20_000n);

/**
 * A document, a payment and a transfer, each with two functions. `save` saves the form of a user who has typed a note.
 * `edit` makes a different change, as if another device had made it while this form was open.
 */
async function openForms() {
  const { db, finalizer } = await openBooks();
  await finalizer.finalizeNew(documentInput('sale'), { id: 'bill' });
  await finalizer.finalizePayment(paymentInput(20_000n), { id: 'paid' });
  await finalizer.saveTransfer(transfer, { id: 'moved' });
  const forms = {
    bill: {
      table: 'invoices',
      edit: () => finalizer.amendInvoice('bill', documentInput('sale', { lines: [line('plain', '5')] })),
      save: (filledFrom: FilledFrom) =>
        finalizer.amendInvoice('bill', documentInput('sale', { notes: 'typed' }), { filledFrom }),
    },
    paid: {
      table: 'payments',
      edit: () => finalizer.amendPayment('paid', paymentInput(30_000n)),
      save: (filledFrom: FilledFrom) =>
        finalizer.amendPayment('paid', paymentInput(20_000n, { notes: 'typed' }), { filledFrom }),
    },
    moved: {
      table: 'cash_transfers',
      edit: () => finalizer.amendTransfer('moved', { ...transfer, amountMinor: 30_000n }),
      save: (filledFrom: FilledFrom) =>
        finalizer.amendTransfer('moved', { ...transfer, description: 'typed' }, { filledFrom }),
    },
  } as const;
  const version = async (id: keyof typeof forms) =>
    storedVersion(await db.get(`SELECT * FROM ${forms[id].table} WHERE id = ?`, [id]));
  return { db, finalizer, forms, version };
}

test.each(['bill', 'paid', 'moved'] as const)(
  'a form does not overwrite a change that was made since it was filled: %s',
  async (id) => {
    const { db, forms, version } = await openForms();
    const { table, edit, save } = forms[id];
    const filledFrom = { version: await version(id) };
    await edit();
    const storedState = async () => [await db.get(`SELECT * FROM ${table} WHERE id = ?`, [id]), await inEffect(db, id)];
    const stateBefore = await storedState();
    await expect(save(filledFrom)).rejects.toThrow(/^changed_elsewhere$/);
    expect(await storedState()).toEqual(stateBefore);

    // Two offline devices can both save a revision 2. The versions still differ, since they include the time.
    const shown = { version: await version(id) };
    await db.execute(`UPDATE ${table} SET amended_at = '2025-01-01T00:00:00.000Z' WHERE id = ?`, [id]);
    await expect(save(shown)).rejects.toThrow(/^changed_elsewhere$/);
    await save({ version: await version(id) });
  },
);

test('a bill that was printed and partly paid since its form was filled can be saved, and so can its payment', async () => {
  const { db, finalizer, forms, version } = await openForms();
  const filledFrom = { bill: { version: await version('bill') }, paid: { version: await version('paid'), links: [] } };
  await new PrintingRepository(db, new Hlc('office')).markPrinted('bill');
  await finalizer.setPaymentLinks('paid', [{ invoiceId: 'bill', amountMinor: 5_000n }]);
  const saved = await forms.bill.save(filledFrom.bill);
  await forms.paid.save(filledFrom.paid);
  // The form can be saved again, with the version that the first save returned.
  await forms.bill.save(saved);
  expect(await db.getAll('SELECT payment_id, amount_minor FROM payment_allocations WHERE deleted_at IS NULL')).toEqual([
    { payment_id: 'paid', amount_minor: 5_000 },
  ]);
});

test('a save only changes the set-offs that its user has changed', async () => {
  const { db, finalizer } = await openBooks();
  const credit = { partyId: shop.trader };
  for (const id of ['one', 'two', 'three']) await finalizer.finalizeNew(documentInput('purchase', credit), { id });
  const sale = documentInput('sale', { ...credit, lines: [line('plain', '5')] });
  const link = (invoiceId: string, amountMinor: bigint) => ({ invoiceId, amountMinor });
  const shown = [link('one', 100n), link('two', 200n)];
  await finalizer.finalizeNew({ ...sale, billLinks: shown }, { id: 'bill' });
  const links = async () =>
    (await db.getAll('SELECT * FROM bill_links WHERE deleted_at IS NULL ORDER BY payable_invoice_id')).map(
      (row) => `${row.payable_invoice_id} ${row.amount_minor}`,
    );
  await finalizer.setBillLinks('bill', [link('one', 150n), link('two', 200n), link('three', 300n)]);

  await finalizer.amendInvoice('bill', { ...sale, notes: 'typed', billLinks: shown }, { filledFrom: { links: shown } });
  expect(await links()).toEqual(['one 150', 'three 300', 'two 200']);
  await finalizer.setBillLinks('bill', [link('one', 100n)], { filledFrom: { links: shown } });
  expect(await links()).toEqual(['one 150', 'three 300']);
  // The amount that the other device has set off still counts towards the total.
  const cheap = { ...sale, lines: [line('plain', '1', { unitPrice: '1' })], billLinks: shown };
  await expect(finalizer.amendInvoice('bill', cheap, { filledFrom: { links: shown } })).rejects.toThrow(
    /^links_exceed_total$/,
  );
});

test('a payment cannot be reduced below the amount that another device has linked', async () => {
  const { db, finalizer } = await openBooks();
  await finalizer.finalizeNew(documentInput('sale'), { id: 'bill' });
  await finalizer.finalizePayment(paymentInput(10_000n), { id: 'paid' });
  await finalizer.setPaymentLinks('paid', [{ invoiceId: 'bill', amountMinor: 6_000n }]);
  // Two phones have each linked the payment to the bill.
  await addRow(db, 'payment_allocations', { id: 'again', payment_id: 'paid', invoice_id: 'bill', amount_minor: 1_000 });
  const lowerTo = (amountMinor: bigint) =>
    finalizer.amendPayment('paid', paymentInput(amountMinor), { filledFrom: { links: [] } });
  await expect(lowerTo(6_999n)).rejects.toThrow(/^over_allocated$/);
  await lowerTo(7_000n);
});
