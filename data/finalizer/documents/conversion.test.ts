import { expect, test } from 'vitest';
import { toDecimal } from '@/domain/money/decimal';
import { ChequeRepository } from '../../cashbank/chequeRepository';
import { remainingLines, sourceState } from '../../documents/conversionSource';
import { invoicesQuery, mapInvoiceWindow, mapSettlement, settlementQuery } from '../../documents/invoiceList';
import { endEffectsQuery, mapEndEffects } from '../../ledger/endEffects';
import type { CompanyDatabase } from '../../store/database';
import { readQuery } from '../../store/readQuery';
import { documentInput, inEffect, line, openBooks } from '../../testing/books';
import { shop } from '../../testing/company';
import type { DocumentInput, LineInput } from './documentInput';

const ten = [line('plain', '10')];

async function lineId(db: CompanyDatabase, documentId: string): Promise<string> {
  return `${(await db.get('SELECT id FROM invoice_lines WHERE invoice_id = ?', [documentId])).id}`;
}

async function chequesInHand(db: CompanyDatabase) {
  const { sql, params } = ChequeRepository.chequesQuery(shop.companyId);
  return ChequeRepository.mapCheques(await db.getAll(sql, params)).filter((cheque) => !cheque.transferId);
}

test('a bill must take exactly the advance of its order, which is reversed when the bill is cancelled', async () => {
  const { db, finalizer } = await openBooks();
  const order = documentInput('sale_order', { lines: ten, receivedRows: [{ mode: 'cash', amountMinor: 50_000n }] });
  expect(await finalizer.finalizeNew(order, { id: 'order' })).toMatchObject({ grandTotalMinor: 118_000n });
  const bill = (amountMinor: bigint) =>
    documentInput('sale', {
      lines: ten,
      receivedRows: amountMinor > 0n ? [{ mode: 'advance', amountMinor }] : null,
      conversion: { sources: ['order'], bulk: false },
    });
  for (const wrong of [0n, 49_999n, 50_001n]) {
    await expect(finalizer.finalizeNew(bill(wrong))).rejects.toThrow(/^advance_mismatch$/);
  }
  await finalizer.finalizeNew(bill(50_000n), { id: 'bill' });
  await expect(finalizer.amendInvoice('bill', bill(0n))).rejects.toThrow(/^advance_mismatch$/);
  await expect(finalizer.cancelInvoice('order', 'Late')).rejects.toThrow(/^order_advance_billed$/);

  await finalizer.cancelInvoice('bill', 'Returned');
  expect([await inEffect(db, 'bill'), await inEffect(db, 'order')]).toEqual([[], []]);
  expect(await db.getAll(`SELECT narration FROM journal_entries WHERE source_type = 'reversal' ORDER BY hlc`)).toEqual([
    { narration: 'Cancel Sale 1' },
    { narration: 'Cancel Sale 1: advance of Sale order 1' },
  ]);
  await finalizer.cancelInvoice('order', 'Late');
});

test('a cheque received on an order can be deposited, and the bill cannot be deleted while it is', async () => {
  const { db, finalizer } = await openBooks();
  const cheque = { id: 'chq', mode: 'cheque', amountMinor: 10_000n };
  await finalizer.finalizeNew(documentInput('sale_order', { receivedRows: [cheque] }), { id: 'order' });
  await finalizer.finalizeNew(documentInput('purchase_order', { receivedRows: [cheque] }), { id: 'ordered' });
  await finalizer.finalizeNew(documentInput('estimate'));
  expect((await chequesInHand(db)).map(({ sourceId, direction }) => [sourceId, direction])).toEqual([
    ['ordered', 'out'],
    ['order', 'in'],
  ]);
  const deposit = {
    orgId: shop.orgId,
    companyId: shop.companyId,
    kind: 'cheque_deposit',
    amountMinor: 10_000n,
    date: '2025-06-20',
    cheque: { sourceId: 'order', rowId: 'chq' },
  } as const;
  const deposited = await finalizer.saveTransfer(deposit);
  const bill = documentInput('sale', {
    receivedRows: [{ mode: 'advance', amountMinor: 10_000n }],
    conversion: { sources: ['order'], bulk: false },
  });
  await finalizer.finalizeNew(bill, { id: 'bill' });
  await expect(finalizer.cancelInvoice('order', 'Late')).rejects.toThrow(/^order_advance_billed$/);
  await expect(finalizer.deleteInvoice('bill')).rejects.toThrow(/^cheque_closed$/);

  await finalizer.deleteTransfer(deposited);
  await finalizer.deleteInvoice('bill');
  expect((await chequesInHand(db)).map(({ sourceId }) => sourceId)).toEqual(['ordered']);
  await expect(finalizer.saveTransfer(deposit)).rejects.toThrow(/^cheque_not_found$/);
});

test.each<[ordered: LineInput, billed: LineInput, left: string]>([
  [line('cup', '10'), line('cup', '24', { unitFactor: toDecimal('12') }), '8'],
  [line('cup', '120', { unitFactor: toDecimal('12') }), line('cup', '2'), '96'],
  [line('cup', '10', { unitFactor: toDecimal('12') }), line('cup', '8', { unitFactor: toDecimal('12') }), '2'],
  [line('cup', '1'), line('cup', '12', { unitFactor: toDecimal('12') }), '0'],
  [line('cup', '1'), line('cup', '13', { unitFactor: toDecimal('12') }), '0'],
])('an order is billed in part, in its own unit or another (%#)', async (ordered, billed, left) => {
  const { db, finalizer } = await openBooks();
  await finalizer.finalizeNew(documentInput('sale_order', { lines: [ordered] }), { id: 'order' });
  const sourceLineId = await lineId(db, 'order');
  const bill = documentInput('sale', {
    lines: [{ ...billed, sourceLineId }],
    conversion: { sources: ['order'], bulk: false, keepOpen: true },
  });
  await finalizer.finalizeNew(bill, { id: 'bill' });
  const remaining = async (except?: string) =>
    (await remainingLines(db, 'order', except)).map((rest) => rest.remaining.toString());
  expect(await remaining()).toEqual([left]);
  expect(await remaining('bill')).toEqual([ordered.qty.toString()]);
  expect(await sourceState(db, 'order', 'sale_order')).toBe(left === '0' ? 'completed' : 'partial');

  await finalizer.cancelInvoice('bill', 'Returned');
  expect(await remaining()).toEqual([ordered.qty.toString()]);
  expect(await sourceState(db, 'order', 'sale_order')).toBe(left === '0' ? 'completed' : 'partial');
});

test('twelve pieces that are billed one by one complete an order of one box', async () => {
  const { db, finalizer } = await openBooks();
  await finalizer.finalizeNew(documentInput('sale_order', { lines: [line('cup', '1')] }), { id: 'order' });
  const piece = line('cup', '1', { unitFactor: toDecimal('12'), sourceLineId: await lineId(db, 'order') });
  for (let billed = 0; billed < 12; billed++) {
    const conversion = { sources: ['order'], bulk: false, keepOpen: true };
    await finalizer.finalizeNew(documentInput('sale', { lines: [piece], conversion }));
  }
  expect(await sourceState(db, 'order', 'sale_order')).toBe('completed');
});

test.each([
  ['sale_order', 'sale'],
  ['purchase_order', 'purchase'],
] as const)('the advance on a %s is shown until its bill is cancelled', async (orderType, billType) => {
  const { db, finalizer } = await openBooks();
  await finalizer.finalizeNew(documentInput(orderType, { receivedRows: [{ mode: 'cash', amountMinor: 5_000n }] }), {
    id: 'order',
  });
  const amountsShown = async () => {
    const { receivedMinor, balanceMinor } = await readQuery(db, settlementQuery('order'), mapSettlement);
    const [row] = (
      await readQuery(db, invoicesQuery({ companyId: shop.companyId, docType: orderType }), mapInvoiceWindow)
    ).rows;
    const advanceReversedWith = (id: string) =>
      readQuery(db, endEffectsQuery(id), (rows) => mapEndEffects(rows)?.advanceMinor ?? 0n);
    return [
      receivedMinor,
      balanceMinor,
      row?.receivedOnBillMinor,
      await advanceReversedWith('order'),
      await advanceReversedWith('bill'),
    ];
  };
  expect(await amountsShown()).toEqual([5_000n, 6_800n, 5_000n, 5_000n, 0n]);
  const bill = documentInput(billType, {
    receivedRows: [{ mode: 'advance', amountMinor: 5_000n }],
    conversion: { sources: ['order'], bulk: false },
  });
  await finalizer.finalizeNew(bill, { id: 'bill' });
  expect(await amountsShown()).toEqual([5_000n, 0n, 5_000n, 5_000n, 5_000n]);
  await finalizer.cancelInvoice('bill', 'Returned');
  expect(await amountsShown()).toEqual([0n, 0n, 0n, 0n, 0n]);
});

test('a bill can only be made from open documents of the right type and party', async () => {
  const { finalizer } = await openBooks();
  const sources: Record<string, DocumentInput> = {
    estimate: documentInput('estimate'),
    'other estimate': documentInput('estimate'),
    order: documentInput('sale_order'),
    'paid order': documentInput('sale_order', { receivedRows: [{ mode: 'cash', amountMinor: 100n }] }),
    challan: documentInput('challan'),
    'other challan': documentInput('challan'),
    billed: documentInput('challan'),
    ended: documentInput('estimate'),
    'of another': documentInput('estimate', { partyId: shop.trader }),
    ordered: documentInput('purchase_order', { partyId: shop.customer }),
  };
  for (const [id, input] of Object.entries(sources)) await finalizer.finalizeNew(input, { id });
  await finalizer.cancelInvoice('ended', 'Late');
  const bill = (ids: string[], more: Partial<DocumentInput> = {}) =>
    finalizer.finalizeNew(documentInput('sale', { conversion: { sources: ids, bulk: false }, ...more }));
  await bill(['billed']);

  const refusals: [refusal: string, sources: string[]][] = [
    ['conversion_no_source', []],
    ['source_not_live', ['ended']],
    ['source_not_live', ['gone']],
    ['source_wrong_type', ['ordered']],
    ['source_wrong_type', ['challan', 'order']],
    ['source_other_party', ['of another']],
    ['source_converted', ['billed']],
    ['source_not_bulk', ['estimate', 'other estimate']],
    ['source_not_bulk', ['order', 'paid order']],
    ['advance_mismatch', ['paid order']],
  ];
  for (const [refusal, ids] of refusals) {
    await expect(bill(ids), `${ids}`).rejects.toThrow(new RegExp(`^${refusal}$`));
  }
  const stray = [line('plain', '1', { sourceLineId: 'gone' })];
  await expect(bill(['estimate'], { lines: stray })).rejects.toThrow(/^source_line_unknown$/);
  await bill(['challan', 'other challan', 'challan']);
  await expect(bill(['other challan'])).rejects.toThrow(/^source_converted$/);
});
