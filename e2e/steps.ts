import type { Locator, Page } from 'playwright-core';
import { afterAll, afterEach, describe } from 'vitest';
import { closeBrowser } from '@/scripts/rig/browser';
import { browserFile } from '@/scripts/rig/browserFile';
import { closeShops } from '@/scripts/rig/shop';

/** Tests that need a browser: skipped where there is none, and all that they opened is closed after them. */
export function inBrowser(name: string, tests: () => void): void {
  describe.skipIf(!browserFile)(name, () => {
    afterEach(closeBrowser);
    afterAll(closeShops);
    tests();
  });
}

type Place = Page | Locator;

/** Screens under the one in front stay on the page, unseen; of several that are seen, the last lies on top. */
const onTop = (found: Locator) => found.filter({ visible: true }).last();

export const button = (place: Place, name: string | RegExp) => onTop(place.getByRole('button', { name, exact: true }));
export const field = (place: Place, name: string | RegExp) => onTop(place.getByRole('textbox', { name, exact: true }));
export const sheet = (page: Page) => onTop(page.getByRole('dialog'));

export const press = (place: Place, name: string | RegExp) => button(place, name).click();

export async function fill(place: Place, fields: Readonly<Record<string, string>>): Promise<void> {
  for (const [name, text] of Object.entries(fields)) await field(place, name).fill(text);
}

export async function shows(place: Place, ...texts: readonly (string | RegExp)[]): Promise<void> {
  for (const text of texts) await onTop(place.getByText(text)).waitFor();
}
