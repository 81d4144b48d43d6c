import { act, createEvent, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import { english } from '@/core/messages/english';
import { shop } from '@/data/testing/company';
import { barcodeLabelSheet } from '@/features/printing/labels/barcodeRows';
import { leave } from '@/ui/testing/router';
import { BarcodeGeneratorScreen } from './BarcodeGeneratorScreen';

const camera = vi.hoisted(() => ({ scan: (_code: string) => {} }));
vi.mock('@/features/printing/labels/barcodeRows', { spy: true });
vi.mock('@/ui/scanner/CameraPreview', () => ({
  default({ onCode }: { onCode: (code: string) => void }) {
    camera.scan = onCode;
    return 'camera';
  },
}));

const granted = async () => ({ status: 'granted', canAskAgain: true }) as const;
const scanner = { isAvailable: async () => true, permission: granted, requestPermission: granted, feedback() {} };
const slow = { timeout: 30_000 };

const labelled = (name: string) => screen.getAllByLabelText<HTMLInputElement>(name).at(-1) as HTMLInputElement;
const type = (name: string, value: string) => act(async () => fireEvent.change(labelled(name), { target: { value } }));
const press = async (text: string | RegExp) => fireEvent.click(await screen.findByText(text, {}, slow));

async function openScreen(code: string) {
  const { data, wrapper } = await openTestScope({ platform: { scanner } });
  await data.repos.items.setCode(shop.soap, code);
  render(<BarcodeGeneratorScreen />, { wrapper });
  await press('Enter Item Name');
  await screen.findByText(`(${code})`, {}, slow);
  return data;
}

test(
  'typing in the form or in a row runs no query and renders no label pages; a search runs one query',
  slow,
  async () => {
    const { db } = await openScreen('SOAP1');
    const queries = vi.spyOn(db, 'getAll');
    await type('Enter Item Name', 'z');
    await screen.findByText(english.barcode_noItems, {}, slow);
    expect(queries).toHaveBeenCalledOnce();
    await type('Enter Item Name', 'soap1');
    await press('(SOAP1)');

    queries.mockClear();
    await type('No of Labels', '4');
    await type('Line 3', 'Fresh');
    expect(screen.getByRole('img', { name: 'SOAP1' }).textContent).toContain('Fresh');
    await press('Add for Barcode');
    await press('Edit lines');
    await type('No of Labels', '99999');
    await type('Line 4', 'Today');
    await press('Done');
    screen.getByText('You will need 99999 labels for printing.');
    screen.getByText(/Fresh · Today$/);
    expect([queries.mock.calls, vi.mocked(barcodeLabelSheet).mock.calls]).toEqual([[], []]);

    expect(await act(async () => leave())).toBe(false);
    await press('Cancel');
    fireEvent.click(screen.getByLabelText(/^Delete /));
    expect(leave()).toBe(true);
  },
);

test(
  'a scanned code picks its item in any letter case, and an unknown code stays in the search field',
  slow,
  async () => {
    const { db } = await openScreen('SOAP1');
    async function scan(code: string) {
      fireEvent.click(await screen.findByLabelText('Scan with camera'));
      await screen.findByText('camera', {}, slow);
      await act(async () => camera.scan(code));
    }
    await scan('SOAP2');
    await screen.findByText(english.barcode_noItems, {}, slow);
    expect(labelled('Enter Item Name').value).toBe('SOAP2');
    await db.execute("UPDATE items SET sku = 'TWIN' WHERE id IN (?, ?)", [shop.cup, shop.phone]);
    await scan('TWIN');
    expect(await screen.findAllByText('(TWIN)', {}, slow)).toHaveLength(2);
    await scan(' soap1 ');
    await waitFor(() => expect(labelled('Item Code').value).toBe('SOAP1'), slow);
    expect(screen.queryByLabelText('Scan with camera')).toBeNull();
  },
);

test('a hand scanner picks its item, whatever is typed in the search field', slow, async () => {
  await openScreen('SOAP1');
  await type('Enter Item Name', 'LOST1');
  const box = labelled('Enter Item Name');
  for (const [at, key] of [...'SOAP1', 'Enter'].entries()) {
    const stroke = createEvent.keyDown(box, { key });
    // A hand scanner is recognised by the short time between keys. Fixed times make that independent of the machine's
    // load.
    Object.defineProperty(stroke, 'timeStamp', { value: 10 * at });
    await act(async () => void fireEvent(box, stroke));
  }
  await waitFor(() => expect(labelled('Item Code').value).toBe('SOAP1'), slow);
});

test('an item code in Hindi does not break the page, and an error says why it cannot be added', slow, async () => {
  await openScreen('चावल1');
  await press('(चावल1)');
  await type('No of Labels', '1');
  await press('Add for Barcode');
  await waitFor(() => expect(screen.getAllByText(english.barcode_errCodeChars)).toHaveLength(2));
});
