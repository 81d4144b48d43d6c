import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { todayIso } from '@/core/calendar/calendar';
import { barcodeFileBase } from '@/features/printing/labels/barcodeOutput';
import {
  buildLabelSheet,
  code128Values,
  customLabelSize,
  type LabelSize,
  labelPresets,
  renderLabelsHtml,
  resolveLabelSize,
} from '@/printing/index';
import { openShop } from '@/scripts/rig/shop';
import { counterOf } from '@/scripts/rig/smallShop';
import { button, field, fill, inBrowser, press, sheet, shows, watchDialog } from '../steps';
import { onPaper, printOut } from './paper';

const numbers = (length: number) => Array.from({ length }, (_, at) => at);
const points = (mm: number) => Math.round((mm * 72) / 25.4);

function pagesOf(size: LabelSize, codes: readonly string[]) {
  const lines = ['बासमती चावल', 'Sale Price: 49.5'];
  const placed = buildLabelSheet(
    size,
    codes.map((code) => ({ content: { header: 'Shanti Stores', code, lines }, count: 1 })),
  );
  return { ...placed, html: renderLabelsHtml(placed) };
}

onPaper('labels on paper', (printer) => {
  test('a scanner reads every value of Code 128, and EAN-13 with each first digit', async () => {
    const pairs = numbers(10).map((tens) =>
      numbers(10)
        .map((ones) => `${tens}${ones}`)
        .join(''),
    );
    // The last two texts produce the symbols that only occur as a checksum.
    const texts = [...pairs, 'A12345', 'a ~"<&', '8901234567891', '99', '0050', '0149'];
    expect(new Set(texts.flatMap(code128Values))).toEqual(new Set([...numbers(103), 104, 105]));
    const eans = [
      ...['0123456789012', '1234567890128', '2345678901234', '3456789012340', '4567890123456'],
      ...['5678901234562', '6789012345678', '7890123456784', '8901234567890', '9012345678906'],
    ];
    const { html } = pagesOf(resolveLabelSize('label', 'label_1x100x50', []), [...texts, ...eans]);
    expect(await (await printOut(printer(), html)).codesAt(203)).toEqual([
      ...texts.map((text) => [{ format: 'code_128', text }]),
      ...eans.map((text) => [{ format: 'ean_13', text }]),
    ]);
  });

  test('every label size fills its paper, without empty pages in between', async () => {
    const page = printer();
    const own = [12.34, 19.05, 25.4, 30.17].map((heightMm) =>
      customLabelSize({ id: `${heightMm}`, name: '', perRow: 2, widthMm: 33.33, heightMm, gapMm: 1.5 }),
    );
    for (const size of [...labelPresets, ...own]) {
      const codes = numbers(size.rows ? 70 : 5).map((at) => `ITM${1000 + at}`);
      const { html, pages, page: paper } = pagesOf(size, codes);
      const { sizes, texts } = await printOut(page, html);
      expect([size.id, texts.map((text) => text.match(/ITM\d+/g))]).toEqual([
        size.id,
        pages.map((labels) => labels.map(({ content }) => content.code)),
      ]);
      const [width = 0, height = 0] = sizes[0]?.split(' x ').map(Number) ?? [];
      // Browsers round the size of the paper to whole pixels.
      expect(Math.max(Math.abs(width - points(paper.widthMm)), Math.abs(height - points(paper.heightMm)))).toBeLessThan(
        2,
      );
    }
  });

  test('the smallest labels of a sheet scan at 300 dpi, from the first to the last', async () => {
    const codes = numbers(70).map((at) => `ITM${1000 + at}`);
    const printed = await printOut(printer(), pagesOf(resolveLabelSize('regular', 'a4_65', []), codes).html);
    const found = (await printed.codesAt(300)).map((page) => page.map(({ text }) => text).sort());
    expect([printed.sizes, found]).toEqual([Array(2).fill('595 x 842'), [codes.slice(0, 65), codes.slice(65)]]);
  });

  test('a long name stays within its label, in capitals and in Hindi too', async () => {
    const page = printer();
    const lines = ['TATA SAMPANN UNPOLISHED MOONG DAL', 'W'.repeat(70), 'शुद्ध देसी घी '.repeat(9), 'mum '.repeat(30)];
    const content = { header: 'MAHALAXMI WHOLESALE GODOWN AND CO', code: 'WMW-MOMO-0001', lines };
    for (const size of labelPresets) {
      await page.setContent(renderLabelsHtml(buildLabelSheet(size, [{ content, count: 1 }])));
      const outside = await page.$$eval('text', (texts) =>
        texts.filter((text) => (text as SVGTextElement).getBBox().x < 0).map((text) => text.textContent),
      );
      expect([size.id, outside]).toEqual([size.id, []]);
    }
  });
});

inBrowser('the barcode generator', () => {
  test.each([412, 1440])(
    'at %i px an item gets a code and labels, and the billing screen finds it by them',
    { timeout: 240_000 },
    async (width) => {
      const { page } = await openShop({
        width,
        stock: 'small',
        path: '/items',
        settings: { 'item_fields.batch': true, 'item_fields.expiry_date': true },
        async fill(company, ids) {
          await company.db.execute('UPDATE items SET sku = NULL, track_batch = 1 WHERE id = ?', [ids.pen]);
          const { bill, line } = counterOf(company, ids, todayIso());
          const batch = { batchNo: 'B7', expDate: '2031-03-01' };
          await bill('purchase', { partyId: ids.vikas, lines: [{ ...line('pen', 9), batch }] });
        },
      });
      const printed = await watchDialog(page);
      const choose = (name: string | RegExp) => sheet(page).getByRole('radio', { name }).click();
      async function pickPen() {
        await press(page, /^Item Name/);
        await fill(sheet(page), { 'Enter Item Name': 'pen' });
        await press(sheet(page), /^Pen/);
      }

      await press(page, 'Barcode Generator');
      await pickPen();
      await press(page, 'Assign Code');
      await shows(page, 'Code ITM0001 saved on the item.');
      await press(page, 'Choose what Line 3 shows');
      await press(sheet(page), 'Exp. Date');
      await choose(/^B7/);
      await press(sheet(page), 'Save');
      await fill(page, { 'No of Labels': '5' });
      await press(page, 'Add for Barcode');
      await shows(page, 'You will need 5 labels for printing.');

      await press(page, 'Preview');
      const labels = page.frameLocator('iframe[title=Preview]').getByText('Exp. Date: 03/2031');
      await expect.poll(() => labels.count()).toBe(5);
      await press(sheet(page), 'Preview');
      await press(page, 'Generate');
      await shows(sheet(page), 'keep the scale at 100%');
      expect(await button(page, 'Share PDF').count()).toBe(0);
      await press(sheet(page), 'Print');
      await expect.poll(() => printed.length).toBe(1);
      const paper = await page.context().newPage();
      expect(new Set(await (await printOut(paper, printed[0] ?? '')).codes())).toEqual(new Set(['ITM0001']));
      await paper.close();

      await choose('TVS/TSC');
      const [file] = await Promise.all([page.waitForEvent('download'), press(sheet(page), 'Share printer file')]);
      expect(file.suggestedFilename()).toBe(`${barcodeFileBase(new Date())}.prn`);
      expect(readFileSync(await file.path(), 'ascii')).toMatch(/^SIZE 102 mm,25 mm.*"ITM0001".*PRINT 2.*PRINT 1\r\n$/s);
      await shows(sheet(page), 'Saved the printer file labels_');
      await press(sheet(page), 'Generate');

      await press(page, 'Back');
      await press(sheet(page), 'Cancel');
      await page.evaluate(() => history.back());
      await shows(sheet(page), 'Leave Barcode Generator?');
      await press(sheet(page), 'OK');
      await page.waitForURL(/\/items$/);

      await page.goto('/items/barcode-generator');
      await pickPen();
      await choose(/^B7/);
      await press(sheet(page), 'Save');
      expect(await field(page, 'Line 3').inputValue()).toBe('Exp. Date: 03/2031');

      await page.goto('/sales/new');
      await press(page, 'Add item');
      await fill(page, { 'Search or choose an item': 'ITM0001' });
      await button(sheet(page), /^Notebook/).waitFor({ state: 'hidden' });
      await button(sheet(page), /^Pen/).waitFor();
    },
  );
});
