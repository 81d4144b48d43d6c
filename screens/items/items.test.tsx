import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import { addRow, shop } from '@/data/testing/company';
import { ItemEditorScreen } from './editor/ItemEditorScreen';
import { ItemsScreen } from './list/ItemsScreen';
import { PictureGallery } from './pictures/PictureGallery';

const drawn = vi.hoisted(() => ({ prices: [] as string[], moneyFields: 0 }));
vi.mock('@/ui/text/AmountText', () => ({
  AmountText: ({ value }: { value: string }) => void drawn.prices.push(value),
}));
vi.mock('@/ui/fields/MoneyInput', async (original) => ({
  ...(await original()),
  MoneyInput: () => void drawn.moneyFields++,
}));

const type = (name: string, value: string) =>
  fireEvent.change(screen.getByRole('textbox', { name }), { target: { value } });

test('a window that is read again draws only the row that has changed', async () => {
  const { data, wrapper } = await openTestScope();
  render(<ItemsScreen />, { wrapper });
  await screen.findByText('5 items');
  await screen.findByText('Syrup');
  drawn.prices.length = 0;
  await act(() => data.repos.items.save({ ...shop, id: shop.oil, fields: { sale_price: '260' } }));
  await waitFor(() => expect(drawn.prices).toEqual(['260']));
  type('Search items', ' ');
  await act(async () => {});
  expect(drawn.prices).toEqual(['260']);
});

test('a key draws no other field, and a choice field of the company offers and keeps its choices', async () => {
  const { data, wrapper } = await openTestScope();
  const brand = {
    id: 'brand',
    entity: 'item',
    label: 'Brand',
    type: 'select',
    options: '["Own","Imported"]',
    required: 1,
  };
  await addRow(data.db, 'custom_field_defs', brand);
  const onClose = vi.fn();
  render(<ItemEditorScreen target={{ id: null }} onClose={onClose} />, { wrapper });
  const imported = await screen.findByText('Imported');
  drawn.moneyFields = 0;
  type('Item name', 'Tea');
  expect(drawn.moneyFields).toBe(0);

  fireEvent.click(imported);
  fireEvent.click(imported);
  fireEvent.click(screen.getByText('Save'));
  await screen.findAllByText('This field is required');
  fireEvent.click(imported);
  await act(async () => {});
  fireEvent.click(screen.getByText('Save'));
  await waitFor(() => expect(onClose).toHaveBeenCalled());
  expect(await data.db.getAll('SELECT text_value FROM custom_field_values')).toEqual([{ text_value: 'Imported' }]);
});

test('without a network the gallery shows the thumbnail, and says so', async () => {
  const { data, wrapper } = await openTestScope({ platform: { fetch: () => Promise.reject(new Error('offline')) } });
  await addRow(data.db, 'item_images', { id: 'front', item_id: shop.soap, thumb: 'small', status: 'ready' });
  const { container } = render(<PictureGallery itemId={shop.soap} name="Soap" />, { wrapper });
  await screen.findByText('Small copy, the full photo needs internet');
  await waitFor(() => expect(container.innerHTML).toContain('data:image/webp;base64,small'));
});
