// `npm run demo`: a grocery with a year of bills to try the app on. `npm run demo -- --bills 20000` makes a busier one.
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import { openNewShop } from './demo/device.ts';
import { fillShelves } from './demo/shelves.ts';
import { firstDay, Year } from './demo/year.ts';

const { values } = parseArgs({
  options: {
    bills: { type: 'string', default: '2000' },
    items: { type: 'string', default: '200' },
    parties: { type: 'string', default: '80' },
    until: { type: 'string', default: new Date(Date.now() + 330 * 60_000).toISOString().slice(0, 10) },
    email: { type: 'string', default: 'demo@example.in' },
    password: { type: 'string', default: 'demo password' },
    name: { type: 'string', default: 'Shanti Stores' },
  },
});
const { email, password, name, until } = values;
const [bills, items, parties] = [values.bills, values.items, values.parties].map(Number);
if (![bills, items, parties].every((size) => Number.isInteger(size) && size > 0)) {
  console.error('Bills, items and parties are whole numbers: npm run demo -- --bills 20000 --items 1000');
  process.exit(1);
}

const baseUrl = `http://localhost:${process.env.KELVARA_PORT ?? 8090}`;
const isRunning = await fetch(`${baseUrl}/v1/healthz`).then(
  ({ ok }) => ok,
  () => false,
);
if (!isRunning) await (await import('../service/main.ts')).startService();

const folder = mkdtempSync(join(tmpdir(), 'kelvara-demo-'));
const showProgress = (text) => process.stdout.write(process.stdout.isTTY ? `\r${text}\x1b[K` : '');
try {
  const device = { folder, deviceId: crypto.randomUUID() };
  const { open, sendWhile, close } = await openNewShop({ baseUrl, email, password, name, ...device });
  await sendWhile(async () => {
    const shelves = await fillShelves(open, items, parties, firstDay(until));
    await new Year(open, shelves).trade(bills, until, (sold) => showProgress(`Writing bills: ${sold} of ${bills}`));
  });
  await close();
  showProgress('');
  const next = isRunning ? 'Now' : 'Start the app with "npm start", then';
  console.log(`${name} is open. ${next} sign in at ${baseUrl} with ${email} and the password "${password}".`);
} catch (error) {
  showProgress('');
  const hasAccount = error.code === 'EMAIL_TAKEN';
  const explanation = `${email} has an account already: sign in, or make another shop with --email shop2@example.in.`;
  console.error(hasAccount ? explanation : error);
  process.exitCode = 1;
} finally {
  rmSync(folder, { recursive: true, force: true });
}
process.exit();
