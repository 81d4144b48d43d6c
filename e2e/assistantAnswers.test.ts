/*
 * Asks the app's assistant questions in a real browser and checks the answer cards, the pages they
 * open and the names the assistant learns. `openShop` prepares a shop for each test, `ask` types a
 * question, and `sell` makes a bill in between. Where a later step depends on data having been
 * sent or saved, the tests first wait for it in the page's own database.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { createRepos } from '@/core/company/repos';
import { booksOn } from '@/scripts/rig/browser';
import { openShop } from '@/scripts/rig/shop';
import { button, choose, inBrowser, press, sheet, shows } from './steps';

async function ask(page: Page, question: string) {
  await press(page, 'Ask');
  await page.getByTestId('assistant-input').fill(question);
  await page.keyboard.press('Enter');
  await shows(sheet(page), `You asked: ${question}`);
}

/**
 * Sells one piece for cash and goes back without a reload. A reload would empty the query cache, so the test would not
 * notice an outdated answer.
 */
async function sell(page: Page, item: RegExp) {
  const books = await booksOn(page);
  await page.keyboard.press('F2');
  await choose(page, 'Cash');
  for (const name of ['Add item', item, 'Add']) await press(page, name);
  await button(page, 'Save').evaluate((save: HTMLElement) => save.click());
  await page.waitForURL(/\/sales\/[0-9a-f-]{36}$/);
  // The reports come from the service, so the bill has to arrive there before the next question.
  // Waits until the page's database has no unsent invoice.
  const unsent = () => books.evaluate(({ db }) => db.getAll("SELECT id FROM invoices WHERE sync_status <> 'synced'"));
  await expect.poll(unsent).toEqual([]);
  await page.goBack();
}

inBrowser("the assistant's answers", () => {
  test("the answer about today's sales is up to date, and opens the bills", async () => {
    const { page } = await openShop({
      async fill({ db, hlc, deviceId, orgId, companyId }) {
        // With no tax and no stock tracking, each bill comes to exactly the item's price: 500, and
        // then 500 + 250 = 750.
        for (const [name, price] of Object.entries({ Lamp: '500', Torch: '250' })) {
          const fields = { kind: 'goods', name, sale_price: price, gst_rate: '0', track_stock: 0, is_active: 1 };
          await createRepos(db, hlc, deviceId).items.save({ orgId, companyId, fields });
        }
      },
    });
    const total = page.getByTestId('assistant-main-total');
    await sell(page, /^Lamp/);
    // This first answer fills the cache with ₹500.00. The same question after the second sale must
    // not be answered from it.
    await ask(page, 'aaj ki bikri');
    await shows(total, '₹500.00');
    await press(page, 'Assistant');

    await sell(page, /^Torch/);
    await ask(page, 'aaj ki bikri');
    await shows(total, '₹750.00');
    await press(page, 'View details');
    await page.waitForURL(/\/reports\/sale\?period=today/);
    // The report lists the two bills separately, while the card showed their sum.
    await shows(page, '₹500.00', '₹250.00');

    await ask(page, 'open expenses');
    await press(sheet(page), 'Open');
    await page.waitForURL(/\/purchases\/expenses$/);
    await button(page, /^Add expense$/i).waitFor();
  });

  test('offline, an answer card shows the saved copy of the report', async () => {
    const { page } = await openShop({ stock: 'traded', path: '/reports/gstr1' });
    await shows(page, /^₹/);
    const books = await booksOn(page);
    // Waits until the report is saved on the device. Leaving the page sooner could lose the copy
    // that the offline answer needs.
    await expect.poll(() => books.evaluate(({ db }) => db.getAll('SELECT id FROM report_cache'))).toHaveLength(1);
    // Loads the page anew, which empties the cache in memory. The answer can then come from
    // nothing but the saved copy.
    await page.goto('/');
    // Cuts off the reports alone; other calls still reach the service.
    await page.route('**/v1/companies/*/reports/**', (call) => call.abort());
    await ask(page, 'GSTR-1');
    await shows(page.getByTestId('assistant-answer'), /You are offline/, /^₹/);
  });

  test('the assistant asks about an ambiguous name once, or every time if the name was deleted and learning is off', async () => {
    const { page } = await openShop({
      width: 1280,
      async fill({ db, hlc, deviceId, orgId, companyId }) {
        // Both names begin with Muthu, so the question "muthu balance" fits either party.
        for (const name of ['Muthu Stores', 'Muthu Traders']) {
          const fields = { kind: 'customer', name, is_active: 1 };
          await createRepos(db, hlc, deviceId).parties.save({ orgId, companyId, fields });
        }
      },
    });
    // With `picks`, the assistant must offer both parties, and the second is chosen. Without it
    // nothing is pressed, so the answer appears only if the assistant chooses by itself. The party
    // has no bills, hence "Settled".
    async function askBalance({ picks }: { picks: boolean }) {
      await ask(page, 'muthu balance');
      if (picks) {
        await button(sheet(page), 'Muthu Stores').waitFor();
        await press(sheet(page), 'Muthu Traders');
      }
      await shows(page.getByTestId('assistant-answer'), 'Muthu Traders', 'Settled');
      await press(page, 'Assistant');
    }
    // The first round teaches the name, and the second relies on it.
    await askBalance({ picks: true });
    await askBalance({ picks: false });

    // Typing replaces the last question, which is still in the text field.
    await ask(page, 'muthu balance');
    await page.keyboard.type('cash in hand');
    await page.keyboard.press('Enter');
    await shows(page.getByTestId('assistant-answer'), 'Cash & Bank');
    await press(page, 'Assistant');

    await page.goto('/settings?section=assistant');
    await press(page, 'Delete learned name muthu');
    await shows(page, 'The assistant has not learned your own names for items and parties yet');
    await page.getByRole('switch', { name: 'Learning' }).click();
    const books = await booksOn(page);
    const learning = () =>
      books.evaluate(({ db }) => db.getAll('SELECT learning_enabled AS is_on FROM ai_preferences'));
    // Waits until the switch is stored, because the page is loaded anew right after this and could
    // otherwise start with learning still on.
    await expect.poll(learning).toEqual([{ is_on: 0 }]);

    await page.goto('/');
    // The first round shows that the deleted name is forgotten. The second shows that the choice
    // just made was not learned.
    await askBalance({ picks: true });
    await askBalance({ picks: true });
  });
});
