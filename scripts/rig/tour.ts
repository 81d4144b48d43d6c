// biome-ignore-all lint/performance/useDomNodeTextContent: only what can be seen counts
import { globSync } from 'node:fs';
import type { Page } from 'playwright-core';
import { english } from '@/core/messages/english';
import type { Look } from './browser';
import { openPhone } from './browser';
import { createShop } from './shop';

export const createTourShop = () => createShop({ stock: 'traded' });
type TourShop = Awaited<ReturnType<typeof createTourShop>>;

/**
 * The ids that replace the brackets of a route. The keys are the paths before the brackets, e.g. "/items" for
 * "/items/[id]".
 */
const recordsOf = ({ ids }: TourShop): Readonly<Record<string, string>> => ({
  '/items': ids.pen,
  '/items/godowns/transfers': ids.stockTransfer,
  '/parties': ids.asha,
  '/cash-bank/banks': ids.bank,
  '/sales': ids.sale,
  '/sales/estimates': ids.estimate,
  '/sales/proforma': ids.proforma,
  '/sales/orders': ids.sale_order,
  '/sales/challans': ids.challan,
  '/sales/returns': ids.credit_note,
  '/sales/payments': ids.paymentIn,
  '/purchases': ids.purchase,
  '/purchases/orders': ids.purchase_order,
  '/purchases/returns': ids.debit_note,
  '/purchases/expenses': ids.expense,
  '/purchases/payments': ids.paymentOut,
  '/reports': 'sale',
  '/invite': 'unknown',
});

/** Routes that redirect a signed-in user to another page. */
export const signedOut = ['/login', '/signup', '/forgot-password'];

/** The routes of all pages, e.g. "/items/[id]". */
export const routes = (): string[] =>
  globSync('**/*.tsx', { cwd: 'app' })
    .filter((file) => !file.endsWith('_layout.tsx'))
    .map((file) => `/${file.replaceAll('\\', '/')}`.replace(/\/\(\w+\)|(\/index)?\.tsx$/g, '') || '/')
    .sort();

export function addressOf(route: string, shop: TourShop): string {
  return route.replace(/^(.*)\/\[\w+\]/, (_, before: string) => {
    const id = recordsOf(shop)[before];
    if (!id) throw new Error(`The tour has no record for ${route}.`);
    return `${before}/${id}`;
  });
}

/**
 * The ids of the texts. If a page shows an id, a text is missing. Ids of one plain word, such as "save", are left out,
 * because they look like a text.
 */
const messageIds = Object.keys(english).filter((id) => /_|[a-z][A-Z]/.test(id));

/** Waits until a page has loaded, and returns the faults that it finds on the page. */
export async function faultsOn(page: Page): Promise<string[]> {
  const loaded = () => {
    const shown = (selector: string) =>
      [...document.querySelectorAll<HTMLElement>(selector)].filter((part) => part.checkVisibility());
    return (
      shown('[role=progressbar]').length === 0 &&
      shown('[role=main]:not([data-left])').some((main) => main.innerText.trim() !== '')
    );
  };
  // One database read often starts another, so the page must look loaded for several frames in a row.
  const settled = `(() => (window.calm = (${loaded})() ? (window.calm ?? 0) + 1 : 0) > 8 && !(window.calm = 0))()`;
  const loadFaults = await page.waitForFunction(settled, null, { polling: 'raf' }).then(
    () => [],
    () => ['stays blank or loading'],
  );
  const pageFaults = await page.evaluate((ids) => {
    const known = new Set(ids);
    const controls = [
      ...document.querySelectorAll<HTMLElement>('[role=button], button, [role=switch], input, textarea'),
    ].filter((control) => control.checkVisibility());
    const hasName = (control: HTMLElement) =>
      control.ariaLabel || control.getAttribute('aria-labelledby') || control.innerText.trim();
    const text = [
      document.body.innerText,
      ...controls.map((control) => `${control.ariaLabel ?? ''} ${control.getAttribute('placeholder') ?? ''}`),
    ].join(' ');
    const raw = text.match(/\w+/g)?.filter((word) => known.has(word) || word === 'undefined' || word === 'NaN') ?? [];
    const { scrollWidth, clientWidth } = document.documentElement;
    return [
      ...[...raw, ...(text.match(/\{\w+[,}]|\[object \w+\]/g) ?? [])].map((word) => `shows "${word}"`),
      ...(scrollWidth > clientWidth ? [`is ${scrollWidth} px wide`] : []),
      ...controls
        .filter((control) => !hasName(control))
        .map((control) => `has a control without a name: ${control.outerHTML.slice(0, 120)}`),
    ];
  }, messageIds);
  return [...loadFaults, ...pageFaults];
}

/** Changes the address as the browser's Back button does: the app is not reloaded, and its database stays open. */
function turnTo(address: string) {
  for (const main of document.querySelectorAll('[role=main]'))
    main.toggleAttribute('data-left', main.checkVisibility());
  history.pushState(null, '', address);
  dispatchEvent(new PopStateEvent('popstate'));
}

export interface TourOptions extends Look {
  /** Whether to reload the app for the route at this index. This takes several times as long. */
  readonly reloads?: (place: number) => boolean;
  readonly only?: (route: string) => boolean;
  /** Called for each page while it is shown. */
  readonly onPage?: (route: string, page: Page) => Promise<unknown>;
}

/** Opens the app's routes by their addresses, and returns the faults that it finds. */
export async function walkRoutes(
  shop: TourShop,
  { only = () => true, reloads = () => true, onPage, ...look }: TourOptions,
): Promise<string[]> {
  const faults: string[] = [];
  async function walk(open: () => Promise<Page>, stops: readonly string[]) {
    if (stops.length === 0) return;
    const page = await open();
    let currentRoute = '';
    page.on('pageerror', (error) => faults.push(`${currentRoute} throws ${error.message}`));
    page.on('console', (line) => {
      // Two errors are expected: the tour's invitation does not exist, and leaving a company can interrupt an upload.
      const expected =
        line.location().url.includes('/invitations/') || line.text().includes('Disconnect has been requested');
      if (line.type() === 'error' && !expected)
        faults.push(`${currentRoute} logs ${line.text()} ${line.location().url}`);
    });
    for (const [place, route] of stops.entries()) {
      currentRoute = route;
      if (place === 0 || reloads(place)) await page.goto(addressOf(currentRoute, shop));
      else await page.evaluate(turnTo, addressOf(currentRoute, shop));
      faults.push(...(await faultsOn(page)).map((fault) => `${currentRoute} ${fault}`));
      await onPage?.(currentRoute, page);
    }
    await page.context().close();
  }
  const stops = routes().filter(only);
  await walk(
    () => openPhone({ ...look, baseUrl: shop.url }),
    stops.filter((route) => signedOut.includes(route)),
  );
  await walk(
    () => shop.visit(look),
    stops.filter((route) => !signedOut.includes(route)),
  );
  return faults;
}
