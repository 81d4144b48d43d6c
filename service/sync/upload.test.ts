/*
 * Checks what the service accepts, refuses and keeps when devices upload their changes. Each test
 * starts with a new company and two devices in the same state; whichever pushes second meets what
 * the first has done. Most tests work through the devices' own finalizer and push(), while send()
 * hands over handmade or repeated changes that the app's code would not produce at that point. The
 * outcome is read from the service's store: books() before and after shows whether anything was
 * applied, and refusals() shows the notices.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { PartyRepository } from '@/data/parties/partyRepository';
import { StockRepository } from '@/data/stock/stockRepository';
import { Hlc } from '@/data/store/clock';
import { insertRows } from '@/data/store/sql';
import { toDecimal } from '@/domain/money/decimal';
import { mostMinor } from '@/domain/money/mostMinor';
import { type RowData, readRows, writeRows } from '../store/companyRows';
import { openTestCompany } from '../testing/testCompany';
import { openTestDevice } from '../testing/testDevice';
import { syncedTables } from './uploadBody';

let company: Awaited<ReturnType<typeof openTestCompany>>;
let counter: Awaited<ReturnType<typeof openTestDevice>>;
let office: Awaited<ReturnType<typeof openTestDevice>>;

// Both devices pull before the test begins. From then on neither knows what the other does, or
// what is written straight to the store, until it pulls again.
beforeEach(async () => {
  company = await openTestCompany();
  counter = await openTestDevice(company, 'counter1');
  office = await openTestDevice(company, 'office01');
  await counter.pull();
  await office.pull();
});

const rows = (table: (typeof syncedTables)[number]) => readRows(company.store, company.companyId, table);
/** All synced rows except refusals and the list of devices that number bills. */
const books = () => {
  // A refusal adds a row to `sync_rejections`, so with that table included, books() would differ
  // even when nothing of the upload was applied. The number series stay in, which matters where a
  // refused upload may add one.
  const tables = syncedTables.filter((table) => table !== 'sync_rejections' && table !== 'numbering_devices');
  return new Map(tables.map((table) => [table, rows(table)]));
};
/**
 * Tests pick these fields by position: reason, document type, document id, payload. The payload is
 * stored as JSON text and is parsed here so that it can be compared as an object.
 */
const refusals = () =>
  rows('sync_rejections').map(({ data }) => [
    data.reason,
    data.doc_type,
    data.document_id,
    JSON.parse(`${data.payload}`),
  ]);
/**
 * Writes the lock straight to the service's store. The devices do not learn of it before their
 * next pull, so they still finalize documents that the service then has to refuse. The date is
 * encoded as JSON because the setting's value is JSON text.
 */
const lockBefore = (date: string) =>
  writeRows(company.store, company.companyId, [
    { table: 'company_settings', id: 'lock', data: { key: 'tax.lock_before', value: JSON.stringify(date) } },
  ]);

test('what one device saves reaches the next, and nothing is left in the upload queue', async () => {
  const { invoiceId, number } = await counter.finalizer.finalizeNew(counter.bill());
  const [answer] = await counter.push();
  // `applied` is compared with itself, since the number of changes in a bill does not matter here.
  // What counts is that none was rejected and that the answer has no other fields.
  expect(answer).toEqual({ applied: answer.applied, rejected: 0 });

  await office.pull();
  const bill = await office.db.get('SELECT number, grand_total_minor, sync_status FROM invoices WHERE id = ?', [
    invoiceId,
  ]);
  expect(bill).toEqual({ number, grand_total_minor: 10000, sync_status: 'synced' });
  const [{ balance }] = (await office.db.getAll(
    'SELECT SUM(debit_minor) - SUM(credit_minor) AS balance FROM journal_lines',
  )) as [{ balance: number }];
  // SUM over no rows gives NULL, so a result of 0 shows that journal lines have arrived as well as
  // that debits equal credits.
  expect(balance).toBe(0);
});

test('a transaction that is sent again is not applied again, and a refused one gets only one notice', async () => {
  await counter.finalizer.finalizeNew(counter.bill());
  const [ops] = await counter.queued();
  const first = await counter.send(ops);
  const after = books();
  // The repeated upload must get the same answer as the first one, because a device that lost the
  // answer sends the transaction again and relies on it.
  expect(await counter.send(ops)).toEqual(first);
  expect(books()).toEqual(after);

  lockBefore('2026-07-01');
  await counter.finalizer.finalizeNew(counter.bill());
  const [late] = await counter.queued();
  const refused = await counter.send(late);
  // A transaction is refused as a whole: `rejected` counts all its changes, not just the one that
  // breaks the rule.
  expect(refused.body).toEqual({ applied: 0, rejected: late?.length });
  expect(await counter.send(late)).toEqual(refused);
  expect(refusals()).toHaveLength(1);
});

test('a row is written once, even if its transaction changes it many times', async () => {
  // Makes one change for each element of `columns`, all for the same row, so that sending the list
  // puts several changes of `soap` into one transaction.
  const ops = (op: string, columns: readonly object[]) =>
    columns.map((data) => ({ op_id: '1:1', table: 'items', op, row_id: 'soap', hlc: '1', data }));
  const written = () =>
    company.store.get<{ all: number }>('SELECT COUNT(*) AS "all" FROM company_rows WHERE checksum <> 0')?.all ?? 0;
  await counter.send([...ops('PUT', [{ name: 'S' }]), ...ops('PATCH', [{ name: 'So' }, { location: 'A' }])]);
  const before = written();
  await counter.send(ops('PATCH', [{ name: 'Soa' }, { name: 'Soap' }, { sku: '7' }]));
  // The last name wins within the transaction, and `location` from the earlier upload survives,
  // because a PATCH touches only the columns it names.
  expect(rows('items').map(({ data }) => [data.name, data.location, data.sku])).toEqual([['Soap', 'A', '7']]);
  // Three PATCH changes raise the count by one, not by three, so they have to be merged before the
  // row is written.
  expect(written() - before).toBe(1);
});

describe('a change that conflicts with one the device did not know is refused completely', () => {
  test('a bill number that another device has used, with the next free number', async () => {
    const first = await counter.finalizer.finalizeNew(counter.bill());
    const second = await office.finalizer.finalizeNew(office.bill());
    // Both devices number offline from the same state, so they arrive at the same number. Without
    // this check the test could pass without any conflict.
    expect(second.number).toBe(first.number);
    await counter.push();
    const before = books();
    const seriesBefore = before.get('number_series');
    await office.push();

    expect(refusals()).toEqual([['duplicate_number', 'sale', second.invoiceId, { invoice: { Op: 'PUT' } }]]);
    // The counter's bill has taken number 1, so the office is told to continue with 2.
    expect(rows('sync_rejections')[0]?.data).toMatchObject({ device_id: office.deviceId, series_next_number: 2 });
    // Of the refused upload only the new number series is kept, because the office's device continues to use it.
    expect(rows('number_series')).toHaveLength((seriesBefore?.length ?? 0) + 1);
    // The tables are compared one by one, because books() as a whole also holds the number series,
    // which has just grown by a row.
    for (const table of ['invoices', 'invoice_lines', 'journal_entries', 'journal_lines'] as const) {
      expect(rows(table)).toEqual(before.get(table));
    }
  });

  test('a bill that is moved to a year in which another device has used its number', async () => {
    // The Indian financial year starts on 1 April, so these neighbouring days fall into 25-26 and
    // 26-27, each with its own numbers.
    const [march, april] = ['2026-03-31', '2026-04-01'];
    for (const id of ['one', 'two']) await counter.finalizer.finalizeNew(counter.bill({ docDate: march }), { id });
    await counter.push();
    // The counter's device is no longer marked as the one that may use the shared numbers offline (`sole`). Otherwise
    // the office's device would give the bills new numbers when it moves them to April: the counter's device might have
    // used the old numbers in that financial year.
    writeRows(
      company.store,
      company.companyId,
      rows('numbering_devices').map((row) => ({ ...row, data: { sole: 0, letter: null } })),
    );
    await office.pull();
    // The office has pulled before this bill exists. It therefore cannot know that number 1 of
    // 26-27 is taken when it moves `one`, which also has number 1, into that year.
    await counter.finalizer.finalizeNew(counter.bill({ docDate: april }), { id: 'new' });
    await counter.push();
    // Earlier versions of the app send neither the new financial year nor the new number series.
    for (const id of ['one', 'two']) await office.finalizer.amendInvoice(id, office.bill({ docDate: april }));
    const waiting = (await office.queued()) as { table: string; data: Record<string, unknown> }[][];
    // Each element is one transaction. With `fy` deleted from the upload, the 26-27 that is
    // expected for `two` below has to be worked out by the service.
    for (const ops of waiting) {
      for (const { table, data } of ops)
        if (table === 'invoices') for (const name of ['fy', 'series_id']) delete data[name];
      await office.send(ops);
    }
    expect(refusals()).toEqual([['duplicate_number', 'sale', 'one', { invoice: { Op: 'PATCH' } }]]);
    const years = rows('invoices').map(({ id, data }) => [id, data.number, data.fy, data.doc_date]);
    // `one` stays in March because its number 1 belongs to `new` in 26-27. `two` may move, since
    // number 2 is free there. The rows are sorted as text, so the ids decide their order.
    expect(years.sort()).toEqual([
      ['new', '1', '26-27', april],
      ['one', '1', '25-26', march],
      ['two', '2', '26-27', april],
    ]);
    const asked = {
      device_id: counter.deviceId,
      firm_id: counter.bill().firmId,
      doc_type: 'sale',
      fy: '26-27',
      prefix: '',
    };
    const token = company.service.signInOn(counter.deviceId, company.token);
    // In 26-27 number 1 belongs to `new` and number 2 to the moved `two`. The answer 3 shows that
    // a bill moved into a year counts for its series, too.
    expect((await company.post('series/next', asked, token)).body).toMatchObject({ number: '3' });
  });

  test('a date in a period that was locked in the meantime', async () => {
    const { invoiceId } = await counter.finalizer.finalizeNew(counter.bill());
    const { paymentId } = await counter.finalizer.finalizePayment(counter.receipt());
    // The lock comes after both documents were saved, and the counter does not pull it. So the
    // device lets them through and only the service can refuse them.
    lockBefore('2026-06-16');
    await counter.push();
    // The bill and the payment are separate transactions, so each gets a notice of its own.
    expect(refusals()).toEqual([
      ['period_locked', 'sale', invoiceId, { invoice: { Op: 'PUT' } }],
      ['period_locked', 'payment_in', paymentId, { payment: { Op: 'PUT' } }],
    ]);
    expect(rows('invoices')).toEqual([]);
    expect(rows('payments')).toEqual([]);
  });

  // The first action runs on the counter and is pushed first. The second runs on the office, which
  // still has the bill as it was before. Both names are keys of `edit` below.
  test.each([
    ['both amend', 'amend', 'amend'],
    ['one cancels what the other amended', 'amend', 'cancel'],
    ['one amends what the other cancelled', 'cancel', 'amend'],
    ['both cancel', 'cancel', 'cancel'],
  ] as const)('an edit of a bill that another device edited first: %s', async (_, first, second) => {
    const { invoiceId } = await counter.finalizer.finalizeNew(counter.bill());
    await counter.push();
    await office.pull();
    const edit = {
      amend: (device: typeof counter, price: string) => {
        const lines = [{ qty: toDecimal('1'), unitPrice: toDecimal(price), gstRate: toDecimal('18') }];
        return device.finalizer.amendInvoice(invoiceId, device.bill({ lines }));
      },
      cancel: (device: typeof counter) => device.finalizer.cancelInvoice(invoiceId, 'mistake'),
    };
    // The prices differ, so if the office's amendment were applied over the counter's, books()
    // would show it.
    await edit[first](counter, '200');
    await edit[second](office, '300');
    await counter.push();
    const before = books();
    await office.push();
    // This must hold for two cancellations, too. They agree on the outcome, but applying the
    // second would reverse the bill's postings and stock once more.
    expect(books()).toEqual(before);
    expect(refusals()).toEqual([['changed_elsewhere', 'sale', invoiceId, { invoice: { Op: 'PATCH' } }]]);
  });

  test('an edit that is based on a refused edit', async () => {
    const { invoiceId } = await counter.finalizer.finalizeNew(counter.bill());
    await counter.push();
    await office.pull();
    const amend = (device: typeof counter, price: string) => {
      const lines = [{ qty: toDecimal('1'), unitPrice: toDecimal(price), gstRate: toDecimal('18') }];
      return device.finalizer.amendInvoice(invoiceId, device.bill({ lines }));
    };
    await amend(counter, '200');
    await amend(office, '300');
    // This edit starts from the office's own 300, a state that the service never accepts. It must
    // be refused along with the edit before it, or it would take back postings that are not on
    // file.
    await amend(office, '400');
    await counter.push();
    const before = books();
    await office.push();
    expect(books()).toEqual(before);
    // The two edits were saved one after the other as two transactions, hence two notices.
    expect(refusals()).toHaveLength(2);
  });

  test('an opening balance that another device has entered, too', async () => {
    writeRows(company.store, company.companyId, [
      { table: 'parties', id: 'ravi', data: { name: 'Ravi' } },
      { table: 'items', id: 'soap', data: { name: 'Soap' } },
    ]);
    const { orgId, companyId, branchId } = counter.bill();
    // Pulls first, so that the device has the party and the item, and then saves two transactions:
    // the party's balance and the item's stock. `amount` serves both as minor units and as
    // quantity, so each call leaves figures that can be told apart.
    const enterOpenings = async ({ db, deviceId, pull }: typeof counter, amount: bigint) => {
      await pull();
      const hlc = new Hlc(deviceId);
      const opening = { side: 'receivable', amountMinor: amount, asOf: '2026-04-01' } as const;
      await new PartyRepository(db, hlc, { deviceId }).save({ orgId, companyId, id: 'ravi', fields: {}, opening });
      const stock = { itemId: 'soap', qty: toDecimal(`${amount}`), costPerUnit: toDecimal('2'), asOf: new Date(0) };
      await new StockRepository(db, hlc, { deviceId }).recordOpeningStock({ orgId, companyId, branchId, ...stock });
    };
    await enterOpenings(counter, 5n);
    // The counter has not pushed yet, so the pull in this call brings no opening of the counter.
    // The office enters its own as if it were the first.
    await enterOpenings(office, 7n);
    await counter.push();
    const before = books();
    await office.push();
    expect(books()).toEqual(before);
    expect(refusals().map(([reason, docType]) => `${reason} ${docType}`)).toEqual([
      'changed_elsewhere party_opening',
      'changed_elsewhere stock_event',
    ]);
    // This time the pull brings the counter's openings. The office now replaces a state that it
    // knows, so both transactions are accepted.
    await enterOpenings(office, 9n);
    expect((await office.push()).map(({ rejected }) => rejected)).toEqual([0, 0]);
  });

  test('a bill that is cancelled on one device and paid on another', async () => {
    const { invoiceId } = await counter.finalizer.finalizeNew(counter.bill({ paymentMode: 'credit', partyId: 'asha' }));
    await counter.push();
    await office.pull();
    // The bill is sold on credit, so it stays open, and this payment settles half of its 10000
    // minor units. The office does not see the payment when it cancels the bill.
    const links = [{ invoiceId, amountMinor: 5000n }];
    await counter.finalizer.finalizePayment(counter.receipt({ links }));
    await office.finalizer.cancelInvoice(invoiceId, 'mistake');
    await counter.push();
    const before = books();
    await office.push();
    expect(books()).toEqual(before);
    // The payment came first and stays. Only the cancellation is refused, since it would leave
    // that payment linked to a bill that no longer stands.
    expect(refusals().map(([reason, , id]) => [reason, id])).toEqual([['changed_elsewhere', invoiceId]]);
  });

  test('an edit of a bill that was refused', async () => {
    const { invoiceId } = await counter.finalizer.finalizeNew(counter.bill());
    await counter.finalizer.cancelInvoice(invoiceId, 'mistake');
    lockBefore('2026-07-01');
    await counter.push();
    // The bill and its cancellation are two transactions. The first fails because of the lock, the
    // second because the bill that it changes was refused.
    expect(refusals().map(([reason]) => reason)).toEqual(['period_locked', 'needs_refused']);
    // Had only the bill been refused, the cancellation would have left reversing entries with
    // nothing to reverse.
    expect(rows('journal_entries')).toEqual([]);
  });
});

test('the owner can have the next upload refused, to see how the app handles it', async () => {
  const ask = (reason: string) =>
    company.service.call('POST', '/sync/refuse-next', {
      token: company.token,
      headers: { 'X-Company-Id': company.companyId },
      body: { device_id: counter.deviceId, reason },
    });
  // An unknown reason is turned down with 422 and must not arm a refusal.
  expect((await ask('no_reason')).status).toBe(422);
  expect((await ask('stock_short')).status).toBe(204);
  await counter.finalizer.finalizeNew(counter.bill());
  await counter.finalizer.finalizeNew(counter.bill());
  // push() gives one answer for each transaction. The request holds for one upload only, so the
  // second bill goes through.
  expect((await counter.push()).map(({ rejected }) => rejected > 0)).toEqual([true, false]);
  expect(refusals().map(([reason]) => reason)).toEqual(['stock_short']);
});

test('an accepted bill keeps its postings when the device undoes a refused edit of it', async () => {
  const { invoiceId } = await counter.finalizer.finalizeNew(counter.bill());
  await counter.push();
  const before = books();
  // Plays the device's clean-up by hand: the bill, its lines and its postings are deleted locally,
  // and these deletions enter the upload queue like any other change.
  await counter.db.writeTransaction(async (tx) => {
    await tx.execute('DELETE FROM invoice_lines WHERE invoice_id = ?', [invoiceId]);
    // This bill is the only one on the device, so no condition is needed to hit just its postings.
    await tx.execute('DELETE FROM journal_lines');
    await tx.execute('DELETE FROM journal_entries WHERE source_id = ?', [invoiceId]);
    await tx.execute('DELETE FROM invoices WHERE id = ?', [invoiceId]);
  });
  await counter.push();
  // The deletions reach the service, which must keep the accepted bill with all its rows.
  expect(books()).toEqual(before);
});

test('not even the owner can change postings directly', async () => {
  await counter.finalizer.finalizeNew(counter.bill(), { id: 'bill' });
  await counter.push();
  const before = books();
  // Sends a single PATCH for the first row of a table, without the finalizer that would otherwise
  // write the bill, its lines and its postings together.
  const patch = (table: (typeof syncedTables)[number], data: object) =>
    counter.send([{ op_id: '1:1', table, op: 'PATCH', row_id: rows(table)[0]?.id, hlc: '9', data }]);
  // Turning a finalized bill back into a draft would open it to edits that post nothing, so the
  // status is guarded like the amounts.
  await patch('invoices', { status: 'draft' });
  await patch('invoice_lines', { qty: '2' });
  await patch('journal_lines', { debit_minor: 1 });
  expect(books()).toEqual(before);
  expect(refusals()).toHaveLength(3);
});

test('records that cannot settle each other are not linked, and the counter of item codes cannot jump ahead', async () => {
  const party = { partyId: 'asha', paymentMode: 'credit' };
  await counter.finalizer.finalizeNew(counter.bill(party), { id: 'bill' });
  await counter.finalizer.finalizePayment(counter.receipt({ kind: 'out' }), { id: 'paid out' });
  await counter.push();
  const link = { payment_id: 'paid out', invoice_id: 'bought', amount_minor: 1 };
  // The link is written straight to the store, because the third case below needs one on file that
  // it can try to move to another bill.
  writeRows(company.store, company.companyId, [{ table: 'payment_allocations', id: 'link', data: link }]);
  const send = async (table: string, data: object, row_id = 'x', op = 'PUT') =>
    (await counter.send([{ op_id: JSON.stringify(data), table, op, row_id, hlc: '9', data }])).body.rejected;
  const series = rows('item_code_series')[0]?.id;
  // Refused in turn are a bill linked to itself, an outgoing payment set against a sale, an
  // existing link moved to another bill, and a counter set to the largest integer JavaScript
  // counts exactly, which would leave no usable codes after it. The step to 5000 is accepted, so
  // the counter may move forward within a limit.
  expect([
    await send('bill_links', { receivable_invoice_id: 'bill', payable_invoice_id: 'bill', amount_minor: 5 }),
    await send('payment_allocations', { payment_id: 'paid out', invoice_id: 'bill', amount_minor: 5 }),
    await send('payment_allocations', { invoice_id: 'other' }, 'link', 'PATCH'),
    await send('item_code_series', { next_number: Number.MAX_SAFE_INTEGER }, series, 'PATCH'),
    await send('item_code_series', { next_number: 5000 }, series, 'PATCH'),
  ]).toEqual([1, 1, 1, 1, 0]);
});

test('a refused draft gets the notice of a new bill, although its transaction first deletes the draft', async () => {
  // The office's bill is never pushed. It only supplies complete rows, from which the counter gets
  // a draft with the same id but no number.
  const { invoiceId } = await office.finalizer.finalizeNew(office.bill());
  const bill = await office.db.get('SELECT * FROM invoices WHERE id = ?', [invoiceId]);
  const line = await office.db.get('SELECT * FROM invoice_lines WHERE invoice_id = ?', [invoiceId]);
  await counter.db.writeTransaction(async (tx) => {
    await insertRows(tx, 'invoices', [{ ...bill, status: 'draft', number: null } as RowData]);
    await insertRows(tx, 'invoice_lines', [line as RowData]);
  });
  // The draft has to reach the service before the lock is set, so that there is a draft on file
  // which the refused transaction would delete.
  await counter.push();
  lockBefore('2026-07-01');
  await counter.finalizer.finalizeInvoice(invoiceId);
  await counter.push();

  // The notice says PUT although the transaction also holds a DELETE for the same id. Seen as a
  // deletion, the refused bill would not be reported as a new one.
  expect(refusals()).toEqual([['period_locked', 'sale', invoiceId, { invoice: { Op: 'PUT' } }]]);
  // The deletion is refused together with the new bill, so the draft is still on file and the
  // user's work is not lost.
  expect(rows('invoices').map(({ data }) => data.status)).toEqual(['draft']);
});

describe('each record needs its own permission', () => {
  // Signs up a user, finds the id by email and adds the membership straight to the store. The
  // returned token then opens a device for that user, which has to pull to get the company's data.
  const join = (role: string) => {
    const token = company.service.signUp(`${role}@example.in`);
    const user = company.store.get<{ id: string }>('SELECT id FROM users WHERE email = ?', `${role}@example.in`);
    writeRows(company.store, company.companyId, [
      { table: 'company_members', id: `member-${role}`, data: { user_id: user?.id ?? '', role } },
    ]);
    return token;
  };

  test('a biller can bill, print and receive money, but neither cancel bills nor change settings', async () => {
    const biller = await openTestDevice(company, 'biller01', join('biller'));
    await biller.pull();
    const { invoiceId } = await biller.finalizer.finalizeNew(biller.bill());
    await biller.finalizer.finalizePayment(biller.receipt());
    await biller.db.execute('UPDATE invoices SET print_count = 1 WHERE id = ?', [invoiceId]);
    await biller.db.execute("INSERT INTO invoices (id, doc_type, status) VALUES ('draft', 'sale', 'draft')");
    await biller.db.execute("UPDATE invoices SET deleted_at = '2026-06-15' WHERE id = 'draft'");
    // Five transactions are accepted: the bill, the payment, the print count, the new draft and
    // its deletion. The print count shows that a biller may update a finalized bill as long as the
    // change does not touch its books.
    expect((await biller.push()).map(({ rejected }) => rejected)).toEqual([0, 0, 0, 0, 0]);

    await biller.finalizer.cancelInvoice(invoiceId, 'mistake');
    // The permission depends on the kind of document: the same biller has just finalized a sale,
    // but may not finalize an estimate.
    await biller.finalizer.finalizeNew(biller.bill({ docType: 'estimate', partyId: 'asha' }));
    await biller.finalizer.finalizePayment(biller.receipt({ kind: 'out' }));
    for (const sql of [
      `UPDATE firms SET name = 'Mine'`,
      `INSERT INTO items (id, name) VALUES ('x', 'Soap')`,
      `INSERT INTO company_settings (id, key, value) VALUES ('x', 'tax.lock_before', '"2030-01-01"')`,
      `INSERT INTO journal_lines (id, account_code, debit_minor) VALUES ('x', 'CASH', 100)`,
    ]) {
      await biller.db.execute(sql);
    }
    await biller.push();
    // The notices follow the order of the uploads. The firm, the item and the setting lack a
    // permission; the journal line fails validation instead, because nobody may upload a posting
    // on its own.
    expect(refusals().map(([reason, docType]) => `${reason} ${docType}`)).toEqual([
      'permission_denied sale',
      'permission_denied estimate',
      'permission_denied payment_out',
      ...Array(3).fill('permission_denied other'),
      'validation_failed other',
    ]);
  });

  test('a payment that a removed member had not sent is accepted once the member is added again', async () => {
    const salesman = await openTestDevice(company, 'sales001', join('salesman'));
    await salesman.pull();
    await salesman.finalizer.finalizePayment(salesman.receipt());
    // The payment was saved while the salesman was still a member, and it waits in the queue when
    // the membership ends.
    const [payment = []] = await salesman.queued();
    const [member] = rows('company_members').filter(({ data }) => data.role === 'salesman');
    await company.remove(`members/${member?.data.user_id}`);
    // The 403 must not settle the fate of these changes. The very same transaction is sent again
    // below and has to count as new, not as one already refused.
    expect((await salesman.send(payment)).status).toBe(403);
    // The membership returns under a new row id but with the same user and role, so it is the user
    // that counts and not the old row.
    writeRows(company.store, company.companyId, [{ table: 'company_members', id: 'again', data: member?.data ?? {} }]);
    expect((await salesman.send(payment)).body).toEqual({ applied: payment.length, rejected: 0 });
  });

  test('a user who may only view cannot change any table', async () => {
    const viewer = await openTestDevice(company, 'viewer01', join('accountant'));
    const ofAssistant = ['ai_aliases', 'ai_preferences', 'ai_habits'];
    const accepted: string[] = [];
    // Tries each synced table with an empty row, so a table added to `syncedTables` later is
    // covered without a change here. The accepted names come in the order of that list.
    for (const table of syncedTables) {
      const { body } = await viewer.send([{ op_id: '1:1', table, op: 'PUT', row_id: 'x', hlc: '1', data: {} }]);
      if (body.applied > 0) accepted.push(table);
    }
    expect(accepted).toEqual(ofAssistant);
    // A refused upload may still leave its number series behind, as the test of duplicate numbers
    // shows. That exception must not help a user who may only view.
    expect(rows('number_series')).toEqual([]);
  });

  test('a change cannot turn a row into one that its user may edit', async () => {
    const biller = await openTestDevice(company, 'biller01', join('biller'));
    lockBefore('2026-06-01');
    writeRows(company.store, company.companyId, [
      { table: 'invoices', id: 'draft', data: { doc_type: 'purchase', status: 'draft' } },
    ]);
    const before = books();
    const change = (op: string, table: string, row_id: string, data: object) =>
      biller.send([{ op_id: '1:1', table, op, row_id, hlc: '1', data }]);
    // Judged by their new data alone, these changes would look harmless: a dialog setting and a
    // draft of a sale. The rows on file are the tax lock and a purchase, so the permission must be
    // checked against the former state as well. The DELETE carries no data, so there only the row
    // on file can tell.
    await change('PATCH', 'company_settings', 'lock', { key: 'item.low_stock_dialog' });
    await change('PUT', 'invoices', 'draft', { doc_type: 'sale', status: 'draft' });
    await change('DELETE', 'invoices', 'draft', {});
    expect(books()).toEqual(before);
  });

  test('columns that only the service writes are ignored in uploads, even from the owner', async () => {
    const before = books();
    await counter.db.execute(`UPDATE company_members SET role = 'secondary_admin'`);
    await counter.db.execute(`UPDATE companies SET name = 'Other'`);
    await counter.push();
    expect(books()).toEqual(before);
    // Each update names only columns that the service keeps for itself. Nothing is left to apply,
    // yet both get a notice, so the device learns that its local value does not stand.
    expect(refusals()).toHaveLength(2);

    const send = (table: string, row_id: string, data: object) =>
      counter.send([{ op_id: '1:1', table, op: 'PUT', row_id, hlc: '1', data }]);
    // Here the reserved columns `past` and `locked_reason` come with ordinary ones. They are
    // dropped and the rest of the row is stored, unlike above.
    await send('items', 'soap', { name: 'Soap', past: '[{"until":"2026-04-01","kind":"service"}]' });
    await send('invoices', 'bill', { doc_type: 'estimate', status: 'draft', locked_reason: 'filed' });
    const written = [...rows('items'), ...rows('invoices')].map(({ data }) => data);
    expect(written).toEqual([{ name: 'Soap' }, { doc_type: 'estimate', status: 'draft' }]);
  });
});

test('values that reports could not read are refused with a notice, and empty values are accepted', async () => {
  // The row id doubles as `op_id`, so each value tried is a transaction and a row of its own.
  const refusedCount = async (table: string, row_id: string, data: object) =>
    (await counter.send([{ op_id: row_id, table, op: 'PUT', row_id, hlc: '1', data }])).body.rejected;
  const estimate = { doc_type: 'estimate', status: 'draft' };
  // Looking right is not enough for several of these: 1e999 turns into Infinity when parsed,
  // 2025-02-30 has the form of a date but is no day, and `mostMinor + 1` is a whole number just
  // one above the limit.
  const unreadable: [string, object][] = [
    ['items', { sale_price: '5 a piece' }],
    ['items', { min_stock: 'NaN' }],
    ['items', { mrp: '1e999' }],
    ['items', { track_stock: 'yes' }],
    ['items', { opening_as_of: '2025-02-30' }],
    ['parties', { credit_days: 1.5 }],
    ['invoices', { ...estimate, doc_date: 'today' }],
    ['invoices', { ...estimate, received_split: '[{"amount_minor":"ten"}]' }],
    // Queries would disagree on what a missing status means.
    ['invoices', { ...estimate, status: null }],
    ['invoices', { doc_type: 'estimate' }],
    ['invoices', { ...estimate, loyalty_points_c: -10_000_000 }],
    ['invoices', { ...estimate, exchange_rate: '0' }],
    ['invoices', { ...estimate, exchange_rate: '-1' }],
    ['invoices', { ...estimate, grand_total_minor: mostMinor + 1 }],
    ['bill_links', { amount_minor: -1 }],
    ['payment_allocations', { amount_minor: -1 }],
    ['items', { sale_price: '1e-300000000' }],
    ['items', { track_stock: 2 }],
    ['items', { hlc: '179837969352z-0000-counter1' }],
  ];
  // The data stands on both sides of the comparison so that a failure names the value that was let
  // through.
  for (const [table, data] of unreadable)
    expect([data, await refusedCount(table, JSON.stringify(data), data)]).toEqual([data, 1]);
  expect(refusals().map(([reason]) => reason)).toEqual(unreadable.map(() => 'validation_failed'));
  const empty = { sale_price: '', min_stock: null, track_stock: '', opening_as_of: '', deleted_at: '', hlc: '' };
  expect(await refusedCount('items', 'sound', { ...empty, mrp: ' 1.5 ', sku: '' })).toBe(0);
  // An empty string in a number, date or clock column is stored as null, so reports meet one form
  // of "no value". `sku` is text and keeps its empty string, and `mrp` keeps its spaces, since it
  // can be read as it is.
  const nothing = Object.fromEntries(Object.keys(empty).map((column) => [column, null]));
  expect(rows('items').at(-1)?.data).toEqual({ ...nothing, mrp: ' 1.5 ', sku: '' });
});

test.each([
  ['items', { track_stock: 2 }, 'name'],
  ['invoices', { status: 'finalized' }, 'doc_type'],
  ['stock_movements', { source_id: 'x', qty_delta: 'one' }, 'batch_id'],
])(
  'a notice about a huge text in %s contains only its beginning, so that every device can download it',
  async (table, data, column) => {
    // One pair takes 3 + 4 = 7 bytes in UTF-8, so the text has 700,000 bytes. The emoji consists
    // of two UTF-16 units, which makes a cut by plain string length prone to splitting it.
    const row = { ...data, [column]: 'क😀'.repeat(100_000) };
    await counter.send([{ op_id: '1:1', table, op: 'PUT', row_id: 'new', hlc: '1', data: row }]);
    const [notice] = rows('sync_rejections');
    expect(JSON.stringify(notice?.data)).toMatch(/^.*क😀.{0,2000}$/);
  },
);

test('a stored `hlc` without a time, accepted by an earlier version, does not win over later edits', async () => {
  const { store, companyId } = company;
  // Its time ends in `z` where the thirteenth digit belongs, so it sorts after any time with the
  // same first twelve digits. It goes straight into the store, because an upload with this value
  // is refused, as the test of unreadable values shows.
  const stale = [companyId, 'items', 'soap', 'name', 'office', 1, '179837969352z-0000-counter1'];
  store.run('INSERT INTO column_edits VALUES (?, ?, ?, ?, ?, ?, ?)', ...stale);
  await counter.items.save({ ...counter.bill(), id: null, fields: { name: 'Soap' } });
  const [ops] = await counter.queued();
  await counter.send(ops);
  // Thirteen digits before the dash are a real time in milliseconds. The stale value cannot match
  // this.
  expect(`${rows('items')[0]?.data.hlc}`).toMatch(/^\d{13}-/);
});

test('an upload that does not fit the schema or the company is refused completely', async () => {
  const before = books();
  const op = { op_id: '1:1', table: 'items', op: 'PUT', row_id: 'x', hlc: '1', data: { name: 'Soap' } };
  const stranger = company.service.signUp('stranger@example.in');
  const foreign = await openTestDevice(company, 'stranger', stranger);
  // In the first six uploads a sound change comes before the faulty one, so books() would show it
  // if changes were applied one by one. The last two are sound throughout and fail only because
  // the sender is not a member of the company named in the request.
  const answers = [
    await counter.send([op, { ...op, data: { 'name" = 1; --': 'x' } }]),
    await counter.send([op, { ...op, table: 'users' }]),
    await counter.send([op, { ...op, table: 'rejected_documents' }]),
    await counter.send([op, { ...op, data: { company_id: 'another' } }]),
    await counter.send([op, { ...op, op: 'DROP' }]),
    await counter.send([op, { ...op, data: { name: { nested: 1 } } }]),
    await counter.send([op], { 'X-Company-Id': 'another' }),
    await foreign.send([op]),
  ];
  expect(answers.map(({ status, body }) => `${status} ${body.code}`)).toEqual([
    ...Array(6).fill('422 VALIDATION_FAILED'),
    '403 NOT_A_MEMBER',
    '403 NOT_A_MEMBER',
  ]);
  expect(books()).toEqual(before);
});
