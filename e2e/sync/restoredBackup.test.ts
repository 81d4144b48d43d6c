import { copyFileSync, existsSync, rmSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import { FinalizeException } from '@/data/finalizer/failures';
import { bookFaults, chequeFaults } from '@/data/testing/bookFaults';
import { depositInput, documentInput, paymentInput } from '@/data/testing/books';
import { Dice } from '@/data/testing/dice';
import { ServerCopy } from '@/data/testing/serverCopy';
import { seeded } from '@/domain/testing/seeded';
import { Machines } from '@/scripts/rig/processes';
import { syncedTables } from '@/service/sync/uploadBody';
import { openTestShop } from '@/service/testing/testShop';
import { backUp, type Clock } from './backUp';
import { openPhones, type Phone } from './phones';

test('no device loses a bill to an empty service or a restored backup, and the backup gets the data that it lacks', async () => {
  const machines = new Machines();
  onTestFinished(() => machines.end());
  const service = await machines.startService();
  const [counter, office] = ['counter1', 'office01'].map((name) => machines.startDevice(service.url, name)) as [
    ReturnType<Machines['startDevice']>,
    ReturnType<Machines['startDevice']>,
  ];
  await counter.do.signUp('asha@example.in');
  await office.do.signIn('asha@example.in');
  const arrived = (count: number) => `SELECT COUNT(*) = ${count} AND MIN(sync_status) = 'synced' FROM invoices`;
  for (const { do: device } of [counter, office]) {
    await device.open();
    await device.connect();
    await device.until('SELECT COUNT(*) FROM firms', 1);
  }
  const sell = async (device: typeof counter, all: number) => {
    await device.do.sell(2, '2026-06-15');
    for (const each of [counter, office]) await each.do.until(arrived(all), 1);
  };
  await sell(counter, 2);
  const copy = join(dirname(service.file), 'copies', `${new Date().getDay()}.db`);
  await fetch(`${service.url}/v1/healthz`);
  await vi.waitFor(() => expect(existsSync(copy)).toBe(true), 20_000);
  await sell(counter, 4);
  await counter.do.redate('2026-06-16');
  await office.do.until(`SELECT MIN(doc_date) = '2026-06-16' AND MIN(sync_status) = 'synced' FROM invoices`, 1);

  const loseFile = () => {
    for (const part of ['', '-wal', '-shm']) rmSync(`${service.file}${part}`, { force: true });
  };
  await service.kill();
  loseFile();
  const empty = await machines.startService(service.port);
  const sending = counter.nextUpload();
  await counter.do.sell(2, '2026-06-15');
  await sending;
  await empty.kill();
  loseFile();
  copyFileSync(copy, service.file);
  await machines.startService(service.port);
  await sell(office, 8);
  for (const { do: device } of [counter, office]) {
    expect(await device.rows('SELECT COUNT(*) AS lines FROM invoice_lines')).toEqual([{ lines: 8 }]);
    expect(await device.rows('SELECT COUNT(*) AS refused FROM sync_rejections')).toEqual([{ refused: 0 }]);
  }
}, 120_000);

test.each<[number, Clock]>([
  [19, 'right'],
  [19, 'empty'],
])(
  'devices that changed the same bills before and after a backup was restored end with the same valid data (seed %i, clock %s)',
  async (seed, clock) => {
    const company = await openTestShop();
    const { phones, close } = await openPhones(company, [0, 0, 0, 0]);
    onTestFinished(close);
    const [watcher, ...tills] = phones as [Phone, ...Phone[]];
    const dice = new Dice(seeded(seed));
    let made = 0;
    async function trade(steps: number) {
      for (let step = 0; step < steps; step += 1) {
        const { finalizer, sync } = dice.oneOf(tills);
        if (dice.chance(25)) await sync();
        const bill = documentInput('sale', { lines: dice.lines() });
        const act = dice.oneOf([
          () => finalizer.finalizeNew(bill, { id: `bill ${made++}` }),
          () => finalizer.amendInvoice(`bill ${dice.below(made)}`, bill),
          () => finalizer.amendInvoice(`bill ${dice.below(made)}`, bill),
          () => finalizer.cancelInvoice(`bill ${dice.below(made)}`, 'a mistake'),
        ]);
        await act().catch((error) => {
          if (!(error instanceof FinalizeException)) throw error;
        });
      }
    }
    await trade(15);
    const restore = backUp(company.store, clock);
    await trade(20);
    restore();
    await trade(20);
    for (const phone of [...tills, watcher, ...tills, watcher]) await phone.sync();

    const copy = new ServerCopy();
    await copy.read(watcher.db, syncedTables);
    const numbers = new Set(copy.rows('invoices').map(({ number }) => number));
    expect([bookFaults(copy), copy.rows('invoices').length, numbers.size]).toEqual([[], made, made]);
    for (const { db } of tills) {
      for (const table of syncedTables) {
        expect(await db.getAll(`SELECT * FROM ${table} ORDER BY id`), table).toEqual(copy.rows(table));
      }
    }
  },
);

test('a cheque that was deposited before the database was lost, and cancelled after it, counts once, and a notice says so', async () => {
  const company = await openTestShop();
  const { phones, close } = await openPhones(company, [0, 0]);
  onTestFinished(close);
  const [counter, office] = phones as [Phone, Phone];
  const rows = [{ id: 'cheque', mode: 'cheque', amountMinor: 700n }];
  await counter.finalizer.finalizePayment(paymentInput(700n, { rows }), { id: 'paid' });
  for (const phone of phones) await phone.sync();
  const restore = backUp(company.store);
  const cheque = { sourceId: 'paid', rowId: 'cheque' };
  await counter.finalizer.saveTransfer(depositInput(700n, { kind: 'cheque_deposit', cheque }));
  await counter.sync();
  restore();
  await office.finalizer.cancelPayment('paid', 'a mistake');
  for (const phone of [office, counter, office]) await phone.sync();

  const copy = new ServerCopy();
  await copy.read(office.db, syncedTables);
  expect([...bookFaults(copy), ...(await chequeFaults(office.db, copy))]).toEqual([]);
  expect(await counter.db.getAll('SELECT doc_type, reason FROM rejected_documents')).toEqual([
    { doc_type: 'cash_transfer', reason: 'changed_elsewhere' },
  ]);
});
