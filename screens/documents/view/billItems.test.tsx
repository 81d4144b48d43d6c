import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { openPrintShop } from '@/features/printing/testing';
import { SaleDetailScreen } from './SaleDetailScreen';

test.each([
  ['biller', false],
  ['stock_keeper', true],
])('a purchase tells its prices, and offers its print, only to who may see costs: %s', async (role, may) => {
  const { bill, wrapper } = await openPrintShop({ role });
  render(<SaleDetailScreen id={await bill('purchase')} />, { wrapper });
  await screen.findByText(/^2 PCS/);
  const seen = [screen.queryByText(/100\.00/), screen.queryByRole('button', { name: 'Print' })];
  expect(seen.map(Boolean)).toEqual([may, may]);
});
