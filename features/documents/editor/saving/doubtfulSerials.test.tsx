import { expect, test } from 'vitest';
import type { DocumentInput } from '@/data/finalizer/documents/documentInput';
import { RejectionHandler } from '@/data/rejections/rejectionHandler';
import { documentInput, line } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import { openTestDevice, type TestDevice } from '@/service/testing/testDevice';
import { openTestShop } from '@/service/testing/testShop';
import { openCounter } from '../testing';

const settings = {
  'item_fields.serial': true,
  'item.low_stock_dialog': false,
  'txn.orders': true,
};
const phone = (...serialNos: string[]) => ({ lines: [line('phone', `${serialNos.length}`, { serialNos })] });

type Counter = Awaited<ReturnType<typeof openCounter>>;
type DocType = DocumentInput['docType'];
/** An earlier event of the phone P1. A type of document means that the phone was on a document of that type. */
type Step = DocType | 'stolen' | 'deleted' | 'bought back';

async function happen({ data, book }: Counter, steps: readonly Step[]) {
  const place = { orgId: shop.orgId, companyId: shop.companyId, branchId: shop.godownId, itemId: shop.phone };
  for (const [at, step] of steps.entries()) {
    if (step === 'deleted') await data.finalizer.deleteInvoice(`${at - 1}`);
    else if (step === 'bought back') await book(`${at}`, 'purchase', { ...phone('P1'), docDate: '2025-06-20' });
    else if (step !== 'stolen') await book(`${at}`, step, phone('P1'));
    else
      await data.repos.stock.adjustStock({
        ...place,
        delta: toDecimal('-1'),
        costPerUnit: toDecimal('1'),
        serialNos: ['p1'],
      });
  }
}

const sold = { kind: 'sold', bill: expect.any(String) };
const missing = { kind: 'not_in_stock' };
const here = { kind: 'in_stock' };

test.each<[DocType, readonly Step[], object | null]>([
  ['sale', ['purchase'], null],
  ['sale', ['purchase', 'sale'], sold],
  ['sale', ['purchase', 'stolen'], missing],
  ['sale', ['purchase', 'debit_note'], missing],
  ['sale', ['sale'], sold],
  // The serial number is on no earlier document: it is typed on this sale for the first time.
  ['sale', [], null],
  ['sale', ['sale', 'credit_note'], null],
  // A purchase counts as earlier than a sale on the same day, even if it was entered later. So the phone counts as
  // sold.
  ['sale', ['sale', 'purchase'], sold],
  ['sale', ['sale', 'bought back'], null],
  // The purchase was deleted, to be entered anew.
  ['sale', ['purchase', 'deleted'], null],
  ['debit_note', ['purchase'], null],
  ['debit_note', ['purchase', 'sale'], sold],
  ['purchase', ['purchase'], here],
  ['purchase', [], null],
  // The phone was sold before its purchase was entered, or was sold and then bought back.
  ['purchase', ['sale'], null],
  ['purchase', ['purchase', 'sale'], null],
  ['credit_note', ['purchase', 'sale'], null],
  ['credit_note', ['purchase', 'sale', 'credit_note'], here],
  ['sale_order', ['purchase', 'sale'], null],
])('a %s of a phone after %j', async (docType, steps, warning) => {
  const counter = await openCounter({ settings });
  await happen(counter, steps);
  const editor = await counter.open({ docType });
  await editor.pickParty(docType === 'purchase' || docType === 'debit_note' ? shop.supplier : shop.customer);
  await editor.add(shop.phone, { serialNos: ['P1'], unitPrice: '9000' });
  await editor.work((e) => e.batchSerial.serialDialog.cancel());
  const result = await editor.save();
  expect(result).toMatchObject(warning ? { message: 'bs_serialsTitle' } : { ok: true });
  if (!warning) return;
  expect(editor.now().serialsPrompt?.items).toMatchObject([{ name: 'Phone', warning: { ...warning, serialNo: 'P1' } }]);
  expect(await editor.work((e) => e.answerSerials(true))).toMatchObject({ ok: true });
});

test('a phone whose purchase was entered days after its sale counts as sold, and can be returned by its number', async () => {
  const counter = await openCounter({ settings });
  const entered = { ...phone('P1', 'P2'), docDate: '2025-06-20' };
  await counter.book('sold', 'sale', phone('P1', 'P2'));
  await counter.book('bought', 'purchase', { ...entered, supplierBillDate: '2025-06-10' });
  const again = await counter.open();
  await again.pickParty(shop.customer);
  await again.work((e) => e.batchSerial.scan('P1'));
  expect(await again.save()).toMatchObject({ message: 'bs_serialsTitle' });
  await counter.data.finalizer.amendInvoice('bought', documentInput('purchase', entered));
  const editor = await counter.open({ docType: 'credit_note', returnOf: 'sold' });
  expect(editor.now().state.lines).toMatchObject([{ serialNos: ['P1', 'P2'], qty: '2' }]);
});

test('the save asks once about a phone that a colleague has sold since it was added to the bill', async () => {
  const counter = await openCounter({ settings });
  await counter.book('bought', 'purchase', phone('P1', 'P2', 'P3'));
  await counter.book('order', 'sale_order', phone('P2'));
  const [scanned, ordered] = [await counter.open(), await counter.open({ from: { sources: ['order'] } })];
  await scanned.work((e) => e.batchSerial.scan('P1'));
  await counter.book('colleague', 'sale', phone('P1', 'P2'));
  expect(await ordered.save()).toMatchObject({ message: 'bs_serialsTitle' });

  await scanned.pickParty(shop.customer);
  expect(await scanned.save()).toMatchObject({ message: 'bs_serialsTitle' });
  expect(await scanned.work((e) => e.answerSerials(false))).toBeNull();
  await scanned.work((e) =>
    e.dispatch({ type: 'setLineSerials', key: `${e.state.lines[0]?.key}`, serialNos: ['P3'], qty: '1' }),
  );
  expect(await scanned.save()).toMatchObject({ ok: true });

  // The serial number that the stored bill already has is not asked about again, but a new one is.
  await scanned.work((e) => e.dispatch({ type: 'set', field: 'notes', value: 'gift' }));
  expect(await scanned.save()).toMatchObject({ ok: true });
  await scanned.work((e) =>
    e.dispatch({ type: 'setLineSerials', key: `${e.state.lines[0]?.key}`, serialNos: ['P2'], qty: '1' }),
  );
  expect(await scanned.save()).toMatchObject({ message: 'bs_serialsTitle' });
});

test('the save asks about a phone that is on the bill twice, from two orders or because it was typed again', async () => {
  const counter = await openCounter({ settings });
  await counter.book('bought', 'purchase', phone('P1', 'P2'));
  for (const id of ['one', 'other']) await counter.book(id, 'sale_order', phone('P1'));
  const editor = await counter.open({ from: { sources: ['one', 'other'] } });
  const asked = [{ warning: { kind: 'twice', serialNo: 'P1' } }];
  expect(await editor.save()).toMatchObject({ message: 'bs_serialsTitle' });
  expect(editor.now().serialsPrompt?.items).toMatchObject(asked);
  await editor.work((e) => e.answerSerials(false));
  await editor.patch(1, { serialNos: ['P2'] });
  expect(await editor.save()).toMatchObject({ ok: true });

  await editor.patch(1, { serialNos: ['p1'] });
  expect(await editor.save()).toMatchObject({ message: 'bs_serialsTitle' });
  expect(editor.now().serialsPrompt?.items).toMatchObject(asked);
});

test('if two offline devices sell the same phone, both get a notice, and the next sale of it is asked about', async () => {
  const company = await openTestShop();
  for (const [key, value] of Object.entries(settings)) company.set(key, value);
  const devices = [await openTestDevice(company, 'counter1'), await openTestDevice(company, 'counter2')] as const;
  for (const [at, { deviceId }] of devices.entries())
    company.write('numbering_devices', deviceId, { device_id: deviceId, letter: 'AB'[at] ?? '', sole: 0 });
  const pull = () => Promise.all(devices.map((device) => device.pull()));
  const push = async () => {
    for (const device of devices) await device.push();
  };
  await pull();
  await devices[0].finalizer.finalizeNew(documentInput('purchase', phone('P1')));
  await push();
  await pull();
  const openFor = (device: TestDevice) => openCounter({ device, minutesSinceSync: 1 });
  const counters = [await openFor(devices[0]), await openFor(devices[1])];
  async function sell({ open }: Counter) {
    const editor = await open();
    await editor.pickParty(shop.customer);
    await editor.work((e) => e.batchSerial.scan('P1'));
    return { editor, saved: await editor.save() };
  }
  for (const counter of counters) expect((await sell(counter)).saved).toMatchObject({ ok: true });
  await push();
  await pull();
  const notices = async ({ db, deviceId }: TestDevice) => {
    const handler = new RejectionHandler({ db, deviceId });
    const { sql, params } = RejectionHandler.pendingQuery(deviceId);
    for (const row of await db.getAll(sql, params)) await handler.handle(row);
    return db.getAll('SELECT reason, number FROM rejected_documents');
  };
  const expectedNotices = [{ reason: 'serial_sold', number: 'Phone P1' }];
  for (const device of devices) expect(await notices(device)).toEqual(expectedNotices);

  for (const counter of counters) {
    const { editor, saved } = await sell(counter);
    expect(saved).toMatchObject({ message: 'bs_serialsTitle' });
    expect(await editor.work((e) => e.answerSerials(true))).toMatchObject({ ok: true });
    await push();
    await pull();
  }
  for (const device of devices) expect(await notices(device)).toEqual(expectedNotices);
}, 30_000);
