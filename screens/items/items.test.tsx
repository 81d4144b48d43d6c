import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import { english } from '@/core/messages/english';
import { fakeService, reply } from '@/core/testing';
import { documentInput } from '@/data/testing/books';
import { addRow, addSetting, shop } from '@/data/testing/company';
import { router } from '@/ui/testing/router';
import { ItemDetailScreen } from './detail/ItemDetailScreen';
import { ItemEditorScreen } from './editor/ItemEditorScreen';
import { ItemsScreen } from './list/ItemsScreen';
import { PictureGallery } from './pictures/PictureGallery';

const renders = vi.hoisted(() => ({ prices: [] as string[], moneyFields: 0 }));
vi.mock('@/ui/text/AmountText', () => ({
  AmountText: ({ value }: { value: string }) => void renders.prices.push(value),
}));
vi.mock('@/ui/fields/MoneyInput', async (original) => ({
  ...(await original()),
  MoneyInput: () => void renders.moneyFields++,
}));
vi.mock('@/ui/scanner/CameraPreview', () => ({
  default: ({ onCode }: { onCode: (code: string) => void }) => (
    <button type="button" onClick={() => onCode('no code!')}>
      Barcode in view
    </button>
  ),
}));

const press = async (name: string | RegExp) => fireEvent.click(await screen.findByRole('button', { name }));
const textIn = (name: string) => screen.getByRole<HTMLInputElement>('textbox', { name }).value;
const type = (name: string, value: string) =>
  fireEvent.change(screen.getByRole('textbox', { name }), { target: { value } });

test('after a reload, only the changed row is rendered again', async () => {
  const { data, wrapper } = await openTestScope();
  render(<ItemsScreen />, { wrapper });
  await screen.findByText('5 items');
  await screen.findByText('Syrup');
  renders.prices.length = 0;
  await act(() => data.repos.items.save({ ...shop, id: shop.oil, fields: { sale_price: '260' } }));
  await waitFor(() => expect(renders.prices).toEqual(['260']));
  type('Search items', ' ');
  await act(async () => {});
  expect(renders.prices).toEqual(['260']);
});

test('typing renders no other field, and the choice of a custom field is stored', async () => {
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
  renders.moneyFields = 0;
  type('Item name', 'Tea');
  expect(renders.moneyFields).toBe(0);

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

test('offline, the gallery shows the thumbnail and says so', async () => {
  const { data, wrapper } = await openTestScope({ platform: { fetch: () => Promise.reject(new Error('offline')) } });
  await addRow(data.db, 'item_images', { id: 'front', item_id: shop.soap, thumb: 'small', status: 'ready' });
  const { container } = render(<PictureGallery itemId={shop.soap} name="Soap" />, { wrapper });
  await screen.findByText('The full photo needs internet');
  await waitFor(() => expect(container.innerHTML).toContain('data:image/webp;base64,small'));
});

test('a scanned code shows its error at once, and the form can pick an HSN code and create a category', async () => {
  const granted = async () => ({ status: 'granted', canAskAgain: true }) as const;
  const scanner = { isAvailable: async () => true, permission: granted, requestPermission: granted, feedback() {} };
  const { fetch } = fakeService({
    'GET /v1/hsn-codes?kind=hsn&limit=30&offset=0': () =>
      reply(200, { items: [{ kind: 'hsn', code: '0902', description: 'Tea' }], total: 1 }),
  });
  const { data, wrapper } = await openTestScope({ platform: { scanner, fetch } });
  await addSetting(data.db, 'item.category', true);
  render(<ItemEditorScreen target={{ id: null }} onClose={vi.fn()} />, { wrapper });

  await press(english.scan_camera);
  fireEvent.click(await screen.findByText('Barcode in view'));
  await waitFor(() => expect(screen.queryByText('Barcode in view')).toBeNull());
  screen.getByText(english.itemError_item_code_invalid);
  await press(english.hsn_open);
  fireEvent.click(await screen.findByText('0902'));
  expect([textIn(english.itemCode), textIn(english.itemHsn)]).toEqual(['no code!', '0902']);

  fireEvent.click(screen.getAllByText(english.items_none).at(-1) as HTMLElement);
  fireEvent.click(await screen.findByText(english.items_newCategory));
  type(english.itemCategory, ' Drinks ');
  fireEvent.keyDown(screen.getByRole('textbox', { name: english.itemCategory }), { key: 'Enter' });
  await screen.findByText('Drinks');
});

test("a tap on an estimate opens nothing, but its button opens the document's menu", async () => {
  const { data, wrapper } = await openTestScope();
  const { invoiceId } = await data.finalizer.finalizeNew(documentInput('estimate'));
  render(<ItemDetailScreen id={shop.soap} />, { wrapper });
  fireEvent.click(await screen.findByText('Estimate'));
  expect([screen.queryByRole('dialog'), router.push.mock.calls]).toEqual([null, []]);
  await press(english.more);
  fireEvent.click(await screen.findByText(english.ptx_menuPrint));
  await waitFor(() => expect(router.push).toHaveBeenCalledWith(expect.stringMatching(`${invoiceId}.*run=print`)));
});
