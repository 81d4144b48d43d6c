import { expect, test } from 'vitest';
import { toDecimal } from '@/domain/money/decimal';
import { writeCustomValue } from '../company/customValue';
import { StockRepository } from '../stock/stockRepository';
import { Hlc } from '../store/clock';
import { depositInput, documentInput, finalizerOf, line, now, paymentInput } from '../testing/books';
import { addRow, addSetting, openTestCompany, shop } from '../testing/company';
import { withStatementSpy } from '../testing/statements';

/** Tables of settings and the like, which stay small however much a shop sells. */
const smallTables =
  /(companies|firms|branches|currencies|company_settings|number_series|numbering_devices|doc_prefixes|units)\b/;

test('no query of the Finalizer scans a table that grows with the shop’s sales', async () => {
  const db = await openTestCompany();
  const parameterCounts = new Map<string, number>();
  const books = withStatementSpy(db, (sql, params) => parameterCounts.set(sql, params.length));
  const finalizer = finalizerOf(books);
  for (const key of ['loyalty.enabled', 'godown.enabled', 'godown.block_negative_transfer']) {
    await addSetting(db, key, true);
  }
  await addRow(db, 'custom_field_defs', { id: 'field', entity: 'invoice', key: 'colour', type: 'text' });

  const hlc = new Hlc(shop.deviceId);
  const stock = new StockRepository(books, hlc, { deviceId: shop.deviceId });
  const opening = { orgId: shop.orgId, companyId: shop.companyId, branchId: shop.godownId, itemId: shop.soap };
  await stock.recordOpeningStock({ ...opening, qty: toDecimal('5'), costPerUnit: toDecimal('2'), asOf: now });

  const party = { partyId: shop.trader };
  const goods = [line('phone', '1', { serialNos: ['A-1'] }), line('syrup', '5', { batch: { batchNo: 'B7' } })];
  await finalizer.finalizeNew(documentInput('purchase', { ...party, lines: goods }), { id: 'bought' });
  const order = documentInput('sale_order', {
    ...party,
    lines: goods,
    receivedRows: [{ mode: 'cheque', amountMinor: 50_000n }],
  });
  await finalizer.finalizeNew(order, { id: 'order' });
  const bill = documentInput('sale', {
    ...party,
    lines: goods,
    receivedRows: [{ mode: 'advance', amountMinor: 50_000n }],
    billLinks: [{ invoiceId: 'bought', amountMinor: 5_000n }],
    conversion: { sources: ['order'], bulk: false },
  });
  await finalizer.finalizeNew(bill, { id: 'bill' });
  await finalizer.amendInvoice('bill', { ...bill, notes: 'Thank you' });
  await finalizer.setBillLinks('bill', [{ invoiceId: 'bought', amountMinor: 4_000n }]);
  const returned = documentInput('credit_note', { ...party, refInvoiceId: 'bill', lines: [line('syrup', '1')] });
  await finalizer.finalizeNew(returned, { id: 'note' });

  await finalizer.finalizePayment(paymentInput(90_000n, party), { id: 'paid' });
  await finalizer.amendPayment('paid', paymentInput(80_000n, party));
  await finalizer.applyAdvance('bill');
  await finalizer.moveExtraToAdvance('bill').catch(() => {});
  await finalizer.setPaymentLinks('paid', [{ invoiceId: 'bill', amountMinor: 100n }]);
  const deposit = depositInput(100n, { date: '2025-06-20' });
  const transfer = await finalizer.saveTransfer(deposit);
  await finalizer.amendTransfer(transfer, { ...deposit, amountMinor: 200n });
  await finalizer.deleteTransfer(transfer);
  await finalizer.finalizePayment(paymentInput(100n, { mode: 'cheque' }), { id: 'cheque' });
  await finalizer.saveTransfer({ ...deposit, kind: 'cheque_deposit', cheque: { sourceId: 'cheque', rowId: '' } });
  const stockTransfer = await finalizer.saveStockTransfer({
    orgId: shop.orgId,
    companyId: shop.companyId,
    date: '2025-06-20',
    fromGodownId: shop.godownId,
    toGodownId: shop.otherGodownId,
    lines: [{ itemId: shop.soap, qty: toDecimal('5') }],
  });
  await finalizer.deleteStockTransfer(stockTransfer);
  await finalizer.cancelPayment('paid', 'Bounced');
  await finalizer.deleteInvoice('note');
  await finalizer.cancelInvoice('bill', 'Returned');
  await finalizer.deleteInvoice('order');

  const value = { ...opening, fieldId: 'field', entity: 'invoice', entityId: 'bill', value: 'red' } as const;
  const ctx = { uuid: () => 'value', hlc, now: now.toISOString() };
  await books.writeTransaction((tx) => writeCustomValue(tx, value, ctx));

  const scans: string[] = [];
  for (const [sql, params] of parameterCounts) {
    const plan = await db.getAll(`EXPLAIN QUERY PLAN ${sql}`, Array(params).fill(null));
    const details = plan.map((step) => `${step.detail}`);
    scans.push(
      ...details
        .filter((step) => /^SCAN ps_data__|AUTOMATIC/.test(step) && !smallTables.test(step))
        .map((step) => `${step}: ${sql}`),
    );
  }
  expect(parameterCounts.size).toBeGreaterThan(50);
  expect(scans).toEqual([]);
});
