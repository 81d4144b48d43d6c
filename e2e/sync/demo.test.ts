/*
 * Fills a shop by running the demo script as a separate process against a started service, then
 * signs in on a fresh device and checks the books that it receives. At the end the device sells
 * once more, to show that it goes on from the numbers the script used.
 */
import { execFile } from 'node:child_process';
import { promisify } from 'node:util';
import { expect, test } from 'vitest';
import { Machines } from '@/scripts/rig/processes';

const run = promisify(execFile);

test('a year of the demo shop is uploaded without a refusal, and the next device continues its numbers', async ({
  onTestFinished,
}) => {
  const machines = new Machines();
  onTestFinished(() => machines.end());
  const { port, url } = await machines.startService();
  const size = ['--bills', '40', '--items', '30', '--parties', '12', '--until', '2026-06-15'];
  const account = ['--email', 'demo@example.in', '--password', 'a long password'];
  const demo = ['--import', './scripts/resolve.mjs', 'scripts/demo.mjs', ...size, ...account];
  const { stdout } = await run(process.execPath, demo, { env: { ...process.env, KELVARA_PORT: `${port}` } });
  expect(stdout).toContain(`Now sign in at ${url} with demo@example.in`);

  const { do: phone } = machines.startDevice(url, 'phone001');
  await phone.signIn('demo@example.in');
  await phone.open();
  await phone.connect();
  await phone.until("SELECT COUNT(*) FROM invoices WHERE doc_type = 'sale'", 40);
  expect(await phone.rows('SELECT SUM(debit_minor) - SUM(credit_minor) AS net FROM journal_lines')).toEqual([
    { net: 0 },
  ]);
  expect(await phone.rows('SELECT item_id FROM stock_movements GROUP BY 1 HAVING SUM(qty_delta) < 0')).toEqual([]);

  await phone.sell(1, '2026-06-15');
  const thisYear =
    "SELECT MAX(CAST(SUBSTR(number, 5) AS INTEGER)) = COUNT(*) AS gapless FROM invoices WHERE fy = '26-27'";
  // The query compares the highest number, read from the fifth character on, with the count of
  // sales: 1, 2, 3 gives 3 = 3, but 1, 2, 4 gives 4 against 3, so a gap shows as 0.
  expect(await phone.rows(`${thisYear} AND doc_type = 'sale'`)).toEqual([{ gapless: 1 }]);
});
