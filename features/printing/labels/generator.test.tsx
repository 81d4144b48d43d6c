import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import type { PlatformFiles } from '@/core/device/platform';
import { english } from '@/core/messages/english';
import type { T } from '@/core/messages/useT';
import { memoryStore } from '@/core/testing';
import { documentInput, line } from '@/data/testing/books';
import { register, shop } from '@/data/testing/company';
import { resolveLabelSize } from '@/printing/labels/labelSizes';
import { snackbar } from '@/ui/sheets/snackbar';
import { openPrintShop } from '../testing';
import { formSampleLabel } from './labelPictures';
import { BARCODE_LAST_LINES_KEY } from './lastLines';
import { useBarcodeGenerator } from './useBarcodeGenerator';

const PRINTER_KEY = 'garvel.labelPrinter.v1';
const jar = { name: 'Jar', perRow: '2', widthMm: '30', heightMm: '20', gapMm: '1.5' };

async function openGenerator(changes: Parameters<typeof openPrintShop>[0] = {}, soapCode = 'SOAP1') {
  const opened = await openPrintShop(changes);
  const { db } = opened.data;
  await db.execute("UPDATE items SET sku = CASE id WHEN ? THEN ? END, purchase_price = '60'", [shop.soap, soapCode]);
  const { result } = renderHook(() => useBarcodeGenerator(), opened);
  const model = () => result.current;
  await waitFor(() => expect([model().read.isLoading, model().picker.fetching]).toEqual([false, false]));
  function pick(id: string) {
    for (const item of model().picker.rows) if (item.id === id) act(() => model().pickItem(item));
  }
  function add(count: string) {
    pick(shop.soap);
    act(() => model().setLabels(count));
    return act(async () => model().add());
  }
  return { ...opened, db, model, pick, add, printed: () => act(() => model().generate.print()) };
}

test('the label shows the price with the taxes that the firm charges, before the discount', async () => {
  const { db, model, pick, set } = await openGenerator();
  await db.execute("UPDATE items SET sale_discount = '10', wholesale_price = '80', wholesale_min_qty = '1'");
  pick(shop.soap);
  const shows = (price: string) => waitFor(() => expect(model().form.slots[2]?.text).toBe(`Sale Price: ${price}`));
  await shows('117.99');
  await set({ 'tax.gst_enabled': false });
  await shows('99.99');
  await set({ 'tax.gst_enabled': true });
  await shows('117.99');
  await register(db, 'composition');
  await shows('99.99');
});

test('a code that is assigned late goes to its own item, and a double tap assigns only one', async () => {
  const { db, model, pick } = await openGenerator();
  pick(shop.oil);
  let taps: Promise<unknown>[] = [];
  act(() => {
    taps = [model().assignCode(), model().assignCode()];
  });
  expect(model().busy).toBe(true);
  pick(shop.soap);
  expect(await act(() => Promise.all(taps))).toEqual(Array(2).fill({ ok: true, code: 'ITM0001' }));
  expect([model().form.code, model().busy]).toEqual(['SOAP1', false]);
  expect(await model().assignCode()).toMatchObject({ ok: false });

  pick(shop.cup);
  await act(async () => model().add());
  await act(() => model().assignCode());
  expect([model().form.code, model().canAssignCode]).toEqual(['ITM0002', false]);
  expect(model().errors.map(({ field }) => field)).toEqual(['labels']);
  expect(await db.getAll('SELECT id, sku FROM items WHERE sku IS NOT NULL ORDER BY sku')).toEqual([
    { id: shop.oil, sku: 'ITM0001' },
    { id: shop.cup, sku: 'ITM0002' },
    { id: shop.soap, sku: 'SOAP1' },
  ]);
});

test('a code in Hindi is drawn without bars and cannot be added; the sample label has digits', async () => {
  const { model, add } = await openGenerator({}, 'चावल1');
  expect(await add('2')).toEqual({ ok: false, errors: [{ field: 'code', message: 'barcode_errCodeChars' }] });
  expect([model().preview.svg.includes('Test shop'), model().preview.svg.includes('<path')]).toEqual([true, false]);
  const inHindi = (() => 'कोड') as T;
  expect(formSampleLabel(resolveLabelSize('label', '', []), inHindi).content.code).toBe('12345678');
});

test('the batch dialog opens once, and again when a line needs a batch again; then the serial number dialog', async () => {
  const { data, model, pick } = await openGenerator({
    settings: { 'item_fields.batch': true, 'item_fields.serial': true },
  });
  const lines = [line('syrup', '4', { batch: { batchNo: 'B1' } }), line('phone', '1', { serialNos: ['S1'] })];
  await act(() => data.finalizer.finalizeNew(documentInput('purchase', { lines })));
  pick(shop.syrup);
  act(() => model().chooseField(3, 'batch_no'));
  expect(model().pick).toBe('batch');
  act(() => model().batchDialog.close());
  act(() => model().chooseField(4, 'serial_no'));
  expect([model().pick, model().form.slots[3]?.text]).toEqual([null, 'Batch No.: ']);

  act(() => model().chooseField(3, 'batch_no'));
  await waitFor(() => expect(model().batchDialog.rows).toHaveLength(1));
  act(() => model().batchDialog.select(model().batchDialog.rows[0]?.id ?? ''));
  act(() => model().batchDialog.save());
  expect([model().pick, model().form.slots[3]?.text]).toEqual([null, 'Batch No.: B1']);

  pick(shop.phone);
  await waitFor(() => expect(model().serialDialog.rows).toHaveLength(1));
  expect(model().serialDialog.selectedId).toBeNull();
  act(() => model().serialDialog.select(model().serialDialog.rows[0]?.id ?? ''));
  act(() => model().serialDialog.save());
  expect(model().preview.content.lines.slice(2)).toEqual(['Batch No.: ', 'Serial No.: S1']);
});

test("the device remembers each company's lines and its printer, and ignores invalid records", async () => {
  const prefs = memoryStore({
    [BARCODE_LAST_LINES_KEY]: JSON.stringify({
      other: ['mrp'],
      [shop.companyId]: [null, 'item_name', 7, 'mrp', 'x', 'mrp'],
    }),
    [PRINTER_KEY]: '{"brand":"other","printer":"Roll","autoDetect":"true"}',
  });
  const withoutMrp = await openGenerator({ platform: { prefs } });
  expect(withoutMrp.model().form.slots.map(({ field }) => field)).toEqual([null, 'item_name', null, null, null]);
  const { model, add } = await openGenerator({ platform: { prefs }, settings: { 'item_fields.mrp': true } });
  expect(model().form.slots.map(({ field }) => field)).toEqual([null, 'item_name', null, 'mrp', null]);
  act(() => model().chooseField(0, 'discount'));
  await add('1');
  await act(async () => model().generate.setBrand('kores'));
  expect([prefs.entries.get(BARCODE_LAST_LINES_KEY), prefs.entries.get(PRINTER_KEY)]).toEqual([
    '{"other":["mrp"],"shop":["discount","item_name",null,"mrp",null]}',
    '{"brand":"kores","printer":"Roll","autoDetect":false}',
  ]);

  const broken = await openGenerator({
    platform: { prefs: memoryStore({ [BARCODE_LAST_LINES_KEY]: '[', [PRINTER_KEY]: '{' }) },
  });
  expect([broken.model().lastLines[0], broken.model().generate.brand]).toEqual(['company_name', 'generic']);
});

test('a new size is selected at once, and the user sees when a write fails', async () => {
  const { data, model } = await openGenerator();
  expect(model().settings.sizeName).toBe('2 Labels (50×25mm)');
  expect(await act(() => model().settings.addCustomSize(jar))).toEqual({ ok: true });
  await waitFor(() => expect([model().settings.sizeName, model().page.widthMm]).toEqual(['Jar', 61.5]));
  model().settings.setPrinter('regular');
  await waitFor(() => expect(model().settings.sizeName).toBe('65 Labels (38×21mm)'));
  expect(model().settings.sizeId).toMatch(/^custom_[\da-z]+$/);

  vi.spyOn(data.repos.settings, 'setMany').mockRejectedValue(new Error('disk full'));
  model().settings.setField('mrp', false);
  await waitFor(() => expect(snackbar.current()).toMatchObject({ message: english.err_unknown, detail: 'disk full' }));
  expect(await model().settings.addCustomSize(jar)).toMatchObject({ ok: false, message: 'err_unknown' });
});

test('a biller sees no cost, assigns no code and changes no setting', async () => {
  const { model, pick } = await openGenerator({ role: 'biller' });
  pick(shop.oil);
  expect(new Set(model().picker.rows.map(({ purchasePrice }) => purchasePrice))).toEqual(new Set([null]));
  expect([model().canAssignCode, (await model().assignCode()).ok]).toEqual([false, false]);
  expect(await model().settings.addCustomSize(jar)).toMatchObject({ ok: false, message: 'err_noPermission' });
});

test('99,999 labels are previewed in part, and refused as pages but not as TSPL commands', async () => {
  const save = vi.fn<PlatformFiles['save']>(async (_, file) => ({ uri: 'file:labels', ...file }));
  const { model, add, print, printed } = await openGenerator({ platform: { files: { save } } });
  await add('0');
  expect([await printed(), await model().generate.savePdf()]).toEqual([
    { ok: false, message: 'barcode_noLabels' },
    null,
  ]);
  await add('99999');
  expect([
    model().totalLabels,
    model()
      .previewHtml()
      .match(/class="page"/g)?.length,
  ]).toEqual([99_999, 10]);
  expect([await printed(), await model().generate.sharePdf()]).toEqual(
    Array(2).fill({ ok: false, message: 'barcode_tooMany' }),
  );
  expect([print.html.mock.calls, print.pdf.mock.calls]).toEqual([[], []]);

  await act(async () => model().generate.setBrand('tsc'));
  await act(async () => model().generate.setAutoDetect(true));
  const file = expect.stringMatching(/^labels_\d\d_\d\d_\d\d\.prn$/);
  expect(await printed()).toEqual({ ok: true, message: 'barcode_savedPrn', file });
  expect(new TextDecoder().decode(save.mock.calls[0]?.[0])).toMatch(/AUTODETECT.*PRINT 49999.*PRINT 1\r\n$/s);
});

test('A4 prints as a page whatever the brand, and a failure keeps the list', async () => {
  const { model, add, print, printed } = await openGenerator({ settings: { 'barcode.printer': 'regular' } });
  await add('3');
  await act(async () => model().generate.setBrand('tsc'));
  print.html.mockRejectedValueOnce(new Error('no paper'));
  expect(await printed()).toEqual({ ok: false, message: 'barcode_printFailed', detail: 'no paper' });
  expect([await printed(), await model().generate.sharePdf()]).toEqual([{ ok: true }, { ok: true }]);
  const [html = '', options] = print.html.mock.calls[1] ?? [];
  expect([html.match(/<svg/g)?.length, html.includes('outline'), print.pdf.mock.calls[0]?.[0]]).toEqual([
    3,
    false,
    html,
  ]);
  expect(print.share.mock.calls[0]?.[1]).toEqual({
    channel: 'other',
    title: options?.fileName,
    text: 'Barcode Generator',
  });
});

test("a system's label printer takes the commands directly", async () => {
  const send = vi.fn(async () => {});
  const print = { html: async () => {}, printers: async () => [{ name: 'Roll' }] };
  const { model, add, printed } = await openGenerator({
    platform: { print, printerTransport: () => ({ name: 'Roll', send }) },
  });
  await add('1');
  expect(model().generate.labelPrinters).toBeNull();
  await act(async () => model().generate.setBrand('tsc'));
  expect([model().generate.labelPrinters, await printed()]).toEqual([
    ['Roll'],
    { ok: false, message: 'barcode_cannotPrint' },
  ]);
  await act(async () => model().generate.setLabelPrinter('Roll'));
  expect([await printed(), send.mock.calls.length]).toEqual([{ ok: true }, 1]);
});
