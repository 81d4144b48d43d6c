import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import { InvoiceRepository } from '@/data/documents/invoiceRepository';
import { PrintingRepository } from '@/data/printing/printingRepository';
import { RejectionHandler } from '@/data/rejections/rejectionHandler';
import { depositInput, documentInput, line, paymentInput } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import type { TestDevice } from '@/service/testing/testDevice';
import { openTwoDevices } from '@/service/testing/twoDevices';
import { useTransferDialog } from '../../cashbank/transfers/useTransferDialog';
import { useDocumentEditor } from '../../documents/editor/useDocumentEditor';
import { usePaymentEditor } from '../../payments/editor/usePaymentEditor';
import type { Overtaken } from './overtaken';
import type { SaveResult } from './saveResult';

const callbacks = { onClose: vi.fn(), onSaved: vi.fn() };
const transfer = depositInput(20_000n);

/** The parts of the three editors that the tests use. */
interface Form {
  readonly ready: boolean;
  readonly note: string;
  readonly amount: string;
  readonly type: (note: string) => void;
  readonly save: () => Promise<SaveResult>;
  readonly overtaken: Overtaken | null;
}

interface RecordKind {
  readonly table: 'invoices' | 'payments' | 'cash_transfers';
  readonly noteColumn: string;
  readonly amountColumn: string;
  readonly make: (device: TestDevice) => Promise<unknown>;
  /** The change that the office makes while the record is open at the counter. */
  readonly edit: (device: TestDevice) => Promise<unknown>;
  readonly useForm: () => Form;
  /** The amount before and after the office's change. */
  readonly amounts: readonly [string, string];
}

const bill: RecordKind = {
  table: 'invoices',
  noteColumn: 'notes',
  amountColumn: 'grand_total_minor',
  make: ({ finalizer }) => finalizer.finalizeNew(documentInput('sale', { lines: [line('plain', '2')] }), { id: 'it' }),
  edit: ({ finalizer }) => finalizer.amendInvoice('it', documentInput('sale', { lines: [line('plain', '5')] })),
  useForm() {
    const e = useDocumentEditor({ id: 'it', docType: 'sale' }, callbacks);
    const type = (value: string) => e.dispatch({ type: 'set', field: 'notes', value });
    const { notes: note, lines } = e.state;
    return { ready: e.ready, note, amount: `${lines[0]?.qty}`, type, save: e.save, overtaken: e.overtaken };
  },
  amounts: ['2', '5'],
};

const kinds: Record<string, RecordKind> = {
  'a bill': bill,
  'a payment': {
    table: 'payments',
    noteColumn: 'notes',
    amountColumn: 'amount_minor',
    make: ({ finalizer }) => finalizer.finalizePayment(paymentInput(20_000n), { id: 'it' }),
    edit: ({ finalizer }) => finalizer.amendPayment('it', paymentInput(30_000n)),
    useForm() {
      const e = usePaymentEditor({ id: 'it' }, callbacks);
      const { notes: note, amount } = e.state;
      return { ready: e.ready, note, amount, type: e.setNotes, save: e.save, overtaken: e.overtaken };
    },
    amounts: ['200.00', '300.00'],
  },
  'a cash transfer': {
    table: 'cash_transfers',
    noteColumn: 'description',
    amountColumn: 'amount_minor',
    make: ({ finalizer }) => finalizer.saveTransfer(transfer, { id: 'it' }),
    edit: ({ finalizer }) => finalizer.amendTransfer('it', { ...transfer, amountMinor: 30_000n }),
    useForm() {
      const { isLoading, form, set, save, overtaken } = useTransferDialog({ kind: 'cash_to_bank', id: 'it' });
      const type = (value: string) => set('description', value);
      return { ready: !isLoading, note: form.description, amount: form.amount, type, save, overtaken };
    },
    amounts: ['200.00', '300.00'],
  },
};

/** Creates the record, syncs it to both devices, and opens it at the counter. */
async function openAtCounter({ make, useForm }: RecordKind) {
  const { company, counter, office } = await openTwoDevices();
  await make(office);
  await office.push();
  await Promise.all([office.pull(), counter.pull()]);
  const { wrapper } = await openTestScope({ db: counter.db, deviceId: counter.deviceId });
  const { result } = renderHook(useForm, { wrapper });
  await waitFor(() => expect(result.current.ready).toBe(true));
  const form = () => result.current;
  return {
    company,
    counter,
    office,
    form,
    type: (note: string) => act(async () => form().type(note)),
    save: () => act(() => form().save()),
  };
}

test.each(Object.entries(kinds))('the office changes %s that is open at the counter', async (_, kind) => {
  const { company, counter, office, form, type, save } = await openAtCounter(kind);
  const [amountBefore, amountAfter] = kind.amounts;
  await kind.edit(office);
  await office.push();
  await act(counter.pull);
  await type('typed');
  const stored = company.row(kind.table, 'it');

  expect(await save()).toMatchObject({ ok: false, silent: true });
  expect(form()).toMatchObject({ note: 'typed', amount: amountBefore });
  expect(await counter.queued()).toEqual([]);
  await act(async () => form().overtaken?.keepTyped());
  expect(form()).toMatchObject({ note: 'typed', overtaken: null });

  await save();
  await act(async () => form().overtaken?.openAfresh());
  await waitFor(() => expect(form()).toMatchObject({ ready: true, note: '', amount: amountAfter, overtaken: null }));
  await type('typed again');
  expect(await save()).toMatchObject({ ok: true });
  await counter.push();
  expect(company.refusals()).toEqual([]);
  expect(company.row(kind.table, 'it')).toMatchObject({
    [kind.noteColumn]: 'typed again',
    [kind.amountColumn]: stored?.[kind.amountColumn],
  });
});

test.each(Object.entries(kinds))(
  "the counter saves %s before it has received the office's change, and the service refuses that",
  async (_, kind) => {
    const { company, counter, office, type, save } = await openAtCounter(kind);
    await kind.edit(office);
    await office.push();
    const stored = company.row(kind.table, 'it');
    await type('typed');
    expect(await save()).toMatchObject({ ok: true });
    await counter.push();
    expect(company.row(kind.table, 'it')).toEqual(stored);

    await act(counter.pull);
    const [refusal] = await counter.db.getAll('SELECT * FROM sync_rejections');
    await new RejectionHandler({ db: counter.db, deviceId: counter.deviceId }).handle(refusal ?? {});
    expect(await counter.db.getAll('SELECT reason FROM rejected_documents')).toEqual([{ reason: 'changed_elsewhere' }]);
  },
);

test("an edited bill keeps the office's print mark, payment, set-off and custom field, and is not refused for them", async () => {
  const owner = { orgId: shop.orgId, companyId: shop.companyId };
  const credit = { partyId: shop.trader };
  const { company, counter, office, type, save } = await openAtCounter({
    ...bill,
    async make({ db, hlc, finalizer }) {
      await db.execute(
        "INSERT INTO custom_field_defs (id, company_id, entity, label, type) VALUES ('truck', ?, 'invoice', 'Truck', 'text')",
        [shop.companyId],
      );
      await finalizer.finalizeNew(documentInput('purchase', credit), { id: 'bought' });
      await finalizer.finalizeNew(documentInput('sale', credit), { id: 'it' });
      await new InvoiceRepository(db, hlc).writeCustomValues({ ...owner, invoiceId: 'it', values: { truck: 'KA 1' } });
    },
  });
  const { db, hlc, finalizer } = office;
  await new PrintingRepository(db, hlc).markPrinted('it');
  await finalizer.finalizePayment(
    paymentInput(5_000n, { ...credit, links: [{ invoiceId: 'it', amountMinor: 5_000n }] }),
  );
  await finalizer.setBillLinks('it', [{ invoiceId: 'bought', amountMinor: 1_000n }]);
  await new InvoiceRepository(db, hlc).writeCustomValues({ ...owner, invoiceId: 'it', values: { truck: 'MH 12' } });
  await office.push();
  await act(counter.pull);

  await type('typed');
  expect(await save()).toMatchObject({ ok: true });
  await counter.push();
  expect(company.refusals()).toEqual([]);
  expect(company.row('invoices', 'it')).toMatchObject({ notes: 'typed', print_count: 1 });
  const live = (['payment_allocations', 'bill_links', 'custom_field_values'] as const).map((table) =>
    company.rows(table).flatMap(({ data }) => (data.deleted_at ? [] : [data.amount_minor ?? data.text_value])),
  );
  expect(live).toEqual([[5_000], [1_000], ['MH 12']]);
});
