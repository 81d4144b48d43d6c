import { expect, test } from 'vitest';
import { documentInput, line } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import type { Store } from '../store/store';
import { leastMs } from '../testing/growth';
import { openTestDevice } from '../testing/testDevice';
import { openTestShop } from '../testing/testShop';

/** Years of trade, straight into the file. */
function fill(store: Store, table: 'stock_movements' | 'serial_movements', rows: number): void {
  const sql = `WITH RECURSIVE numbers(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM numbers WHERE n < ?)
    INSERT INTO company_rows (company_id, urgent, name, row_id, data, checksum)
    SELECT ?, 0, ?, 'old ' || n, json_object('item_id', 'phone', 'serial_id', 'old ' || n, 'branch_id', 'main',
      'qty_delta', 1, 'source_type', 'invoice', 'source_id', 'bill ' || n, 'moved_at', '2025-01-01'), 0 FROM numbers`;
  store.run(sql, rows, shop.companyId, table);
}

test('a bill and its edit are taken as fast where goods have moved 50,000 times before', async () => {
  const company = await openTestShop();
  const device = await openTestDevice(company, 'counter1');
  await device.pull();
  const save = async (id: string) => {
    const input = documentInput('sale', { lines: [line('phone', '1', { serialNos: [id] })] });
    await device.finalizer.finalizeNew(input, { id });
    await device.finalizer.amendInvoice(id, input);
    return device.queued();
  };
  const waiting: Record<string, object[][]> = {};
  for (const when of ['new', 'old'])
    for (let run = 0; run < 5; run += 1) waiting[`${when} ${run}`] = await save(`${when} ${run}`);
  const sendAll = (when: string) =>
    leastMs(async (run) => {
      for (const ops of waiting[`${when} ${run}`] ?? []) expect((await device.send(ops)).body.rejected).toBe(0);
    });
  const newMs = await sendAll('new');
  for (const table of ['stock_movements', 'serial_movements'] as const) fill(company.store, table, 50_000);
  expect((await sendAll('old')) / newMs).toBeLessThan(4);
});
