import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { toDecimal } from '@/domain/money/decimal';
import { openPrintShop, twoSoaps } from '@/features/printing/testing';
import { BillRecordSheet } from './BillRecordSheet';
import { SaleDetailScreen } from './SaleDetailScreen';

test.each([
  ['biller', false],
  ['stock_keeper', true],
])('a purchase shows its prices and can be printed only if the user may see costs: %s', async (role, may) => {
  const { bill, wrapper } = await openPrintShop({ role });
  render(<SaleDetailScreen id={await bill('purchase')} />, { wrapper });
  await screen.findByText(/^2 PCS/);
  const seen = [screen.queryByText(/100\.00/), screen.queryByRole('button', { name: 'Print' })];
  expect(seen.map(Boolean)).toEqual([may, may]);
});

test('a line shows its own description, and the bill names each tax', async () => {
  const { bill, wrapper } = await openPrintShop();
  const components = [{ kind: 'other', rate: toDecimal('2'), name: 'Mandi tax' }] as const;
  const soap = {
    ...twoSoaps,
    gstRate: toDecimal('0'),
    taxCode: 'none',
    components,
    itemDescription: 'as a gift',
  } as const;
  render(<SaleDetailScreen id={await bill('sale', { lines: [soap] })} />, { wrapper });
  await screen.findByText('as a gift');
  for (const text of [/ · 2%/, 'Incl. Mandi tax 2% ₹4.00']) expect(screen.getByText(text)).toBeTruthy();
});

test('an amount paid with loyalty points is listed among the payments', async () => {
  const { bill, data, wrapper } = await openPrintShop();
  const id = await bill();
  await data.db.execute('UPDATE invoices SET loyalty_points_c = 5000, loyalty_value_minor = 2500 WHERE id = ?', [id]);
  render(<BillRecordSheet target={{ id, view: 'payments' }} onClose={() => {}} />, { wrapper });
  await screen.findByText('₹25.00 paid with 50 points');
});
