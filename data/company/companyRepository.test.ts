import { expect, test } from 'vitest';
import { Hlc } from '../store/clock';
import { addRow, openTestCompany, shop } from '../testing/company';
import { CompanyRepository, type GodownInput } from './companyRepository';

test('a company has the GSTIN of its default firm, even if two firms are marked as default', async () => {
  const db = await openTestCompany();
  const { sql, params } = CompanyRepository.companyQuery(shop.companyId);
  const company = async () => CompanyRepository.mapCompany(await db.getAll(sql, params));
  const own = { gstin: '27ABCDE1234F1Z0', gstRegistration: 'regular', stateCode: '27', defaultFirmId: shop.firmId };
  expect(await company()).toMatchObject({ ...own, baseCurrency: 'INR', fyStartMonth: 4 });

  await addRow(db, 'firms', { id: 'a-firm', is_default: 1, state_code: '07', created_at: '2025-02-01T00:00:00.000Z' });
  expect(await company()).toMatchObject(own);

  await db.execute("UPDATE firms SET is_default = 0, gst_registration = ''");
  expect(await company()).toMatchObject({
    defaultFirmId: null,
    gstin: null,
    gstRegistration: 'unregistered',
    stateCode: '',
  });
  expect(CompanyRepository.mapCompany([])).toBeNull();
});

const input: GodownInput = {
  orgId: shop.orgId,
  companyId: shop.companyId,
  name: ' Annexe ',
  code: ' w1 ',
  addressText: 'Mill Road\nPune ',
  pincode: '411001',
  godownType: 'retail',
  phone: '',
  email: '',
  gstin: '27abcde1234f1z0',
};

test('godowns can be added and changed, and the main godown remains the main one', async () => {
  const db = await openTestCompany();
  const repository = new CompanyRepository(db, new Hlc(shop.deviceId));
  const id = await repository.createBranch(input);
  await repository.updateBranch(shop.godownId, { ...input, name: 'Zeta' });
  await addRow(db, 'branches', { id: 'closed', name: 'A', deleted_at: '2025-01-01T00:00:00.000Z' });

  const { sql, params } = CompanyRepository.branchesQuery(shop.companyId);
  const branches = CompanyRepository.mapBranches(await db.getAll(sql, params));
  const address = '{"line1":"Mill Road\\nPune","pincode":"411001"}';
  expect(branches).toMatchObject([
    { id: shop.godownId, name: 'Zeta', code: 'MAIN', godownType: 'main', isDefault: true, address },
    { id, name: 'Annexe', code: 'W1', godownType: 'retail', isDefault: false, gstin: '27ABCDE1234F1Z0' },
    { id: shop.otherGodownId },
  ]);
});

test('changes and documents that wait for upload are counted', async () => {
  const db = await openTestCompany();
  for (const notes of ['a', 'b', 'c']) {
    await db.execute(
      notes === 'a' ? "INSERT INTO invoices (id, notes) VALUES ('bill', ?)" : 'UPDATE invoices SET notes = ?',
      [notes],
    );
  }
  await db.execute("UPDATE items SET name = 'Fine soap' WHERE id = ?", [shop.soap]);
  const count = async ({ sql }: { sql: string }) => CompanyRepository.mapCount(await db.getAll(sql));
  expect(await count(CompanyRepository.pendingCountQuery())).toBe(4);
  expect(await count(CompanyRepository.pendingBillsQuery())).toBe(1);
});
