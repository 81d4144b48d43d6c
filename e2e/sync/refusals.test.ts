import { expect, onTestFinished, test, vi } from 'vitest';
import type { UploadOp } from '@/core/api/sync';
import { documentInput, line, paymentInput } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import { openTestShop } from '@/service/testing/testShop';
import { openPhones, type Phone } from './phones';

const owner = { orgId: shop.orgId, companyId: shop.companyId };
const lines = [line('soap', '1'), line('oil', '2')];

/** A phone that is online, and a function that makes the service refuse its next upload. */
async function openShop() {
  const company = await openTestShop();
  company.set('godown.enabled', true);
  company.write('custom_field_defs', 'po', { entity: 'invoice', label: 'PO number', type: 'text' });
  const { phones, close } = await openPhones(company, [0]);
  onTestFinished(close);
  const [phone] = phones as [Phone];
  await phone.finalizer.finalizeNew(documentInput('sale'), { id: 'on file' });
  await phone.finalizer.finalizeNew(documentInput('credit_note'), { id: 'returned' });
  await phone.online();
  await phone.inStep();
  const refuseNext = () =>
    phone.api.request({
      method: 'POST',
      path: '/v1/sync/refuse-next',
      headers: { 'X-Company-Id': shop.companyId },
      body: { device_id: phone.deviceId, reason: 'stock_short' },
    });
  return { company, phone, refuseNext };
}

const acts: Readonly<Record<string, (phone: Phone, id: string) => Promise<unknown>>> = {
  async invoices({ finalizer, repos }, id) {
    const billLinks = [{ invoiceId: 'returned', amountMinor: 300n }];
    await finalizer.finalizeNew(documentInput('sale', { lines, billLinks }), { id });
    await repos.invoices.writeCustomValues({ ...owner, invoiceId: id, values: { po: `PO ${id}` } });
  },
  payments: ({ finalizer }, id) =>
    finalizer.finalizePayment(paymentInput(500n, { links: [{ invoiceId: 'on file', amountMinor: 300n }] }), { id }),
  cash_transfers: ({ finalizer }, id) =>
    finalizer.saveTransfer(
      { ...owner, kind: 'cash_to_bank', amountMinor: 500n, date: '2025-06-15', toBankAccountId: shop.bankId },
      { id },
    ),
  stock_transfers: ({ finalizer }, id) =>
    finalizer.saveStockTransfer(
      {
        ...owner,
        date: '2025-06-15',
        fromGodownId: shop.godownId,
        toGodownId: shop.otherGodownId,
        lines: [{ itemId: shop.soap, qty: toDecimal('1') }],
      },
      { id, confirmShort: true },
    ),
};

/** The data of the new rows that a phone has uploaded to the table `of`. `fits` selects the rows. */
const sentOf = ({ sent }: Phone, of: string, fits: (op: UploadOp) => boolean) =>
  sent.flatMap(({ ops }) => ops.filter((op) => op.table === of && op.op === 'PUT' && fits(op)).map(({ data }) => data));

// KELVARA_BILLS=100 makes a longer run.
const bills = Number(process.env.KELVARA_BILLS ?? 3);
const others = Math.ceil(bills / 5);

test.each([
  ['together with their reasons', false],
  ['before their uploads are answered', true],
])(
  'refused records are removed from the device %s, each with a notice that contains the whole record',
  async (_, noticeFirst) => {
    const { company, phone, refuseNext } = await openShop();
    const refused = () => company.refusals().filter((refusal) => refusal.startsWith('stock_short')).length;
    if (noticeFirst) {
      let handledCount = 0;
      // Makes the phone apply each refusal before it gets the answer to its upload. That only happens if the service
      // also has another change to send, so an item is changed after each refusal.
      const stop = company.store.listen(shop.companyId, () => {
        if (refused() === handledCount) return;
        handledCount = refused();
        company.write('items', shop.cup, { name: `Cup ${handledCount}` });
      });
      onTestFinished(stop);
      const handled = 'SELECT COUNT(*) AS count FROM rejected_documents WHERE reason IS NOT NULL';
      phone.beforeAnswer = () =>
        vi.waitFor(async () => expect((await phone.db.get(handled)).count).toBe(refused()), 10_000);
    }
    for (const [table, save] of Object.entries(acts)) {
      for (let made = 1; made <= (table === 'invoices' ? bills : others); made += 1) {
        await refuseNext();
        await save(phone, `${table} ${made}`);
        await phone.inStep();
      }
    }

    const notices = await phone.db.getAll('SELECT * FROM rejected_documents');
    expect(notices).toHaveLength(bills + 3 * others);
    for (const { id, reason, payload } of notices) {
      const { custom = [], lines = [], links = [], setOffs = [], ...record } = JSON.parse(`${payload}`);
      const [table = ''] = `${id}`.split(' ');
      const owns = (op: UploadOp) => [op.data.invoice_id, op.data.transfer_id, op.data.payment_id].includes(id);
      expect(reason).toBe('stock_short');
      expect(Object.values(record)).toMatchObject(sentOf(phone, table, (op) => op.row_id === id));
      expect(lines).toMatchObject([
        ...sentOf(phone, 'invoice_lines', owns),
        ...sentOf(phone, 'stock_transfer_lines', owns),
      ]);
      expect(links).toMatchObject(sentOf(phone, 'payment_allocations', owns));
      expect(setOffs).toMatchObject(sentOf(phone, 'bill_links', (op) => op.data.receivable_invoice_id === id));
      expect(setOffs).toHaveLength(table === 'invoices' ? 1 : 0);
      expect(custom.map((field: Record<string, unknown>) => field.text_value)).toEqual(
        table === 'invoices' ? [`PO ${id}`] : [],
      );
    }
    expect(await phone.db.getAll('SELECT id FROM invoices ORDER BY id')).toEqual([
      { id: 'on file' },
      { id: 'returned' },
    ]);
  },
  60_000 + bills * 10_000,
);
