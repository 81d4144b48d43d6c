import { expect, test } from 'vitest';
import { toDecimal } from '@/domain/money/decimal';
import { Hlc } from '../store/clock';
import { addRow, openTestCompany, shop } from '../testing/company';
import { read } from '../testing/read';
import { type ExpenseItemFields, ExpenseItemRepository } from './expenseItemRepository';

const { orgId, companyId } = shop;

const rent: ExpenseItemFields = {
  name: ' Rent ',
  hsnSac: ' 9972 ',
  description: '',
  price: toDecimal('1500.50'),
  priceInclusive: true,
  taxGroupId: 'gst-18',
  taxRateId: null,
  taxCode: 'gst',
};

test('expense items can be saved, searched by part of their name and read by id', async () => {
  const db = await openTestCompany();
  const expenses = new ExpenseItemRepository(db, new Hlc(shop.deviceId));
  const save = (fields: Partial<ExpenseItemFields>, id?: string) =>
    expenses.save({ orgId, companyId, id, fields: { ...rent, ...fields } });
  const id = await save({});
  for (const name of ['office furniture', 'Fuel', "x' OR 1=1 --"]) await save({ name });
  const found = async (search?: string) => {
    const items = await read(db, ExpenseItemRepository.listQuery(companyId, search), ExpenseItemRepository.map);
    return items.map((item) => item.name);
  };
  expect(await found()).toEqual(['Fuel', 'office furniture', 'Rent', "x' OR 1=1 --"]);
  expect(await found(' fu ')).toEqual(['Fuel', 'office furniture']);
  expect(await found("' OR 1=1 --")).toEqual(["x' OR 1=1 --"]);

  const item = () => read(db, ExpenseItemRepository.itemQuery(id), ExpenseItemRepository.mapOne);
  expect(await item()).toEqual({ ...rent, id, name: 'Rent', hsnSac: '9972' });
  expect(await save({ name: 'Shop rent', taxGroupId: null }, id)).toBe(id);
  expect(await item()).toMatchObject({ name: 'Shop rent', taxGroupId: null });
  await db.execute("UPDATE expense_items SET deleted_at = '2025-07-01' WHERE id = ?", [id]);
  expect(await item()).toBeNull();
});

test('the total spent on an expense item is rounded only once', async () => {
  const db = await openTestCompany();
  const spend = async (id: string, status: string, line: Record<string, string | null>) => {
    await addRow(db, 'invoices', { id, doc_type: 'expense', status });
    await addRow(db, 'invoice_lines', { id: `line-${id}`, invoice_id: id, expense_item_id: 'rent', ...line });
  };
  await spend('a', 'finalized', { taxable: '100.005' });
  await spend('b', 'finalized', { taxable: '50', cgst: '4.5', sgst: '4.5' });
  await spend('c', 'cancelled', { taxable: '1000' });
  await spend('d', 'finalized', { taxable: '7', expense_item_id: null });
  const spent = await read(db, ExpenseItemRepository.spendQuery(companyId), ExpenseItemRepository.mapSpend);
  expect([...spent]).toEqual([['rent', 15901n]]);
});
