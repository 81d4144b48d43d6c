// `npm run tour` takes screenshots of every route into .tour/, in two widths and three looks. `npm run tour items`
// takes only the routes whose path contains that word.
import { mkdirSync } from 'node:fs';
import { buildWeb } from './build.mjs';
import { closeBrowser } from './rig/browser.ts';
import { closeShops } from './rig/shop.ts';
import { createTourShop, walkRoutes } from './rig/tour.ts';

const words = process.argv.slice(2);
const only = (route) => words.length === 0 || words.some((word) => route.includes(word));
const looks = [360, 1366].flatMap((width) => [
  { width, locale: 'en', theme: 'light' },
  { width, locale: 'hi', theme: 'light' },
  { width, locale: 'en', theme: 'dark' },
]);

process.env.KELVARA_APP = buildWeb();
mkdirSync('.tour', { recursive: true });
try {
  const shop = await createTourShop();
  for (const look of looks) {
    const name = Object.values(look).join('-');
    const fileOf = (route) => `.tour/${route.match(/\w+/g)?.join('-') ?? 'home'}.${name}.png`;
    const onPage = (route, page) => page.screenshot({ path: fileOf(route) });
    const faults = await walkRoutes(shop, { ...look, only, onPage });
    console.log([`${name}: ${faults.length} faults`, ...faults].join('\n  '));
    if (faults.length > 0) process.exitCode = 1;
  }
  console.log('The pictures are in .tour/.');
} finally {
  await closeBrowser();
  await closeShops();
}
process.exit();
