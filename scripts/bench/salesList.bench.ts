// Measures how the list of a shop's 20,000 bills scrolls in a browser. The list loads its rows in parts.
import { v7 } from 'uuid';
import { todayIso } from '@/core/calendar/calendar';
import { replaceRow } from '@/service/store/companyRows';
import { Store } from '@/service/store/store';
import { buildWeb } from '../build.mjs';
import { closeBrowser } from '../rig/browser';
import { browserFile } from '../rig/browserFile';
import { closeShops, createShop } from '../rig/shop';
import { counterOf } from '../rig/smallShop';
import { measureScrolling } from './ride';

const bills = 20_000;
const rows = '[aria-label^="Asha Stores, "]';

async function scrolling() {
  await buildWeb();
  const { service, companyId, more, visit } = await createShop({
    stock: 'small',
    async fill(company, ids) {
      const { bill, line } = counterOf(company, ids, todayIso());
      const id = await bill('sale', { partyId: ids.asha, lines: [line('pen', 1)] });
      return JSON.parse(`${(await company.db.get('SELECT data FROM ps_data__invoices WHERE id = ?', [id])).data}`);
    },
  });
  // The list shows the newest bill first, so each further bill is a second older.
  const store = new Store(service.file);
  store.transaction(() => {
    for (let n = 2; n <= bills; n++) {
      const created_at = new Date(Date.parse(more.created_at) - n * 1000).toISOString();
      replaceRow(store, companyId, 'invoices', v7(), { ...more, number: `${n}`, created_at });
    }
  });
  store.close();

  const page = await visit({ width: 412, path: '/sales' });
  await page.getByText('20,000 bills').waitFor({ timeout: 120_000 });
  await measureScrolling('scrolling the sales', page, rows);
  await page.mouse.move(200, 500);
  const last = page.locator(`[aria-label^="Asha Stores, ${bills},"]`);
  // The height of the list is an estimate until the rows near its end were drawn and measured.
  for (let tries = 0; tries < 20 && !(await last.isVisible()); tries++) {
    await page.mouse.wheel(0, 200 * bills);
    await page.waitForTimeout(500);
  }
  await last.waitFor();
  console.log('the last bill stands at the end of the list');
}

if (!browserFile) console.log('sales list: no Chromium here; name one in KELVARA_CHROMIUM');
else await scrolling().finally(() => closeBrowser().then(closeShops));
