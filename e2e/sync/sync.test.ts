/*
 * Runs a real service and two devices against each other and checks what sync leaves in their
 * databases after offline work, refused uploads and killed processes. Each test gets its own
 * machines from `openShop`, so the tests can run at the same time. A test usually takes the
 * counter offline, writes data there, connects it again and polls with `until`, because uploads
 * and downloads finish at no fixed moment. Most tests end with `expectAgreement`, which compares
 * the devices table by table.
 */
import { setTimeout as pause } from 'node:timers/promises';
import Database from 'better-sqlite3';
import { expect, type TestContext, test, vi } from 'vitest';
import { Machines } from '@/scripts/rig/processes';
import { syncedTables } from '@/service/sync/uploadBody';

type Device = ReturnType<Machines['startDevice']>;

/** A company that one device has created and another has opened. */
async function openShop({ onTestFinished }: TestContext) {
  const machines = new Machines();
  // Registered before anything starts, so the processes also end when a start or sign-in below
  // fails.
  onTestFinished(() => machines.end());
  const service = await machines.startService();
  const counter = machines.startDevice(service.url, 'counter1');
  const office = machines.startDevice(service.url, 'office01');
  await counter.do.signUp('asha@example.in');
  await office.do.signIn('asha@example.in');
  const join = async ({ do: device }: Device) => {
    await device.open();
    await device.connect();
    // Tests take the counter offline right after this, so the shared firm has to be on both
    // devices first.
    await device.until('SELECT COUNT(*) FROM firms', 1);
  };
  await Promise.all([counter, office].map(join));
  return { machines, service, counter, office };
}

/**
 * Gives 1 only if exactly `count` bills exist and none waits for upload: 'pending' sorts before
 * 'synced', so one pending bill decides MIN. A count of 0 never gives 1, since MIN over no rows is
 * NULL.
 */
const arrived = (count: number) => `SELECT COUNT(*) = ${count} AND MIN(sync_status) = 'synced' FROM invoices`;

/** Waits until both devices have the same data. */
async function expectAgreement(counter: Device, office: Device) {
  // The two reads are not one snapshot, so a change may land between them. A mismatch only fails
  // this attempt, and the next one starts again with the first table.
  await vi.waitFor(
    async () => {
      for (const table of syncedTables) {
        const sql = `SELECT * FROM ${table} ORDER BY id`;
        expect(await counter.do.rows(sql), table).toEqual(await office.do.rows(sql));
      }
    },
    { timeout: 30_000 },
  );
}

test.concurrent('offline changes of one device reach the other, and both agree on every row', async (context) => {
  const { counter, office } = await openShop(context);
  await counter.do.disconnect();
  await counter.do.sell(3, '2026-06-15');
  expect(await office.do.rows('SELECT id FROM invoices')).toEqual([]);
  await counter.do.connect();
  await office.do.until(arrived(3), 1);
  await counter.do.until(arrived(3), 1);
  await expectAgreement(counter, office);

  await office.do.redate('2026-06-16');
  // The old date is the smaller one, so a single bill still dated 2026-06-15 keeps this false.
  const redated = `SELECT MIN(doc_date) = '2026-06-16' AND MIN(sync_status) = 'synced' FROM invoices`;
  await counter.do.until(redated, 1);
  await office.do.until(redated, 1);
  await expectAgreement(counter, office);
  // Agreement alone would also hold if both devices had lost or doubled the same lines.
  expect(await counter.do.rows('SELECT COUNT(*) AS lines FROM invoice_lines')).toEqual([{ lines: 3 }]);
});

test.concurrent('100 bills in a row are refused, and each stays on the device until its notice has arrived', async (context) => {
  const { counter, office } = await openShop(context);
  await counter.do.disconnect();
  // These 99 bills fall before the lock date of 2026-07-01 that the office sets below. The bill of
  // 2026-07-15 falls after it and is accepted.
  await counter.do.sell(99, '2026-06-15');
  await counter.do.sell(1, '2026-07-15');
  await office.do.write(
    `INSERT INTO company_settings (id, company_id, key, value, hlc, sync_status)
     SELECT 'lock', id, 'tax.lock_before', '"2026-07-01"', '1', 'pending' FROM companies`,
  );
  // The lock must have reached the service before the counter connects, or the service could
  // accept the 99 bills.
  await office.do.until('SELECT MIN(sync_status) FROM company_settings', 'synced');

  await counter.do.connect();
  await counter.do.until('SELECT COUNT(*) FROM local_rejections_handled', 99);
  await counter.do.until(arrived(1), 1);
  // No other change waits for upload, so the sync client can remove the refused bill before the app reads the refusal.
  await counter.do.refuseNext('stock_short');
  await counter.do.sell(1, '2026-07-15');
  await counter.do.until('SELECT COUNT(*) FROM local_rejections_handled', 100);
  // Each bill has one line. A second notice for a bill would leave `bills` at 100 but raise
  // `lines` to 101.
  const [noticeTotals] = await counter.do.rows(
    `SELECT COUNT(DISTINCT number) AS bills, SUM(json_array_length(payload, '$.lines')) AS lines FROM rejected_documents`,
  );
  expect(noticeTotals).toEqual({ bills: 100, lines: 100 });
  await office.do.until(arrived(1), 1);
  await expectAgreement(counter, office);
});

test.concurrent('a service that is killed during uploads has each transaction once and complete, or not at all', async (context) => {
  const { machines, counter, office, ...shop } = await openShop(context);
  let { service } = shop;
  const items = 5000;
  await counter.do.disconnect();
  await counter.do.addItems(items);
  // The different delays let the kill hit the upload at different points.
  for (const afterMs of [20, 80, 160]) {
    // Each round needs new bills, since a fast machine may already have uploaded all earlier changes.
    await counter.do.sell(5, '2026-06-15');
    // Asked for before connecting, so that the upload cannot start unnoticed.
    const sending = counter.nextUpload();
    await counter.do.connect();
    await sending;
    await pause(afterMs);
    await service.kill();
    await counter.do.disconnect();
    const file = new Database(service.file, { readonly: true });
    const storedItems = file.prepare(`SELECT COUNT(*) FROM company_rows WHERE name = 'items'`).pluck().get();
    file.close();
    // All items belong together, so any count between 0 and 5000 would mean that a part of them
    // was stored.
    expect([0, items]).toContain(storedItems);
    // The devices keep the address they were started with, so the new service must use the same
    // port.
    service = await machines.startService(service.port);
  }
  await counter.do.connect();
  // Three rounds of 5 bills make 15.
  await counter.do.until(arrived(15), 1);
  await office.do.disconnect();
  await office.do.connect();
  await office.do.until(arrived(15), 1);
  expect(await office.do.rows('SELECT COUNT(*) AS items FROM items')).toEqual([{ items }]);
  expect(await office.do.rows('SELECT COUNT(DISTINCT number) AS numbers FROM invoices')).toEqual([{ numbers: 15 }]);
  await expectAgreement(counter, office);
});

test.concurrent('a device that dies before it has the reasons for refusals still shows one notice for every refused bill', async (context) => {
  const { machines, service, counter, office } = await openShop(context);
  await counter.do.disconnect();
  await counter.do.sell(3, '2026-06-15');
  await office.do.write(
    `INSERT INTO company_settings (id, company_id, key, value, hlc, sync_status)
     SELECT 'lock', id, 'tax.lock_before', '"2026-07-01"', '1', 'pending' FROM companies`,
  );
  await office.do.until('SELECT MIN(sync_status) FROM company_settings', 'synced');
  // The service has answered the uploads of the first two bills. The device dies before it gets the second answer, and
  // before it sends the third bill.
  await counter.do.dieAfterUploads(2);
  // The device dies during this call, and a rejection that nobody handles would fail the test run.
  void counter.do.connect().catch(() => undefined);
  await counter.ended;

  // The same folder gives the new process the data that the dead one left. That one must have
  // ended first.
  const again = machines.startDevice(service.url, 'counter1', counter.folder);
  await again.do.signIn('asha@example.in');
  await again.do.open();
  await again.do.until('SELECT COUNT(*) FROM local_rejections_handled', 3);
  await again.do.until('SELECT COUNT(*) FROM invoices', 0);
  const notices = await again.do.rows(
    `SELECT reason, COUNT(*) AS notices, COUNT(DISTINCT number) AS bills, SUM(json_array_length(payload, '$.lines')) AS lines
     FROM rejected_documents GROUP BY reason`,
  );
  // A single row means that all refusals have the same reason, and equal counts mean that no bill
  // has two notices.
  expect(notices).toEqual([{ reason: 'period_locked', notices: 3, bills: 3, lines: 3 }]);
});

test.concurrent('a refused bill is undone once, even if the device dies in the middle of it', async (context) => {
  const { machines, service, counter, office } = await openShop(context);
  await counter.do.sell(41, '2026-06-15');
  await counter.do.until(arrived(41), 1);
  await counter.do.disconnect();
  // Makes the counter forget its bill 7 and use the number again, so that the service refuses the next sale. The prefix
  // of the number depends on when the devices first synced.
  await counter.do.write("DELETE FROM invoices WHERE number IN ('7', 'A-7', 'B-7')");
  await counter.do.write('UPDATE number_series SET next_number = 7');
  await counter.do.trade('2026-06-15');
  // One statement reads all the figures, so they belong to the same moment.
  const booksOf = async ({ do: device }: Device) =>
    device.rows(
      `SELECT (SELECT COUNT(*) FROM invoices WHERE id = 'sold') AS bills,
         (SELECT COUNT(*) FROM invoice_lines WHERE invoice_id = 'sold') AS lines,
         (SELECT COUNT(*) FROM journal_entries WHERE source_id = 'sold') AS entries,
         (SELECT SUM(debit_minor - credit_minor) FROM journal_lines WHERE party_id = 'ravi') AS balance,
         (SELECT COUNT(*) FROM stock_movements WHERE source_id = 'sold') AS moves,
         (SELECT COUNT(*) FROM bill_links) AS links,
         (SELECT COUNT(*) FROM rejected_documents) AS notices,
         (SELECT MAX(next_number) FROM number_series WHERE doc_type = 'sale') AS next`,
    );
  const traded = { bills: 1, lines: 3, entries: 1, balance: 0, moves: 3, links: 1, notices: 0, next: 8 };
  expect(await booksOf(counter)).toEqual([traded]);

  const refusals = 'SELECT COUNT(*) FROM sync_rejections';
  void counter.do.connect();
  await counter.do.until(refusals, 1);
  // The refusal has arrived, but its handling may be at any point, from not begun to complete. The
  // books must come out the same in each case.
  await counter.kill();
  const again = machines.startDevice(service.url, 'counter1', counter.folder);
  await again.do.signIn('asha@example.in');
  await again.do.open();
  await again.do.until('SELECT COUNT(*) FROM local_rejections_handled', 1);
  // With the sale's entry gone, only the credit of 30000 is left in the customer's balance. The
  // series moves from 8 to 42, past the 41 numbers already used, so the next sale does not collide
  // again.
  const undone = { bills: 0, lines: 0, entries: 0, balance: -30000, moves: 0, links: 0, notices: 1, next: 42 };
  expect(await booksOf(again)).toEqual([undone]);
  await again.do.until(arrived(42), 1);
  await office.do.until(arrived(42), 1);
  await expectAgreement(again, office);
});
