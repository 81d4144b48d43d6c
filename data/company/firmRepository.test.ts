import { expect, test, vi } from 'vitest';
import { Hlc } from '../store/clock';
import { addRow, openTestCompany, shop } from '../testing/company';
import { read } from '../testing/read';
import { type FirmInput, FirmRepository } from './firmRepository';

const { orgId, companyId, firmId, otherFirmId } = shop;

const north: FirmInput = {
  name: ' North ',
  gstin: ' 07abcde1234f1z2 ',
  phone: '',
  email: '',
  address: ' Delhi ',
  pincode: '',
  stateCode: '07',
  description: ' Wholesale ',
  businessType: '',
  businessCategory: '',
};

async function openFirms() {
  const db = await openTestCompany();
  return { db, firms: new FirmRepository(db, new Hlc(shop.deviceId)) };
}

test('a new firm gets the GST scheme of the default firm, and number series of its own', async () => {
  const { db, firms } = await openFirms();
  const series = (id: string, doc_type: string, fy: string, device_id: string | null = '') =>
    addRow(db, 'number_series', { id, firm_id: firmId, doc_type, fy, device_id, next_number: 40 });
  await series('a', 'sale', '25-26');
  await series('b', 'sale', '24-25', null);
  await series('c', 'purchase', '25-26');
  await series('d', 'expense', '25-26', 'phone');
  await addRow(db, 'number_series', { id: 'e', firm_id: otherFirmId, doc_type: 'sale', fy: '25-26', device_id: '' });
  await db.execute("UPDATE firms SET gst_registration = 'composition' WHERE id = ?", [firmId]);

  const id = await firms.createFirm({ ...north, orgId, companyId });
  const all = await read(db, FirmRepository.firmsQuery(companyId), FirmRepository.mapFirms);
  expect(all.map((firm) => firm.id)).toEqual([otherFirmId, firmId, id]);
  expect(all[2]).toMatchObject({
    name: 'North',
    gstin: '07ABCDE1234F1Z2',
    gstRegistration: 'composition',
    address: 'Delhi',
    description: ' Wholesale ',
    businessType: 'none',
    aggregateTurnoverMinor: null,
    isDefault: false,
    syncStatus: 'pending',
  });
  const own = await db.getAll(
    'SELECT doc_type, fy, device_id, next_number FROM number_series WHERE firm_id = ? ORDER BY hlc',
    [id],
  );
  expect(own).toEqual([
    { doc_type: 'sale', fy: '24-25', device_id: '', next_number: 1 },
    { doc_type: 'purchase', fy: '25-26', device_id: '', next_number: 1 },
    { doc_type: 'sale', fy: '25-26', device_id: '', next_number: 1 },
  ]);
});

test("only the given fields of a firm's profile change, and its turnover can be set", async () => {
  const { db, firms } = await openFirms();
  const seen = vi.fn();
  const stop = firms.watchFirms(companyId, seen);
  const firm = () => seen.mock.lastCall?.[0].find((each: { id: string }) => each.id === firmId);
  await firms.updateFirm(firmId, { gstin: '  ', phone: ' 98200 ' });
  await firms.setAggregateTurnover(firmId, 50_000_000_00n);
  await vi.waitFor(() =>
    expect(firm()).toMatchObject({
      name: 'Test shop',
      gstin: '',
      phone: '98200',
      stateCode: '27',
      aggregateTurnoverMinor: 50_000_000_00n,
    }),
  );
  const { hlc } = firm();
  await firms.updateFirm(firmId, {});
  await expect(firms.setAggregateTurnover(firmId, -1n)).rejects.toThrow('aggregate turnover cannot be negative');
  expect(await db.get('SELECT hlc FROM firms WHERE id = ?', [firmId])).toEqual({ hlc });
  await firms.setAggregateTurnover(firmId, null);
  await vi.waitFor(() => expect(firm()).toMatchObject({ aggregateTurnoverMinor: null }));
  stop();
});

test('a company has exactly one default firm', async () => {
  const { db, firms } = await openFirms();
  const defaults = async () => {
    const all = await read(db, FirmRepository.firmsQuery(companyId), FirmRepository.mapFirms);
    return all.filter((firm) => firm.isDefault).map((firm) => firm.id);
  };
  await firms.setCompanyDefault(companyId, otherFirmId);
  expect(await defaults()).toEqual([otherFirmId]);
  await addRow(db, 'firms', { id: 'made elsewhere', is_default: 1 });
  await firms.setCompanyDefault(companyId, otherFirmId);
  expect(await defaults()).toEqual([otherFirmId]);
});

test('firms with documents or payments are counted', async () => {
  const { db } = await openFirms();
  const count = () => read(db, FirmRepository.firmsWithDocumentsQuery(companyId), FirmRepository.mapCount);
  await addRow(db, 'invoices', { id: 'old', firm_id: 'closed', deleted_at: '2025-01-02T00:00:00.000Z' });
  await addRow(db, 'invoices', { id: 'none', firm_id: null });
  expect(await count()).toBe(0);
  await addRow(db, 'invoices', { id: 'bill', firm_id: firmId });
  await addRow(db, 'payments', { id: 'receipt', firm_id: firmId });
  await addRow(db, 'payments', { id: 'other', firm_id: otherFirmId });
  expect(await count()).toBe(2);
});
