/*
 * Prints HTML to a PDF through the browser and hands back what a test can measure on the paper. A
 * group of tests shares one page, which printOut fills, prints and then reads again with pdf.js.
 * Paper sizes and texts are worked out at once, while edges and codes are functions that do their
 * work when called. Reading codes goes back to the same browser page, so that page must still be
 * open by then.
 */
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import { getDocument, type PDFPageProxy } from 'pdfjs-dist/legacy/build/pdf.mjs';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, describe } from 'vitest';
import { closeBrowser, openPhone } from '@/scripts/rig/browser';
import { browserFile } from '@/scripts/rig/browserFile';

/**
 * An ES module has no require of its own. This resolver finds files inside installed packages.
 */
const { resolve } = createRequire(import.meta.url);
/** Resolution for reading codes: about that of a phone's photo of a bill. */
const DOTS_PER_POINT = 4;

type CodeFormat = 'qr_code' | 'code_128' | 'ean_13';
const bars: CodeFormat[] = ['code_128', 'ean_13'];

/** Defines tests that only print pages. They store nothing, so they share one browser. */
export function onPaper(name: string, tests: (printer: () => Page) => void): void {
  describe.skipIf(!browserFile)(name, () => {
    // Stays unset until beforeAll has run. That is why tests receive a function, to be called
    // inside a test body and not while the tests are being defined.
    let page: Page;
    beforeAll(async () => {
      page = await openPhone();
    });
    afterAll(closeBrowser);
    tests(() => page);
  });
}

/** Prints a page to a PDF in the browser, and reads the PDF. */
export async function printOut(page: Page, html: string) {
  await page.setContent(html);
  const pdf = await getDocument({ data: new Uint8Array(await page.pdf({ preferCSSPageSize: true })) }).promise;
  // PDF pages are counted from 1, array indexes from 0.
  const sheets = await Promise.all(Array.from({ length: pdf.numPages }, (_, index) => pdf.getPage(index + 1)));

  async function pictureOf(sheet: PDFPageProxy, scale: number): Promise<string> {
    const viewport = sheet.getViewport({ scale });
    const factory = pdf.canvasFactory as { create(width: number, height: number): { canvas: HTMLCanvasElement } };
    const { canvas } = factory.create(viewport.width, viewport.height);
    await sheet.render({ canvas, viewport }).promise;
    return canvas.toDataURL('image/png');
  }

  const scanned = async (scale: number, formats: CodeFormat[]) =>
    codesIn(page, await Promise.all(sheets.map((sheet) => pictureOf(sheet, scale))), formats);

  /** How far the texts of a sheet stay away from the paper's edge, in millimetres. Negative if they are cut off. */
  async function edgesOf(sheet: PDFPageProxy) {
    // The view box is left, bottom, right, top, so its last two numbers are the width and height
    // of a sheet that starts at 0, 0.
    const [, , width = 0, height = 0] = sheet.view;
    const { items } = await sheet.getTextContent();
    const texts = items.flatMap((item) => ('str' in item && item.str.trim() ? [item] : []));
    const mm = (points: number) => Math.round((points * 25.4) / 72);
    // Entries 4 and 5 of the transform are the left end and the baseline of a text, measured from
    // the bottom left corner. With a height of 842, a baseline at 800 and a text 12 high, 30
    // points stay free, which is 11 mm. A sheet without texts gives Infinity.
    return {
      top: mm(Math.min(...texts.map((text) => height - text.transform[5] - text.height))),
      right: mm(Math.min(...texts.map((text) => width - text.transform[4] - text.width))),
    };
  }

  return {
    edges: () => Promise.all(sheets.map(edgesOf)),
    /** Paper sizes in points. */
    sizes: sheets.map(({ view }) => view.slice(2).map(Math.round).join(' x ')),
    texts: await Promise.all(
      sheets.map(async (sheet) => {
        const { items } = await sheet.getTextContent();
        return items
          .map((item) => ('str' in item ? item.str : ''))
          .join(' ')
          .replace(/\s+/g, ' ');
      }),
    ),
    codes: async () => (await scanned(DOTS_PER_POINT, ['qr_code', ...bars])).flat().map(({ text }) => text),
    /** The barcodes on each page, printed at this resolution. */
    codesAt: (dpi: number) => scanned(dpi / 72, bars),
  };
}

async function codesIn(page: Page, pictures: readonly string[], formats: CodeFormat[]) {
  await page.addScriptTag({ path: join(dirname(resolve('barcode-detector/ponyfill')), '../iife/ponyfill.js') });
  // The page cannot read the disk, so the decoder travels into it as base64 and is loaded from a
  // data URL instead of the network.
  const decoder = readFileSync(resolve('zxing-wasm/reader/zxing_reader.wasm')).toString('base64');
  return page.evaluate(
    async ({ pictures, formats, decoder }) => {
      const reader: typeof import('barcode-detector/ponyfill') = Reflect.get(window, 'BarcodeDetectionAPI');
      reader.prepareZXingModule({ overrides: { locateFile: () => `data:application/wasm;base64,${decoder}` } });
      const detector = new reader.BarcodeDetector({ formats });
      const found = await Promise.all(pictures.map(async (uri) => detector.detect(await (await fetch(uri)).blob())));
      return found.map((codes) => codes.map(({ format, rawValue }) => ({ format, text: rawValue })));
    },
    { pictures, formats, decoder },
  );
}
