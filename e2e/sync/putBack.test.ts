/*
 * Puts an older copy of the service's database file in place of the current one, and checks that
 * two devices lose no bill and go on selling. Two bills exist when the copy is made; two more
 * bills and a new date follow, which the copy lacks and the devices still have. `sell` waits until
 * both devices hold all bills, so the next step starts from equal states.
 */
import { copyFileSync, existsSync, rmSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import { Machines } from '@/scripts/rig/processes';

test('an older copy of the service file takes no bill from any device, and gets back what it lacks', async () => {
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

  await service.kill();
  // SQLite would use a leftover `-wal` file together with the copied database, so the side files
  // go with the old one.
  for (const part of ['', '-wal', '-shm']) rmSync(`${service.file}${part}`, { force: true });
  copyFileSync(copy, service.file);
  // The same port keeps the address that the devices were started with valid.
  await machines.startService(service.port);
  await sell(counter, 6);
  await sell(office, 8);
  for (const each of [counter, office]) {
    expect(await each.do.rows('SELECT COUNT(*) AS lines FROM invoice_lines')).toEqual([{ lines: 8 }]);
    expect(await each.do.rows('SELECT COUNT(*) AS refused FROM sync_rejections')).toEqual([{ refused: 0 }]);
  }
}, 120_000);
