import { act, createEvent, fireEvent, render, renderHook, screen, waitFor, within } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import { english } from '@/core/messages/english';
import { documentInput, line } from '@/data/testing/books';
import { addRow, addSetting, shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import type { TrackDialogRequest } from '@/features/stock/tracking/trackDialog';
import { useBatchDialog } from '@/features/stock/tracking/useBatchDialog';
import { useSerialDialog } from '@/features/stock/tracking/useSerialDialog';
import { leave, router } from '@/ui/testing/router';
import { BatchSheet } from './BatchSheet';
import { ItemTrackingCard } from './ItemTrackingCard';
import { SerialSheet } from './SerialSheet';

const seen = vi.hoisted(() => ({ boxesDrawn: 0, scan: (_code: string) => {} }));
vi.mock('@/ui/sheets/MultiOptionSheet', () => ({ TickBox: () => void seen.boxesDrawn++ }));
vi.mock('@/ui/scanner/CameraPreview', () => ({
  default({ onCode }: { onCode: (code: string) => void }) {
    seen.scan = onCode;
    return 'camera';
  },
}));

const granted = async () => ({ status: 'granted', canAskAgain: true }) as const;
const scanner = { isAvailable: async () => true, permission: granted, requestPermission: granted, feedback() {} };

const answers = { onSave: vi.fn(), onCancel: vi.fn() };
/**
 * The saved selections with their quantities. Leaves out the third argument of `onSave`, which lists all that was
 * offered.
 */
const saved = () => answers.onSave.mock.calls.map(([taken, qty]) => [taken, qty]);

function Dialogs({ batch, serial }: { batch?: TrackDialogRequest; serial?: TrackDialogRequest }) {
  return (
    <>
      <BatchSheet dialog={useBatchDialog(batch ?? null, answers)} />
      <SerialSheet dialog={useSerialDialog(serial ?? null, answers)} />
    </>
  );
}

async function openTracking({ expiry = true } = {}) {
  const { data, wrapper } = await openTestScope({ platform: { scanner } });
  for (const key of ['batch', 'serial', 'mrp']) await addSetting(data.db, `item_fields.${key}`, true);
  await addSetting(data.db, 'item_fields.expiry_date', expiry);
  const buy = (...lines: ReturnType<typeof line>[]) => data.finalizer.finalizeNew(documentInput('purchase', { lines }));
  answers.onSave.mockClear();
  answers.onCancel.mockClear();
  return { db: data.db, finalizer: data.finalizer, wrapper, buy };
}

const units = { unit: 'GMS', stockUnit: 'KGS' };
const syrup: TrackDialogRequest = { itemId: shop.syrup, itemName: 'Syrup', ...units, kind: 'purchase' };
const phone: TrackDialogRequest = { itemId: shop.phone, itemName: 'Phone', kind: 'purchase', qty: '2' };
const type = (name: string, value: string) =>
  fireEvent.change(screen.getByRole('textbox', { name }), { target: { value } });
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));

test('a purchase takes a stored and a new batch, which are not offered for the next item', async () => {
  const { wrapper, buy } = await openTracking();
  await buy(line('syrup', '4', { batch: { batchNo: 'B1' } }));
  const { rerender } = render(<Dialogs batch={syrup} />, { wrapper });
  await screen.findByText('B1');
  type('Qty B1', '-2');
  press('Save · 0');
  expect(screen.getByRole('alert').textContent).toBe(english.err_numberNegative);
  type('Qty B1', '1,200');
  press('Save · 0');
  expect(screen.getByRole('alert').textContent).toBe(english.bs_err_qtyExample);
  type('Qty B1', '2.50');
  type('Qty', '1');
  const counted = ['4 KGS', 'Qty (GMS)', '3.5 GMS'].map((text) => screen.getAllByText(text).length);
  expect(counted).toEqual([1, 2, 1]);
  press('Save · 3.5');
  expect(screen.getByRole('alert').textContent).toBe(english.bs_err_batchNoRequired);

  type('Batch No.', 'B2');
  type('MRP', '1,250.50');
  press('Save · 3.5');
  expect(saved()).toMatchObject([
    [
      [
        { qty: '2.50', batch: { batchNo: 'B1' } },
        { qty: '1', batch: { batchNo: 'B2', mrp: '1250.50' } },
      ],
      '3.5',
    ],
  ]);

  rerender(<Dialogs batch={{ ...syrup, itemId: shop.oil }} />);
  press('Save · 0');
  expect(answers.onSave).toHaveBeenCalledOnce();
  await screen.findByRole('textbox', { name: 'Qty' });
  expect(screen.queryByText('B1')).toBeNull();
});

test.each([
  ['2026-02-01', true, ['FRESH', 'OLD', 'Expired']],
  ['2026-02-01', false, ['OLD', 'FRESH']],
  ['2026-01-31', true, ['OLD', 'FRESH']],
])('a bill dated %s offers, with expiry dates on: %s, the batches %j', async (day, expiry, offered) => {
  const { wrapper, buy } = await openTracking({ expiry });
  for (const [batchNo, expDate] of [['OLD', '2026-01-01'] as const, ['FRESH', '2027-01-01'] as const])
    await buy(line('syrup', '4', { batch: { batchNo, expDate } }));
  render(<Dialogs batch={{ ...syrup, kind: 'sale', day }} />, { wrapper });
  await screen.findByText('FRESH');
  expect(screen.getAllByText(/^(OLD|FRESH|Expired)$/).map(({ textContent }) => textContent)).toEqual(offered);
});

test.each<[TrackDialogRequest['kind'], string, boolean]>([
  ['sale', '4000', false],
  ['sale', '4001', true],
  ['debit_note', '4001', true],
  ['adjust_out', '4001', true],
  ['purchase', '4001', false],
])('a %s of %s grams from a batch of 4 kilos warns that the stock is too low: %s', async (kind, qty, isWarned) => {
  const { wrapper, buy } = await openTracking();
  await buy(line('syrup', '4', { batch: { batchNo: 'B1' } }));
  render(<Dialogs batch={{ ...syrup, factor: '1000', kind }} />, { wrapper });
  await screen.findByText('B1');
  type('Qty B1', qty);
  expect(screen.queryByText(english.bs_warnBatchShort) !== null).toBe(isWarned);
  press(`Save · ${qty}`);
  expect(answers.onSave).toHaveBeenCalledOnce();
});

test('a sheet can only save once its rows are loaded, and runs no query while closed', async () => {
  const { db, wrapper } = await openTracking();
  const asked = vi.spyOn(db, 'getAll');
  const { result, rerender } = renderHook(
    (request: TrackDialogRequest) => [useBatchDialog(request, answers), useSerialDialog(request, answers)],
    { wrapper, initialProps: { ...phone, kind: 'expense' } },
  );
  await waitFor(() => expect(asked).toHaveBeenCalled());
  expect(result.current.map(({ open }) => open)).toEqual([false, false]);
  expect(asked.mock.calls.filter(([sql]) => /item_(batches|serials)/.test(sql))).toEqual([]);

  rerender(phone);
  expect(result.current.map((dialog) => dialog.save())).toEqual([false, false]);
  await waitFor(() => expect(result.current.map(({ ready }) => ready)).toEqual([true, true]));
  expect(answers.onSave).not.toHaveBeenCalled();
});

test('a batch from another device appears only if nothing was typed yet', async () => {
  const { wrapper, buy } = await openTracking();
  const sale = { ...syrup, kind: 'sale' } as const;
  const { result } = renderHook(() => [useBatchDialog(sale, answers), useBatchDialog(sale, answers)] as const, {
    wrapper,
  });
  await buy(line('syrup', '4', { batch: { batchNo: 'B1' } }));
  await waitFor(() => expect(result.current[0].rows).toHaveLength(1));
  act(() => result.current[0].setQty(result.current[0].rows[0]?.key ?? '', '2'));
  await buy(line('syrup', '4', { batch: { batchNo: 'B2' } }));
  await waitFor(() => expect(result.current[1].rows).toHaveLength(2));
  expect(result.current[0].rows).toMatchObject([{ batchNo: 'B1', qty: '2' }]);
});

test('scanned pieces are counted in boxes of ten, and refused codes are not added', async () => {
  const { wrapper } = await openTracking();
  render(<Dialogs serial={{ ...phone, itemFactor: '10' }} />, { wrapper });
  await screen.findByText('0 / 20 entered');
  fireEvent.click(await screen.findByRole('button', { name: english.scan_camera }));
  await screen.findByText('camera');
  const codes = Array.from({ length: 21 }, (_, n) => `S${n}`);
  await act(async () => {
    for (const code of [...codes, 's3', 'q'.repeat(61)]) seen.scan(code);
  });
  expect(screen.getAllByText(/Could not add this code/)).toHaveLength(2);
  screen.getByText('21 codes added');
  press(english.scan_done);
  screen.getByText('21 / 21 entered');
  press('Save');
  expect(saved()).toEqual([[codes.toReversed(), '2.1']]);
});

test('a scanner that pauses within a serial number scans one number, and joins it with no other', async () => {
  const { wrapper } = await openTracking();
  render(<Dialogs serial={{ ...phone, taken: ['USED1'] }} />, { wrapper });
  const box = await screen.findByRole<HTMLInputElement>('textbox', { name: 'Enter or scan Serial No.' });
  let now = 0;
  async function pressKey(key: string) {
    const stroke = createEvent.keyDown(box, { key });
    Object.defineProperty(stroke, 'timeStamp', { value: now });
    await act(async () => void fireEvent(box, stroke));
    now += 10;
    if (key === 'Enter') return;
    const { value, selectionStart, selectionEnd } = box;
    const text = `${value.slice(0, selectionStart ?? 0)}${key}${value.slice(selectionEnd ?? 0)}`;
    await act(async () => void fireEvent.change(box, { target: { value: text } }));
  }
  // Each row is a pause and the keys after it. TYPED stays in the box, and USED1 is refused.
  const strokes: [pause: number, ...keys: string[]][] = [
    [0, ...'IMEI'],
    [90, ...'00001', 'Enter'],
    [1000, ...'TYPED'],
    [1000, ...'IMEI'],
    [90, ...'00002', 'Enter'],
    [1000, ...'USED1', 'Enter'],
    [1000, ...'IMEI0000'],
    [90, '3', 'Enter'],
  ];
  for (const [pause, ...keys] of strokes) {
    now += pause;
    for (const key of keys) await pressKey(key);
  }
  fireEvent.click(screen.getByRole('button', { name: 'Save' }));
  expect(saved()).toEqual([[['IMEI00003', 'IMEI00002', 'TYPED', 'IMEI00001'], '4']]);
});

test('a sheet asks before it discards scanned or typed values, and an invalid quantity stays in its box', async () => {
  const { wrapper } = await openTracking();
  const { rerender } = render(<Dialogs serial={phone} />, { wrapper });
  const entry = await screen.findByRole('textbox', { name: 'Enter or scan Serial No.' });
  await waitFor(() => expect(screen.getByRole('button', { name: 'Save' })).toHaveProperty('disabled', false));
  press('Close');
  expect(answers.onCancel).toHaveBeenCalledOnce();

  fireEvent.change(entry, { target: { value: 'q'.repeat(61) } });
  press('Close');
  fireEvent.click(within(screen.getByRole('dialog', { name: english.unsavedTitle })).getByText('Save'));
  expect(screen.getByRole('alert').textContent).toBe(english.bs_err_serialTooLong);
  fireEvent.change(entry, { target: { value: 'S1' } });
  act(() => expect(leave()).toBe(false));
  press(english.discard);
  expect([answers.onCancel.mock.calls.length, answers.onSave.mock.calls]).toEqual([2, []]);

  rerender(<Dialogs batch={syrup} />);
  await screen.findByRole('textbox', { name: 'Batch No.' });
  type('Batch No.', 'B1');
  press('Save · 0');
  expect(screen.getByRole('alert').textContent).toBe(english.bs_err_batchQty);
  press('Cancel');
  screen.getByText(english.unsavedTitle);
  expect(answers.onCancel).toHaveBeenCalledTimes(2);
});

test('a serial number in another godown shows where it is', async () => {
  const { db, wrapper, buy } = await openTracking();
  await addSetting(db, 'godown.enabled', true);
  await buy(line('phone', '1', { serialNos: ['S1'] }));
  const sale = { ...phone, kind: 'sale', godownId: shop.otherGodownId } as const;
  const { rerender } = render(<Dialogs serial={sale} />, { wrapper });
  await screen.findByText('In Main');
  rerender(<Dialogs serial={{ ...sale, godownId: shop.godownId }} />);
  await waitFor(() => expect(screen.queryByText('In Main')).toBeNull());
  screen.getByText('S1');
});

test('ticking one of two thousand serial numbers renders one row', { timeout: 60_000 }, async () => {
  const { wrapper, buy } = await openTracking();
  await buy(line('phone', '2000', { serialNos: Array.from({ length: 2000 }, (_, n) => `S${n}`) }));
  render(<Dialogs serial={{ ...phone, kind: 'sale' }} />, { wrapper });
  const row = await screen.findByText('S1500', {}, { timeout: 50_000 });
  seen.boxesDrawn = 0;
  fireEvent.click(row);
  expect([seen.boxesDrawn, row.closest('[role=checkbox]')?.getAttribute('aria-checked')]).toEqual([1, 'true']);
});

test("an item's card marks expired batches, counts pieces without a number and leads to the last bill", async () => {
  const { db, wrapper, buy } = await openTracking();
  await buy(line('syrup', '4', { batch: { batchNo: 'B1', mrp: '120', expDate: '2020-05-01' } }));
  await db.execute('UPDATE items SET track_batch = 0, track_serial = 1 WHERE id = ?', [shop.syrup]);
  const { invoiceId } = await buy(line('syrup', '1', { serialNos: ['S1'] }));
  const item = { id: shop.syrup, trackBatch: false, trackSerial: true, stock: toDecimal('5'), conversionFactor: null };
  render(<ItemTrackingCard item={item} />, { wrapper });

  await screen.findByText('4 units without serial');
  fireEvent.click(await screen.findByRole('link', { name: /Last bill/ }));
  expect(router.push).toHaveBeenLastCalledWith(`/purchases/${invoiceId}`);
  fireEvent.click(await screen.findByText('Batches'));
  for (const text of ['B1', 'Exp. Date 05/2020', 'Expired', 'MRP 120.00']) screen.getByText(text);
});

const bill = 'Open the purchase bill or sale return and enter the batch.';

test.each([
  ['purchase of 3', 'purchase', '3', 0, `Stock without a batch: 3. ${bill}`],
  ['sale of 2', 'sale', '2', 0, /^The batches add up to 2 more than the stock/],
  [
    'opening stock of 7',
    'sale',
    '2',
    7,
    `Stock without a batch: 5. ${bill} For opening stock, tap “Edit” and then “Opening quantity”, and enter only what is left.`,
  ],
] as const)('an item with a %s without a batch says what to do', async (_, docType, qty, opening, text) => {
  const { db, finalizer, wrapper, buy } = await openTracking();
  await buy(line('syrup', '4', { batch: { batchNo: 'B1' } }));
  await finalizer.finalizeNew(documentInput(docType, { lines: [line('syrup', qty)] }));
  const place = { company_id: shop.companyId, branch_id: shop.godownId, item_id: shop.syrup };
  await addRow(db, 'stock_movements', { ...place, id: 'opening', source_id: shop.syrup, qty_delta: `${opening}` });
  const item = { id: shop.syrup, trackBatch: true, trackSerial: false, stock: null, conversionFactor: null };
  render(<ItemTrackingCard item={item} />, { wrapper });
  await screen.findByText(text);
});
