import type { Locator, Page } from 'playwright-core';
import { afterAll, afterEach, describe, expect } from 'vitest';
import { booksOn, closeBrowser, describePages } from '@/scripts/rig/browser';
import { browserFile } from '@/scripts/rig/browserFile';
import { closeShops } from '@/scripts/rig/shop';

/**
 * Defines tests that need a browser, and skips them if none was found. The browser is closed after each test, and the
 * test shops after the last one.
 */
export function inBrowser(name: string, tests: () => void): void {
  describe.skipIf(!browserFile)(name, () => {
    afterEach(async ({ task }) => {
      if (task.result?.state === 'fail') console.log(await describePages());
      await closeBrowser();
    });
    afterAll(closeShops);
    tests();
  });
}

type Place = Page | Locator;

/** Limits a locator to the screen in front. Former screens stay in the page, invisible or inert. */
const onTop = (found: Locator) => found.and(found.page().locator(':not([inert] *)')).filter({ visible: true }).last();

export const button = (place: Place, name: string | RegExp) => onTop(place.getByRole('button', { name, exact: true }));
export const field = (place: Place, name: string | RegExp) => onTop(place.getByRole('textbox', { name, exact: true }));
export const sheet = (page: Page) => onTop(page.getByRole('dialog'));

/** A group that shows one figure, found by its label. */
export const figure = (page: Page, name: string) => onTop(page.getByRole('group', { name, exact: true }));

/**
 * Selects a radio button, and clicks again if that failed: on a busy machine, a notice may appear during the click and
 * move the button.
 */
export function choose(place: Place, name: string): Promise<void> {
  const choice = onTop(place.getByRole('radio', { name, exact: true }));
  return expect.poll(() => choice.click().then(() => choice.isChecked())).toBe(true);
}
export const press = (place: Place, name: string | RegExp) => button(place, name).click();

export async function fill(place: Place, fields: Readonly<Record<string, string>>): Promise<void> {
  for (const [name, text] of Object.entries(fields)) await field(place, name).fill(text);
}

export async function shows(place: Place, ...texts: readonly (string | RegExp)[]): Promise<void> {
  for (const text of texts) await onTop(place.getByText(text)).waitFor();
}

interface Scanner {
  /** Milliseconds between two keys. */
  readonly pause: number;
  /** The key that the scanner presses after each code. */
  readonly end: 'Enter' | 'Tab';
}

/** Types codes as a hand scanner does. The timestamps of the keys are exact, however busy the machine is. */
export async function scanWith({ pause, end }: Scanner, page: Page, ...codes: readonly string[]): Promise<void> {
  const keys = codes.flatMap((code) => [...code, end]);
  const device = await page.context().newCDPSession(page);
  const begun = Date.now() - pause * keys.length;
  const endKey = end === 'Enter' ? { text: '\r', windowsVirtualKeyCode: 13 } : { windowsVirtualKeyCode: 9 };
  // Sends all keys without waiting for the page. A busy page finds them in its queue.
  const strokes = keys.flatMap((key, at) => {
    const stroke = { key, timestamp: (begun + pause * at) / 1000, ...(key === end ? endKey : { text: key }) };
    return [
      device.send('Input.dispatchKeyEvent', { type: 'keyDown', ...stroke }),
      device.send('Input.dispatchKeyEvent', { type: 'keyUp', ...stroke }),
    ];
  });
  await Promise.all(strokes);
  await device.detach();
}

/** Types codes as most hand scanners do. */
export const scan = (page: Page, ...codes: readonly string[]) => scanWith({ pause: 10, end: 'Enter' }, page, ...codes);

/** Queries the device's own database. */
export const rowsOn = async (page: Page, sql: string) =>
  (await booksOn(page)).evaluate(({ db }, query) => db.getAll(query), sql);

/** Collects the pages that would be printed, and opens no print dialog. */
export async function watchDialog(page: Page) {
  const printed: string[] = [];
  await page.exposeFunction('printed', (html: string) => printed.push(html));
  const capturePrint = () => {
    Object.defineProperty(HTMLIFrameElement.prototype, 'contentWindow', {
      get() {
        return { print: () => Reflect.get(window, 'printed')(this.srcdoc) };
      },
    });
  };
  await page.addInitScript(capturePrint);
  await page.evaluate(capturePrint);
  return printed;
}

/** Presses several buttons one after another. */
export async function tap(page: Page, ...names: readonly (string | RegExp)[]): Promise<void> {
  for (const name of names) await press(page, name);
}

/** Goes back to the tab bar, and opens a tab. */
export async function toTab(page: Page, name: string): Promise<void> {
  const tab = page.getByRole('tab', { name, exact: true });
  const hubs = ['/', '/sales', '/parties', '/items', '/more'];
  while (!hubs.includes(new URL(page.url()).pathname)) await page.goBack();
  await tab.click();
}

export async function fromMore(page: Page, name: string): Promise<void> {
  await toTab(page, 'More');
  await press(page, name);
}

/** Adds an item to the document in the editor. */
export async function addLine(page: Page, item: RegExp, fields: Readonly<Record<string, string>>): Promise<void> {
  await tap(page, 'Add item', item);
  await fill(page, fields);
  await press(page, 'Add');
}

/** Saves a document or payment, and waits for its page. */
export async function saveRecord(page: Page): Promise<void> {
  await press(page, 'Save');
  await page.waitForURL(/\/[0-9a-f-]{36}$/);
}

/** Waits until the device has uploaded all its changes. */
export const allSent = (page: Page) =>
  expect.poll(() => rowsOn(page, 'SELECT id FROM ps_crud'), { timeout: 60_000 }).toEqual([]);
