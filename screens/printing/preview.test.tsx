import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { addRow, shop } from '@/data/testing/company';
import { openPrintShop } from '@/features/printing/testing';
import { router, useLocalSearchParams } from '@/ui/testing/router';
import { PrintPreviewScreen } from './PrintPreviewScreen';

test('on a phone, the receipt is shown as text, with a note that it cannot print Hindi names', async () => {
  const { bill, data, wrapper } = await openPrintShop();
  await data.db.execute("UPDATE parties SET name = 'आशा' WHERE id = ?", [shop.customer]);
  const id = await bill('estimate');
  render(<PrintPreviewScreen id={id} />, { wrapper });
  fireEvent.click(await screen.findByRole('radio', { name: 'Receipt' }));
  expect(screen.getByText(/Estimate For: \?\?\?/)).toBeTruthy();
  expect(
    screen.getByText('“Text Printing” prints English letters only. Other languages need “Local Language Printing”.'),
  ).toBeTruthy();
  expect(screen.queryByTitle('Page')).toBeNull();

  fireEvent.click(screen.getByRole('button', { name: 'Print receipt' }));
  await screen.findByText(/No thermal printer set up/);
  fireEvent.click(screen.getByRole('button', { name: 'Close preview' }));
  expect(router.replace).toHaveBeenLastCalledWith(`/sales/${id}`);
});

test.each([false, true])(
  '"run=pdf" in the address saves a PDF, whether the preview is skipped or not (%s)',
  async (skipPreview) => {
    const { bill, print, wrapper } = await openPrintShop({ printer: { skipPreview } });
    vi.mocked(useLocalSearchParams).mockReturnValue({ run: 'pdf' });
    render(<PrintPreviewScreen id={await bill()} />, { wrapper });
    await screen.findByText('PDF saved');
    expect([print.pdf.mock.calls.length, print.html.mock.calls.length]).toEqual([1, 0]);
  },
);

test('an unknown "run" in the address only opens the preview', async () => {
  const { bill, print, wrapper } = await openPrintShop();
  vi.mocked(useLocalSearchParams).mockReturnValue({ run: 'PDF' });
  render(<PrintPreviewScreen id={await bill()} />, { wrapper });
  fireEvent.click(await screen.findByRole('radio', { name: 'Receipt' }));
  fireEvent.click(screen.getByRole('button', { name: 'Print receipt' }));
  await screen.findByText(/No thermal printer set up/);
  expect([print.pdf.mock.calls, print.html.mock.calls]).toEqual([[], []]);
});

test('a biller, who may not see costs, can neither preview a purchase nor print it through the address', async () => {
  const { bill, print, wrapper } = await openPrintShop({ role: 'biller' });
  vi.mocked(useLocalSearchParams).mockReturnValue({ run: 'pdf' });
  render(<PrintPreviewScreen id={await bill('purchase')} />, { wrapper });
  await screen.findByText('You do not have permission for this');
  expect([screen.queryByTitle('Page'), print.pdf.mock.calls]).toEqual([null, []]);
});

test('a role without the permission to print sees a note instead of the page', async () => {
  const { bill, data, wrapper } = await openPrintShop();
  await addRow(data.db, 'roles', { id: 'counter', name: 'Counter', permissions: '[]' });
  await addRow(data.db, 'company_members', {
    id: 'me',
    user_id: shop.userId,
    role: 'custom',
    custom_role_id: 'counter',
  });
  render(<PrintPreviewScreen id={await bill()} />, { wrapper });
  await screen.findByText('You do not have permission for this');
  expect(screen.queryByTitle('Page')).toBeNull();
});
