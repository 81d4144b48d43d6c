import { beforeEach, describe, expect, test } from 'vitest';
import { toDecimal } from '@/domain/money/decimal';
import { documentInput, line, openBooks, paymentInput } from '../../testing/books';
import { shop } from '../../testing/company';
import type { DocumentInput } from './documentInput';

type Input = Partial<DocumentInput>;

// Most rules are the same for sales and purchases.
describe.each([
  { billed: 'sale', returnType: 'credit_note', kind: 'in', party: shop.customer, other: shop.otherCustomer },
  { billed: 'purchase', returnType: 'debit_note', kind: 'out', party: shop.supplier, other: shop.trader },
] as const)('a $billed with returns', ({ billed, returnType, kind, party, other }) => {
  let { db, finalizer } = {} as Awaited<ReturnType<typeof openBooks>>;
  beforeEach(async () => {
    ({ db, finalizer } = await openBooks());
  });

  const book = (id: string, more: Input) => finalizer.finalizeNew(documentInput(billed, more), { id });
  const returnGoods = (id: string, more: Input, of = 'bill') =>
    finalizer.finalizeNew(documentInput(returnType, { refInvoiceId: of, ...more }), { id });
  const outcome = (work: Promise<unknown>) =>
    work.then(
      () => 'done',
      (error: Error) => error.message,
    );
  const amend = (more: Input, id = 'bill', docType: DocumentInput['docType'] = billed) =>
    outcome(finalizer.amendInvoice(id, documentInput(docType, more)));

  test('cannot change its party or firm, and cannot be cancelled or deleted', async () => {
    const ten = { lines: [line('plain', '10')] };
    await book('bill', ten);
    const links = [{ invoiceId: 'bill', amountMinor: 118_000n }];
    await finalizer.finalizePayment(paymentInput(118_000n, { kind, partyId: party, links }), { id: 'paid' });
    await finalizer.deletePayment('paid');
    await returnGoods('note', ten);
    expect([
      await amend({ ...ten, partyId: other }),
      await amend({ ...ten, firmId: shop.otherFirmId }),
      await outcome(finalizer.cancelInvoice('bill', 'Wrong')),
      await outcome(finalizer.deleteInvoice('bill')),
      await amend({ ...ten, refInvoiceId: 'bill', partyId: other }, 'note', returnType),
      await amend({ ...ten, notes: 'Thank you' }),
    ]).toEqual([
      'returned_other_party',
      'firm_linked',
      'bill_returned',
      'bill_returned',
      'ref_invoice_other_party',
      'done',
    ]);
    await finalizer.deleteInvoice('note');
    expect(await outcome(finalizer.cancelInvoice('bill', 'Wrong'))).toBe('done');
  });

  test('keeps its discount, and the price, discount and tax of returned goods, but can change otherwise', async () => {
    const percent = (rate: string) => ({ discountPct: toDecimal(rate) });
    const rupees = (amount: string) => ({ discount: toDecimal(amount) });
    const soap = line('plain', '10', percent('10'));
    const oil = line('oil', '2', rupees('20'));
    const bill = { lines: [soap, oil], docDiscount: toDecimal('50') };
    await book('bill', bill);
    await returnGoods('note', { lines: [line('plain', '5', percent('10'))] });
    const refused = [
      { ...bill, lines: [line('plain', '10', { ...percent('10'), unitPrice: '90' }), oil] },
      { ...bill, lines: [line('plain', '10', percent('20')), oil] },
      { ...bill, lines: [line('plain', '10', { ...percent('10'), gstRate: toDecimal('5') }), oil] },
      { ...bill, docDiscount: toDecimal('60') },
      // Only 4 pieces keep their terms, but 5 were returned.
      { ...bill, lines: [line('plain', '4', percent('10')), line('plain', '6'), oil] },
    ];
    for (const change of refused) expect(await amend(change)).toBe('returned_terms');
    if (billed === 'purchase') expect(await amend({ ...bill, reverseCharge: true })).toBe('returned_terms');
    expect(await amend({ ...bill, lines: [line('plain', '4', percent('10')), oil] })).toBe('billed_below_returned');

    const allowed = [
      { ...bill, lines: [line('plain', '12', percent('10')), oil] },
      { ...bill, lines: [line('oil', '3', { unitPrice: '300' }), line('plain', '5', percent('10')), line('cup', '1')] },
      // This is the same price, but it includes the tax.
      { ...bill, lines: [line('plain', '10', { ...percent('10'), unitPrice: '118', inclusive: true }), oil] },
      bill,
    ];
    for (const change of allowed) expect(await amend(change)).toBe('done');
  });

  test('keeps a charge that was returned', async () => {
    const freight = (unitPrice: string, gstRate = '18') => {
      const charged = line('plain', '1', { unitPrice, gstRate: toDecimal(gstRate) });
      return { ...charged, itemId: null, kind: 'charge' as const, description: 'Freight' };
    };
    await book('bill', { lines: [line('plain', '2'), freight('50')] });
    await returnGoods('note', { lines: [line('plain', '2'), freight('50')] });
    const lines = [line('plain', '2'), line('oil', '1')];
    expect([
      await amend({ lines }),
      await amend({ lines: [...lines, freight('40')] }),
      await amend({ lines: [...lines, freight('50', '5')] }),
      await amend({ lines: [...lines, freight('50')] }),
    ]).toEqual(['returned_terms', 'returned_terms', 'returned_terms', 'done']);

    // If only a part of a charge was returned, the charge can still be lowered, but must keep its tax.
    await book('other', { lines: [line('plain', '2'), freight('150')] });
    await returnGoods('part', { lines: [line('plain', '1'), freight('50')] }, 'other');
    const changeFreight = (...typed: Parameters<typeof freight>) =>
      amend({ lines: [line('plain', '2'), freight(...typed)] }, 'other');
    expect([await changeFreight('150', '12'), await changeFreight('60')]).toEqual(['returned_terms', 'done']);
  });

  test('lets each serial number be returned once, and only from its own bill', async () => {
    const phones = (...serialNos: string[]) => ({ lines: [line('phone', `${serialNos.length}`, { serialNos })] });
    await book('bill', phones('A-1', 'A-2'));
    await book('later', phones('B-1'));
    expect([
      await outcome(returnGoods('wrong', phones('B-1'))),
      await outcome(returnGoods('right', phones('a-1'))),
      await outcome(returnGoods('again', phones('A-1'))),
      await amend(phones('A-3', 'A-2')),
      await amend({ ...phones('A-2'), refInvoiceId: 'bill' }, 'right', returnType),
      await amend(phones('A-3', 'A-2')),
      await outcome(returnGoods('other', phones('B-1'), 'later')),
    ]).toEqual(['return_other_serial', 'done', 'return_other_serial', 'returned_terms', 'done', 'done', 'done']);
    // One of these two phones was billed without its serial number, so one can be returned with any number.
    await book('unnamed', { lines: [line('phone', '2', { serialNos: ['C-1'] })] });
    expect([
      await outcome(returnGoods('one', phones('C-9'), 'unnamed')),
      await outcome(returnGoods('two', phones('C-8'), 'unnamed')),
    ]).toEqual(['done', 'return_other_serial']);
  });

  test('lets no more money be refunded than is left of the bill', async () => {
    const priced = (unitPrice: string, qty = '1') => ({ lines: [line('plain', qty, { unitPrice })] });
    await book('bill', priced('33.33', '9'));
    const refund = async (id: string, price: string, qty: string) => outcome(returnGoods(id, priced(price, qty)));
    expect([
      await refund('typo', '333.30', '1'),
      await refund('little', '30', '1'),
      await refund('third', '33.33', '1'),
      await refund('more', '40', '7'),
      await refund('rest', '33.33', '7'),
    ]).toEqual(['return_above_bill_total', 'done', 'done', 'return_above_bill_total', 'done']);
    expect(await amend({ ...priced('333.30'), refInvoiceId: 'bill' }, 'third', returnType)).toBe(
      'return_above_bill_total',
    );
    expect(await db.getAll("SELECT id FROM invoices WHERE ref_invoice_id = 'bill'")).toHaveLength(3);
  });
});
