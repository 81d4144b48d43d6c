import { expect, test } from 'vitest';
import { labelPage, pageMargins } from '@/platform/printers/labelPage';
import {
  columnsFor,
  defaultPage,
  defaultReceiptOptions,
  htmlThemes,
  receiptThemes,
  renderHtml,
  renderThermalHtml,
  sampleModel,
  upiPayload,
} from '@/printing/index';
import { amountColumnKeys, availableColumnKeys } from '@/printing/model/columns';
import { onPaper, printOut } from './paper';

const sample = sampleModel();

onPaper('on paper', (printer) => {
  test('a payment app can read the code on A4, on A5 and on the narrowest receipt', async () => {
    const page = printer();
    const link = upiPayload({ upiId: 'x@y', payeeName: 'A & B Stores', amount: '236.00', note: 'INV/26-27/7' });
    const bill = sampleModel({ footer: { ...sample.footer, upiPayload: link } });
    for (const html of [
      renderHtml(bill, 'modern'),
      renderHtml({ ...bill, page: { ...defaultPage, paper: 'A5' } }, 'gst'),
      renderThermalHtml(bill, defaultReceiptOptions, { paper: 'mm58', textSize: 'small' }),
    ]) {
      expect(await (await printOut(page, html)).codes()).toEqual([
        'upi://pay?pa=x@y&pn=A%20%26%20B%20Stores&am=236.00&cu=INR&tn=INV%2F26-27%2F7',
      ]);
    }
  });

  test('sixty lines on A5 landscape: the table head is on every page, the total on the last', async () => {
    const page = printer();
    const lines = Array.from({ length: 60 }, (_, index) => ({ ...sample.lines[0], name: `Line ${index + 1}.` }));
    const bill = sampleModel({ lines, page: { ...defaultPage, paper: 'A5', orientation: 'landscape' } });
    for (const html of htmlThemes.map((theme) => renderHtml(bill, theme))) {
      const { sizes, texts } = await printOut(page, html);
      expect([new Set(sizes), labelPage(html)]).toEqual([new Set(['595 x 420']), { width: 595, height: 420 }]);
      const table = texts.filter((text) => /Line \d/.test(text));
      expect(table.length).toBeGreaterThan(2);
      expect(table.map((text) => [text.includes('Price/unit'), /Total\s+3 BAG/.test(text)])).toEqual(
        table.map((text) => [true, text.includes('Line 60.')]),
      );
      expect([texts.join().match(/Line \d+\./g)?.length, texts.includes('')]).toEqual([60, false]);
    }
  });

  test('the widest table ends on the paper, and every sheet leaves room for a letterhead', async () => {
    const page = printer();
    const figures = Object.fromEntries(amountColumnKeys.map((key) => [key, '14,56,789.06']));
    const line = { ...sample.lines[0], ...figures, code: 'ITEM-000123', free_qty: '12', amount: '77,77,777.77' };
    for (const paper of ['A4', 'A5'] as const)
      for (const textSize of ['small', 'large'] as const)
        for (const theme of htmlThemes) {
          const bill = sampleModel({
            columns: columnsFor(availableColumnKeys),
            lines: Array.from({ length: 60 }, () => line),
            page: { ...defaultPage, paper, textSize, topSpaceMm: 40 },
          });
          const html = renderHtml(bill, theme);
          const { texts, edges } = await printOut(page, html);
          // The PDF lacks texts that lie beside the paper.
          expect([paper, textSize, theme, texts.join().match(/77,77,777\.77/g)?.length]).toEqual([
            paper,
            textSize,
            theme,
            60,
          ]);
          expect(texts.length).toBeGreaterThan(1);
          expect((await edges()).filter(({ top, right }) => top < 49 || right < 9)).toEqual([]);
          expect(pageMargins(html).margins).toEqual({ top: 142, right: 28, bottom: 34, left: 28 });
        }
  });

  test('all columns fit on A5 from Android too, which enlarges type to at least 8 px', async () => {
    const page = printer();
    const figures = Object.fromEntries(amountColumnKeys.map((key) => [key, '2,499.99']));
    const line = { ...sample.lines[0], ...figures, code: '8901234567890', discount_pct: '5', tax_pct: '18' };
    const bill = sampleModel({
      columns: columnsFor(availableColumnKeys),
      lines: [{ ...line, taxable_amount: '92,499.63', tax_amount: '12,024.96', amount: '1,04,524.59' }],
      page: { ...defaultPage, paper: 'A5' },
    });
    for (const theme of htmlThemes) {
      const html = renderHtml(bill, theme).replaceAll(/font-size:[1-7](\.\d+)?px/g, 'font-size:8px');
      const { texts } = await printOut(page, html);
      expect([theme, texts.join()]).toEqual([theme, expect.stringContaining('1,04,524.59')]);
    }
  });

  test('a long cancelled bill is stamped once on every sheet of every copy', async () => {
    const page = printer();
    const bill = sampleModel({
      lines: Array.from({ length: 40 }, () => sample.lines[0] ?? {}),
      copyLabels: ['ONE', 'TWO'],
      doc: { ...sample.doc, cancelled: '' },
      page: { ...defaultPage, paper: 'A5' },
    });
    for (const theme of htmlThemes) {
      const { texts } = await printOut(page, renderHtml(bill, theme));
      expect(texts.length).toBeGreaterThan(2);
      expect(texts.map((text) => text.replaceAll(' ', '').match(/CANCELLED/g)?.length)).toEqual(texts.map(() => 1));
    }
  });

  test('large amounts end at the right edge of a narrow receipt, and nothing extends beyond the edge', async () => {
    const page = printer();
    const lakhs = '18,43,720.50';
    const name = 'W'.repeat(60);
    const lines = [
      { ...sample.lines[1], name, qty: '125.5', free_qty: '2', price: lakhs, tax_amount: lakhs, amount: lakhs },
    ];
    const bill = sampleModel({
      lines,
      billTo: sample.billTo && { ...sample.billTo, name },
      totals: { ...sample.totals, subtotal: lakhs, grandTotal: lakhs },
    });
    for (const theme of receiptThemes) {
      await page.setContent(
        renderThermalHtml(bill, { ...defaultReceiptOptions, theme }, { paper: 'mm58', textSize: 'large' }),
      );
      const found = await page.evaluate(() => {
        const right = (selector: string) => document.querySelector(selector)?.getBoundingClientRect().right ?? 0;
        return {
          over: document.body.scrollWidth - document.body.clientWidth,
          besideTotal: Math.round(right('.sum') - right('.sum>.r')),
        };
      });
      expect([theme, found]).toEqual([theme, { over: 0, besideTotal: 0 }]);
    }
  });

  test('on the narrowest receipt no caption is broken within a word, and a large name stays clear of the address', async () => {
    const page = printer();
    const total = '1,14,56,789.06';
    const bill = sampleModel({
      company: { ...sample.company, name: 'Gypsy Lakshminarayana' },
      totals: {
        ...sample.totals,
        grandTotal: total,
        balance: total,
        charges: [{ label: 'Transportation', value: total }],
      },
    });
    const receipts = receiptThemes.map((theme) =>
      renderThermalHtml(bill, { ...defaultReceiptOptions, theme }, { paper: 'mm58', textSize: 'large' }),
    );
    for (const html of [...receipts, ...htmlThemes.map((theme) => renderHtml(bill, theme))]) {
      await page.setContent(html);
      const faults = await page.evaluate(() => {
        /** The boxes of a text, one for each line. Each is as high as the font's letters with their tails. */
        const boxesOf = (node: Node, start = 0, end = node.textContent?.length ?? 0) => {
          const range = document.createRange();
          range.setStart(node, start);
          range.setEnd(node, end);
          return [...range.getClientRects()];
        };
        const textsIn = (selector: string) =>
          [...document.querySelectorAll(selector)].flatMap(({ firstChild }) => firstChild ?? []);
        const brokenWords = textsIn('.caption, .shop').flatMap((text) =>
          [...(text.textContent ?? '').matchAll(/\S+/g)]
            .filter(({ 0: word, index }) => boxesOf(text, index, index + word.length).length > 1)
            .map(([word]) => word),
        );
        const [name] = textsIn('.shop, .name');
        const [address] = textsIn(':is(.shop, .name) + div');
        const room = name && address && (boxesOf(address)[0]?.top ?? 0) - (boxesOf(name).at(-1)?.bottom ?? 0);
        return { brokenWords, touches: !(room && room >= 0) };
      });
      expect(faults).toEqual({ brokenWords: [], touches: false });
    }
  });
});
