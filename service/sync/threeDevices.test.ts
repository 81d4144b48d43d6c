/*
 * Lets three devices trade at random against one company, then checks on a fourth device that cash
 * postings and stock movements agree with the finalized bills. The checks compare sums for each
 * bill rather than single rows, because amended and cancelled bills may leave entries that offset
 * each other.
 */
import { expect, test } from 'vitest';
import type { CompanyDatabase } from '@/data/store/database';
import { toDecimal } from '@/domain/money/decimal';
import { seeded } from '@/domain/testing/seeded';
import { writeRows } from '../store/companyRows';
import { openTestCompany } from '../testing/testCompany';
import { openTestDevice } from '../testing/testDevice';

type Company = Awaited<ReturnType<typeof openTestCompany>>;
type Device = Awaited<ReturnType<typeof openTestDevice>>;

const items = ['soap', 'oil'];

/**
 * Creates, edits and cancels bills on three devices that rarely sync. All goods cost 100.00. Gives the database of a
 * new device that has downloaded the result.
 */
async function trade(company: Company, seed: number, steps: number): Promise<CompanyDatabase> {
  // Every random choice comes from this one generator, so an added or reordered call changes the
  // whole course of a seed.
  const below = seeded(seed);
  writeRows(
    company.store,
    company.companyId,
    items.map((id) => ({ table: 'items', id, data: { name: id, track_stock: 1 } })),
  );
  const devices: Device[] = [];
  for (const name of ['counter1', 'office01', 'phone001']) devices.push(await openTestDevice(company, name));
  for (const device of devices) await device.pull();

  const bill = (device: Device) => {
    const lines = Array.from({ length: 1 + below(2) }, () => ({
      itemId: items[below(items.length)],
      qty: toDecimal(`${1 + below(3)}`),
      unitPrice: toDecimal('100'),
      gstRate: toDecimal('0'),
    }));
    return device.bill({ lines });
  };
  let made = 0;
  // Amending is listed twice, so it is drawn twice as often as cancelling.
  const acts: readonly ((device: Device, id: string) => Promise<unknown>)[] = [
    (device) => device.push().then(device.pull),
    (device) => device.finalizer.finalizeNew(bill(device), { id: `bill ${++made}` }),
    (device, id) => device.finalizer.amendInvoice(id, bill(device)),
    (device, id) => device.finalizer.amendInvoice(id, bill(device)),
    (device, id) => device.finalizer.cancelInvoice(id, 'mistake'),
  ];
  // The bill's number runs from 1 to made + 1. After three bills, `bill 4` can be drawn although
  // nobody has made it.
  for (let step = 0; step < steps; step += 1) {
    const device = devices[below(devices.length)] as Device;
    // The device itself refuses a change that is not allowed, or that concerns a bill it does not have yet.
    await acts[below(acts.length)]?.(device, `bill ${1 + below(made + 1)}`).catch(() => undefined);
  }
  // No device pulls between these uploads, so the service itself has to settle what conflicts.
  for (const device of devices) await device.push();
  const { db, pull } = await openTestDevice(company, 'new00001');
  await pull();
  return db;
}

// Seeds that once produced wrong books.
test.each([2, 18])(
  'three devices change the same bills, and the postings match the bills in the end (seed %i)',
  async (seed) => {
    const db = await trade(await openTestCompany(), seed, 120);
    const sold = `FROM invoices b JOIN invoice_lines l ON l.invoice_id = b.id WHERE b.status = 'finalized'`;

    // A price of 100.00 is 10000 minor units and there is no tax, so a line with quantity 3 counts
    // 30000.
    const paid = await db.getAll(`SELECT b.id AS bill, SUM(10000 * l.qty) AS minor ${sold} GROUP BY 1 ORDER BY 1`);
    // Without this, two empty lists would pass as equal.
    expect(paid.length).toBeGreaterThan(0);
    // A cancelled bill's postings add up to zero and HAVING drops it, just as the status filter
    // leaves it out of `paid`.
    expect(
      await db.getAll(`SELECT e.source_id AS bill, SUM(l.debit_minor - l.credit_minor) AS minor
      FROM journal_entries e JOIN journal_lines l ON l.entry_id = e.id WHERE l.account_code = 'CASH'
      GROUP BY 1 HAVING minor <> 0 ORDER BY 1`),
    ).toEqual(paid);
    // A sale lowers stock, so the sign is turned to compare it with the quantities sold.
    expect(
      await db.getAll(`SELECT source_id AS bill, item_id, -SUM(qty_delta) AS qty FROM stock_movements
      GROUP BY 1, 2 HAVING qty <> 0 ORDER BY 1, 2`),
    ).toEqual(await db.getAll(`SELECT b.id AS bill, l.item_id, SUM(l.qty) AS qty ${sold} GROUP BY 1, 2 ORDER BY 1, 2`));
  },
  30_000,
);
