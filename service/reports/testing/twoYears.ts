import type { DocumentInput, LineInput } from '@/data/finalizer/documents/documentInput';
import { depositInput, documentInput, line, paymentInput } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import type { TestDevice } from '../../testing/testDevice';
import type { TestShop } from '../../testing/testShop';

const qty = toDecimal;
const place = { orgId: shop.orgId, companyId: shop.companyId, branchId: shop.godownId };
const loose = (itemId: string, pieces: string, price: string): LineInput => ({
  itemId,
  qty: qty(pieces),
  unitPrice: qty(price),
  gstRate: qty('18'),
});

/** Adds records that reports show and the test shop lacks, e.g. categories and party groups. */
function furnish({ write, row, set }: TestShop) {
  for (const key of ['godown.enabled', 'loyalty.enabled']) set(key, true);
  write('units', 'kg', { code: 'KGS', name: 'Kilos', decimals: 3, is_system: 1, uqc: 'KGS' });
  write('categories', 'wash', { name: 'Washing' });
  write('categories', 'home', { name: 'Household' });
  write('item_categories', 'soap-wash', { item_id: shop.soap, category_id: 'wash' });
  write('items', shop.soap, { category_id: 'wash', hsn_sac: '3401', tax_group_id: 'gst-18' });
  write('items', shop.repair, { hsn_sac: '998729' });
  write('items', 'nail', { ...row('items', shop.soap), name: 'Nail', hsn_sac: '7317', track_stock: 0 });
  write('party_groups', 'near', { name: 'Nearby' });
  write('party_groups', 'far', { name: 'Far off' });
  write('parties', shop.customer, { group_id: 'near' });
  const dealer = { kind: 'supplier', gst_type: 'composition', state_code: '27', gstin: '27AAPFU0939F1ZV' };
  write('parties', 'small', { name: 'Small', ...dealer });
}

async function tradeIn(year: number, { finalizer, stock }: TestDevice) {
  const save = async (docType: DocumentInput['docType'], day: string, more: Partial<DocumentInput> = {}) =>
    (await finalizer.finalizeNew(documentInput(docType, { docDate: `${year}-${day}`, ...more }))).invoiceId;
  const batch = { batchNo: `B${year}` };
  const far = { partyId: shop.farCustomer, placeOfSupply: '29' };
  await save('purchase', '05-02', {
    lines: [
      line('soap', '50', { unitPrice: '61' }),
      line('phone', '2', { unitPrice: '7000', serialNos: [`${year}A`, `${year}B`] }),
      line('syrup', '20', { unitPrice: '50', batch }),
      loose('nail', '30', '9'),
    ],
  });
  await save('purchase', '05-03', { partyId: 'small', lines: [line('oil', '5', { unitPrice: '210' })] });
  await save('purchase', '05-04', {
    partyId: shop.trader,
    reverseCharge: true,
    lines: [line('soap', '5', { unitPrice: '50', itc: 'ineligible_17_5' })],
  });
  const sale = await save('sale', '05-10', {
    dueDate: `${year}-05-20`,
    docDiscount: qty('10'),
    lines: [
      line('soap', '20'),
      line('cup', '6', { unitCode: 'PCS', unitFactor: qty('12'), unitPrice: '12' }),
      line('syrup', '5', { batch }),
      line('phone', '1', { serialNos: [`${year}A`] }),
      loose(shop.repair, '1', '300'),
      loose('nail', '10', '15'),
      { ...line('plain', '1'), itemId: null, kind: 'charge', description: 'Packing' },
    ],
  });
  await save('sale', '05-11', {
    ...far,
    lines: [line('soap', '10', { discount: qty('20'), freeQty: qty('1') }), line('oil', '3')],
  });
  await save('sale', '05-12', { partyId: null, billingName: 'Walk in', paymentMode: 'cash' });
  await save('sale', '06-12', { ...far, firmId: shop.otherFirmId, lines: [line('oil', '2')] });
  await save('credit_note', '05-20', {
    refInvoiceId: sale,
    lines: [line('soap', '2')],
    billLinks: [{ invoiceId: sale, amountMinor: 1000n }],
  });
  await save('debit_note', '05-21', { lines: [line('soap', '1', { unitPrice: '61' })] });
  await save('expense', '05-22', { paymentMode: 'cash', lines: [{ ...line('plain', '1'), itemId: null }] });
  await save('sale_order', '06-01', { receivedRows: [{ mode: 'cash', amountMinor: 5000n }] });
  await save('challan', '06-02');
  await finalizer.finalizePayment(
    paymentInput(20000n, { payDate: `${year}-06-05`, links: [{ invoiceId: sale, amountMinor: 15000n }] }),
  );
  // This party has payments but no bills. It owes money between the dates of these two payments.
  const { otherCustomer: partyId } = shop;
  await finalizer.finalizePayment(paymentInput(500n, { kind: 'out', partyId, payDate: `${year}-05-06` }));
  await finalizer.finalizePayment(paymentInput(500n, { kind: 'in', partyId, payDate: `${year}-08-06` }));
  await finalizer.saveTransfer(depositInput(1000n, { date: `${year}-06-07` }));
  const broken = {
    delta: qty('-3'),
    costPerUnit: qty('60'),
    reason: 'Broken',
    at: new Date(`${year}-05-08T12:00:00Z`),
  };
  await stock.adjustStock({ ...place, itemId: shop.soap, ...broken });
  await finalizer.saveStockTransfer({
    ...place,
    date: `${year}-05-09`,
    fromGodownId: shop.godownId,
    toGodownId: shop.otherGodownId,
    lines: [{ itemId: shop.soap, qty: qty('5') }],
  });
}

/**
 * Enters opening stock, then the same bills, payments and stock movements in the financial years 2025-26 and 2026-27.
 */
export async function tradeTwoYears(company: TestShop, device: TestDevice): Promise<void> {
  furnish(company);
  await device.pull();
  for (const [itemId, pieces, cost] of [
    [shop.soap, '100', '60'],
    [shop.cup, '10', '90'],
    [shop.oil, '100', '200'],
  ] as const) {
    const opening = { qty: qty(pieces), costPerUnit: qty(cost), asOf: new Date('2025-04-01') };
    await device.stock.recordOpeningStock({ ...place, itemId, ...opening });
  }
  await tradeIn(2025, device);
  await tradeIn(2026, device);
}
