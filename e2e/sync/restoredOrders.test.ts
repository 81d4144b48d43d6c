import { expect, onTestFinished, test } from 'vitest';
import { remainingLines } from '@/data/documents/conversionSource';
import { FinalizeException } from '@/data/finalizer/failures';
import type { Row } from '@/data/store/database';
import { bookFaults, isLive } from '@/data/testing/bookFaults';
import { documentInput, line } from '@/data/testing/books';
import { Dice } from '@/data/testing/dice';
import { ServerCopy } from '@/data/testing/serverCopy';
import { seeded } from '@/domain/testing/seeded';
import { syncedTables } from '@/service/sync/uploadBody';
import { openTestShop } from '@/service/testing/testShop';
import { backUp } from './backUp';
import { openPhones, type Phone } from './phones';

const sources = ['sale_order', 'purchase_order', 'estimate', 'challan'] as const;
type Source = (typeof sources)[number];

const received = (mode: string, amountMinor: bigint) => ({
  receivedRows: amountMinor > 0n ? [{ mode, amountMinor }] : null,
});
const ordered = (docType: Source, advance: bigint, pieces = '4') =>
  documentInput(docType, { lines: [line('plain', pieces)], ...received('cash', advance) });

/**
 * Makes one bill from documents such as orders, for the quantities that are not billed yet. `less` is subtracted from
 * each quantity.
 */
async function bill({ db, finalizer }: Phone, ids: readonly string[], less = 0) {
  const rows = await Promise.all(ids.map((id) => db.get('SELECT * FROM invoices WHERE id = ?', [id])));
  const openLines = (await Promise.all(ids.map((id) => remainingLines(db, id)))).flat();
  const lines = openLines.flatMap(({ line: { id }, remaining }) =>
    remaining.gt(less) ? [line('plain', `${remaining.minus(less)}`, { sourceLineId: `${id}` })] : [],
  );
  const advance = rows.reduce((sum, row) => sum + BigInt(`${row.received_minor}`), 0n);
  const conversion = { sources: ids, bulk: ids.length > 1, keepOpen: less > 0 };
  const docType = rows[0]?.doc_type === 'purchase_order' ? 'purchase' : 'sale';
  const { invoiceId } = await finalizer.finalizeNew(
    documentInput(docType, { lines, conversion, ...received('advance', advance) }),
  );
  return invoiceId;
}

const billOf = async ({ db }: Pick<Phone, 'db'>, id: string): Promise<Row> =>
  (await db.getOptional('SELECT b.* FROM document_links l JOIN invoices b ON b.id = l.bill_id WHERE l.source_id = ?', [
    id,
  ])) ?? {};

const unlessBilled = async (till: Phone, id: string, end: () => Promise<unknown>) => {
  // Leaves a billed order alone, since `orderFaults` would report its cancellation or deletion.
  if (!(await billOf(till, id)).id) await end();
};

const acts = {
  bill: (till: Phone, id: string) => bill(till, [id]),
  billPart: (till: Phone, id: string) => bill(till, [id], 2),
  async correct({ db, finalizer }: Phone, id: string) {
    const { doc_type: docType, received_minor: advance } = await db.get('SELECT * FROM invoices WHERE id = ?', [id]);
    await finalizer.amendInvoice(id, ordered(docType as Source, advance ? 8_000n : 0n, '3'));
  },
  cancel: (till: Phone, id: string) => unlessBilled(till, id, () => till.finalizer.cancelInvoice(id, 'a mistake')),
  remove: (till: Phone, id: string) => unlessBilled(till, id, () => till.finalizer.deleteInvoice(id)),
  cancelBill: async (till: Phone, id: string) =>
    till.finalizer.cancelInvoice(`${(await billOf(till, id)).id}`, 'a mistake'),
  removeBill: async (till: Phone, id: string) => till.finalizer.deleteInvoice(`${(await billOf(till, id)).id}`),
  async correctBill(till: Phone, id: string) {
    const { id: billId, doc_type: docType, received_minor: advance } = await billOf(till, id);
    const change = { lines: [line('plain', '3')], ...received('advance', BigInt(`${advance ?? 0}`)) };
    await till.finalizer.amendInvoice(`${billId}`, documentInput(docType as 'sale', change));
  },
  async returnGoods(till: Phone, id: string) {
    const { id: bill, doc_type: docType } = await billOf(till, id);
    const note = docType === 'purchase' ? 'debit_note' : 'credit_note';
    await till.finalizer.finalizeNew(documentInput(note, { refInvoiceId: `${bill}`, lines: [line('plain', '3')] }));
  },
  async returnAndDelete({ db, finalizer }: Phone, id: string) {
    const refInvoiceId = `${(await billOf({ db }, id)).id}`;
    const note = documentInput('credit_note', { refInvoiceId, lines: [line('plain', '1')] });
    await finalizer.deleteInvoice((await finalizer.finalizeNew(note)).invoiceId);
  },
  async billAndCancel(till: Phone, id: string) {
    await till.finalizer.cancelInvoice(await bill(till, [id]), 'a mistake');
  },
};
type Act = keyof typeof acts;

/**
 * Finds contradictions: lines that are billed beyond their quantity, and cancelled or deleted documents that still have
 * a bill or a return. There must be none.
 */
function orderFaults(copy: ServerCopy): string[] {
  const billed = new Map<string, number>();
  for (const { invoice_id: id, source_line_id: from, qty } of copy.rows('invoice_lines')) {
    if (from && isLive(copy.row('invoices', `${id}`)))
      billed.set(`${from}`, (billed.get(`${from}`) ?? 0) + Number(qty));
  }
  const tooMuch = [...billed].filter(([id, qty]) => !(qty <= Number(copy.row('invoice_lines', id).qty)));
  const made = [
    ...copy.rows('document_links').map(({ source_id: source, bill_id: id }) => [source, id]),
    ...copy.rows('invoices').map(({ ref_invoice_id: bill, id }) => [bill ?? id, id]),
  ];
  const ended = made.filter(([source, id]) => {
    return isLive(copy.row('invoices', `${id}`)) && !isLive(copy.row('invoices', `${source}`));
  });
  return [
    ...tooMuch.map(([id]) => `${copy.row('invoice_lines', id).invoice_id ?? id} is billed twice`),
    ...ended.map(([source]) => `${source} is billed or taken back, and ended`),
  ];
}

const billedOne = ['finalized 1', 'finalized'];
test('an order that was billed before or after the database was lost stays as it was billed, whatever happened to it on the other side', async () => {
  const cases: [
    Source,
    advance: bigint,
    shared: Act | null,
    before: Act,
    after: Act,
    expected: string[],
    notice?: string,
  ][] = [
    ['sale_order', 5_000n, null, 'bill', 'correct', billedOne, 'sale_order_edit'],
    ['purchase_order', 5_000n, null, 'correct', 'bill', billedOne, 'purchase_order_edit'],
    ['sale_order', 5_000n, null, 'bill', 'cancel', billedOne, 'sale_order_edit'],
    ['sale_order', 5_000n, null, 'cancel', 'bill', billedOne, 'sale_order_edit'],
    ['sale_order', 0n, null, 'bill', 'cancel', billedOne, 'sale_order_edit'],
    ['challan', 0n, null, 'cancel', 'bill', billedOne, 'challan_edit'],
    ['estimate', 0n, null, 'remove', 'bill', billedOne, 'estimate_edit'],
    ['sale_order', 0n, null, 'billPart', 'correct', billedOne, 'sale_order_edit'],
    ['sale_order', 0n, null, 'billPart', 'billPart', ['finalized 1', 'finalized', 'finalized']],
    ['sale_order', 5_000n, null, 'bill', 'bill', billedOne, 'sale_edit'],
    ['challan', 0n, null, 'bill', 'bill', billedOne, 'sale_edit'],
    ['sale_order', 5_000n, null, 'billAndCancel', 'correct', ['finalized 1', 'cancelled'], 'sale_order_edit'],
    ['sale_order', 5_000n, 'bill', 'cancelBill', 'removeBill', ['finalized 1', 'finalized deleted']],
    ['sale_order', 5_000n, 'bill', 'cancelBill', 'correctBill', billedOne],
    ['sale_order', 5_000n, 'bill', 'cancelBill', 'returnGoods', billedOne, 'sale_edit'],
    ['sale_order', 0n, 'bill', 'returnGoods', 'correctBill', billedOne, 'sale_edit'],
    ['sale_order', 0n, 'bill', 'returnAndDelete', 'cancelBill', ['finalized 1', 'cancelled']],
    ['purchase_order', 0n, 'bill', 'returnGoods', 'returnGoods', billedOne, 'debit_note_edit'],
  ];
  const company = await openTestShop();
  const { phones, close } = await openPhones(company, [0, 0]);
  onTestFinished(close);
  const [counter, office] = phones as [Phone, Phone];
  for (const [at, [docType, advance, shared]] of cases.entries()) {
    await counter.finalizer.finalizeNew(ordered(docType, advance), { id: `order ${at}` });
    if (shared) await acts[shared](counter, `order ${at}`);
  }
  for (const phone of phones) await phone.sync();
  const restore = backUp(company.store);
  for (const [at, [, , , before]] of cases.entries()) await acts[before](counter, `order ${at}`);
  await counter.sync();
  restore();
  for (const [at, [, , , , after]] of cases.entries()) await acts[after](office, `order ${at}`);
  for (const phone of [office, counter, office]) await phone.sync();

  const copy = new ServerCopy();
  await copy.read(office.db, syncedTables);
  const stateOf = (id: unknown) => {
    const { status, deleted_at: deleted } = copy.row('invoices', `${id}`);
    return deleted ? `${status} deleted` : `${status}`;
  };
  const actual = cases.map((_, at) => {
    const bills = copy.rows('document_links').filter((link) => link.source_id === `order ${at}`);
    const order = `${stateOf(`order ${at}`)} ${copy.row('invoices', `order ${at}`).revision}`;
    return [order, ...bills.map((link) => stateOf(link.bill_id))];
  });
  expect(actual).toEqual(cases.map((one) => one[5]));
  expect([...bookFaults(copy), ...orderFaults(copy)]).toEqual([]);
  const notices = await counter.db.getAll(
    `SELECT doc_type FROM rejected_documents WHERE reason IN ('source_converted', 'already_returned')`,
  );
  expect(notices.map((notice) => notice.doc_type).sort()).toEqual(cases.flatMap((one) => one[6] ?? []).sort());
});

test.each([7])(
  'orders that devices bill, change and cancel before and after the database is lost are billed once (seed %i)',
  async (seed) => {
    const company = await openTestShop();
    const { phones, close } = await openPhones(company, [0, 0, 0]);
    onTestFinished(close);
    const dice = new Dice(seeded(seed));
    const ids = Array.from({ length: 24 }, (_, at) => `order ${at}`);
    for (const id of ids) {
      const docType = dice.oneOf(sources);
      const advance = docType.endsWith('order') && dice.chance(60) ? 5_000n : 0n;
      await (phones[0] as Phone).finalizer.finalizeNew(ordered(docType, advance), { id });
    }
    for (const phone of phones) await phone.sync();
    async function trade(steps: number, tills: readonly Phone[]) {
      for (let step = 0; step < steps; step += 1) {
        const [till, at] = [dice.oneOf(tills), dice.below(ids.length)];
        if (dice.chance(8)) await till.sync();
        const act = dice.oneOf([...(Object.keys(acts) as Act[]), 'bill', 'bill', 'together'] as const);
        const orders = ids.slice(at, at + 2);
        await (act === 'together' ? bill(till, orders) : acts[act](till, `${orders[0]}`)).catch((error) => {
          if (!(error instanceof FinalizeException)) throw error;
        });
      }
    }
    await trade(15, phones);
    for (const phone of [...phones, ...phones]) await phone.sync();
    const restore = backUp(company.store);
    const [absentPhone, ...others] = phones.toSorted(() => dice.below(3) - 1) as [Phone, ...Phone[]];
    await trade(45, others);
    for (const phone of others) await phone.sync();
    restore();
    await trade(25, dice.chance(50) ? phones : [absentPhone]);
    const finalOrder = phones.toSorted(() => dice.below(3) - 1);
    for (const phone of [...finalOrder, ...finalOrder]) await phone.sync();

    const copy = new ServerCopy();
    await copy.read(absentPhone.db, syncedTables);
    expect([...bookFaults(copy), ...orderFaults(copy)]).toEqual([]);
    for (const { db } of others) {
      for (const table of syncedTables) {
        expect(await db.getAll(`SELECT * FROM ${table} ORDER BY id`), table).toEqual(copy.rows(table));
      }
    }
  },
);
