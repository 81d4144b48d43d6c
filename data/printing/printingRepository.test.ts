import { expect, test } from 'vitest';
import { Hlc } from '../store/clock';
import { addRow, openTestCompany, shop } from '../testing/company';
import { read } from '../testing/read';
import { PrintingRepository } from './printingRepository';

const { orgId, companyId } = shop;

async function openPrinting() {
  const db = await openTestCompany();
  return { db, printing: new PrintingRepository(db, new Hlc(shop.deviceId)) };
}

test("a new logo replaces the firm's former one", async () => {
  const { db, printing } = await openPrinting();
  const logo = { orgId, companyId, kind: 'logo', data: 'iVBOR', width: 20, height: 10 } as const;
  // Two saves at the same time must not add two logos.
  const [id, same] = await Promise.all([printing.saveAsset(logo), printing.saveAsset({ ...logo, data: 'iVBOR2' })]);
  expect(same).toBe(id);
  await printing.saveAsset({ ...logo, firmId: shop.otherFirmId });
  const pictures = (query = PrintingRepository.assetsQuery(companyId)) => read(db, query, PrintingRepository.mapAssets);
  const shown = { id, firmId: shop.firmId, kind: 'logo', data: 'iVBOR2', width: 20, height: 10, syncStatus: 'pending' };
  expect(await pictures()).toMatchObject([shown]);
  expect(await pictures(PrintingRepository.firmAssetsQuery(companyId))).toHaveLength(2);
  await printing.deleteAsset(id);
  expect(await pictures()).toEqual([]);
  expect(await printing.saveAsset(logo)).not.toBe(id);
  await expect(printing.saveAsset({ ...logo, companyId: 'other' })).rejects.toThrow();
});

test('custom fields are printed in their order, without empty ones', async () => {
  const { db } = await openPrinting();
  const values = {
    vehicle: { section: 'transport', sort_order: 1, type: 'text', text_value: 'MH 12' },
    empty: { section: 'transport', sort_order: 2, type: 'text', text_value: null },
    boxes: { section: null, sort_order: 2, type: 'number', number_value: '2.50' },
    due: { section: null, sort_order: 1, type: 'date', date_value: '2025-06-15' },
    insured: { section: 'transport', sort_order: 0, type: 'checkbox', bool_value: 1 },
    fragile: { section: 'transport', sort_order: 0, type: 'checkbox', bool_value: 0 },
  };
  for (const [id, { section, sort_order, type, ...value }] of Object.entries(values)) {
    await addRow(db, 'custom_field_defs', { id, label: id, section, sort_order, type, show_on_print: 1 });
    await addRow(db, 'custom_field_values', { id, field_id: id, entity: 'invoice', entity_id: 'bill', ...value });
  }
  const stale = { field_id: 'vehicle', entity: 'invoice', entity_id: 'bill', text_value: 'MH 11', updated_at: '2020' };
  await addRow(db, 'custom_field_values', { id: 'from another phone', ...stale });
  const printed = await read(db, PrintingRepository.customValuesQuery('bill'), PrintingRepository.mapCustomValues);
  expect(printed.map((each) => `${each.section} ${each.label} ${each.value}`)).toEqual([
    'general due 2025-06-15',
    'general boxes 2.50',
    'transport insured ✓',
    'transport vehicle MH 12',
  ]);
});

test('item details include deleted items, and work without any item', async () => {
  const { db } = await openPrinting();
  await addRow(db, 'items', { id: 'old', sku: 'A1', deleted_at: '2025-01-01' });
  const details = (ids: string[]) =>
    read(db, PrintingRepository.itemDetailsQuery(ids), PrintingRepository.mapItemDetails);
  expect(await details(['old', shop.soap])).toEqual(
    new Map([
      ['old', { code: 'A1' }],
      [shop.soap, { code: '' }],
    ]),
  );
  expect(await details([])).toEqual(new Map());
});

test('every print is counted', async () => {
  const { db, printing } = await openPrinting();
  await addRow(db, 'invoices', { id: 'bill', status: 'finalized', revision: 1 });
  await addRow(db, 'payments', { id: 'paid', print_count: 4 });
  for (let times = 0; times < 3; times++) await printing.markPrinted('bill');
  await printing.markPaymentPrinted('paid');
  const marks = 'print_count, sync_status, printed_at = updated_at AS dated';
  expect(await db.get(`SELECT ${marks} FROM invoices`)).toEqual({ print_count: 3, sync_status: 'pending', dated: 1 });
  expect(await db.get(`SELECT ${marks} FROM payments`)).toEqual({ print_count: 5, sync_status: 'pending', dated: 1 });
});
