import { expect, test } from 'vitest';
import { openShop } from '@/scripts/rig/shop';
import { createTourShop, faultsOn, walkRoutes } from '@/scripts/rig/tour';
import { inBrowser } from './steps';

const looks = [360, 1366].flatMap((width) => (['en', 'hi'] as const).map((locale) => ({ width, locale })));

inBrowser('the tour', () => {
  test('every route opens by its address without faults, at both widths and in both languages', {
    timeout: 600_000,
  }, async () => {
    const shop = await createTourShop();
    const walks = looks.map(async (look, turn) => {
      // Each walk reloads the page on a quarter of the routes. Together, the four walks start the app once on every
      // route.
      const faults = await walkRoutes(shop, { ...look, reloads: (place) => place % looks.length === turn });
      return faults.map((fault) => `${look.width} ${look.locale} ${fault}`);
    });
    expect((await Promise.all(walks)).flat()).toEqual([]);
  });

  test('the tour detects a faulty page', async () => {
    const { page } = await openShop({ role: 'biller' });
    await page.evaluate(() => {
      document.body.insertAdjacentHTML('beforeend', '<p style="width: 900px">err_unknown {name}<button></button></p>');
      document.body.style.overflow = 'visible';
    });
    expect(await faultsOn(page)).toEqual([
      'shows "err_unknown"',
      'shows "{name}"',
      'is 900 px wide',
      'has a control without a name: <button></button>',
    ]);
  });
});
