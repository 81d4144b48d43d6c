import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { ChequeRepository } from '@/data/cashbank/chequeRepository';
import { FinalizeException } from '@/data/finalizer/failures';
import type { Row } from '@/data/store/database';
import { documentInput, paymentInput } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { Dice } from '@/data/testing/dice';
import { DocTypeSets } from '@/domain/documents/docTypeSets';
import type { DocType } from '@/domain/documents/documentTypes';
import { seeded } from '@/domain/testing/seeded';
import { openTestDevice } from '@/service/testing/testDevice';
import { openTestShop } from '@/service/testing/testShop';
import { openCounter } from './editor/testing';
import { type SaleViewModel, useSaleView } from './view/useSaleView';

const on = {
  'loyalty.enabled': true,
  'txn.orders': true,
  'txn.estimate': true,
  'txn.challan': true,
  'txn.proforma': true,
  'general.multi_firm': true,
};
const types: readonly DocType[] = ['sale', 'sale', 'purchase', 'purchase', 'sale_order', 'challan', 'estimate'];
const returns = new Map<string, DocType>([
  ['sale', 'credit_note'],
  ['purchase', 'debit_note'],
]);

/**
 * Simulates a user who does at random what pages and forms offer. `step` returns what was done, and what was refused.
 */
async function openWalk(seed: number) {
  const service = await openTestShop();
  const device = await openTestDevice(service, 'counter1');
  await device.pull();
  const counter = await openCounter({ device, settings: on, minutesSinceSync: 1 });
  const dice = new Dice(seeded(seed));
  const { db, finalizer } = counter.data;
  // Collects refusals of the finalizer: it must accept everything that a form has let through.
  const refusals: string[] = [];
  for (const name of ['amendInvoice', 'finalizeNew', 'cancelInvoice', 'deleteInvoice', 'setBillLinks'] as const) {
    const write = finalizer[name].bind(finalizer) as (...args: unknown[]) => Promise<unknown>;
    vi.spyOn(finalizer, name).mockImplementation(((...args: unknown[]) =>
      write(...args).catch((error: unknown) => {
        if (error instanceof FinalizeException) refusals.push(`${name} ${error.message}`);
        throw error;
      })) as never);
  }

  const standing = () =>
    db.getAll("SELECT * FROM invoices WHERE status = 'finalized' AND deleted_at IS NULL ORDER BY id");
  const party = { partyId: shop.trader };

  async function book() {
    const docType = dice.oneOf(types);
    const lines = dice.lines().filter((line) => line.kind !== 'charge' || !DocTypeSets.orders.has(docType));
    const docDiscount = documentInput('sale').lines[0]?.unitPrice.div(dice.oneOf([10, 20, 100]));
    const { id } = await act(async () => {
      const made = await finalizer.finalizeNew(
        documentInput(docType, {
          ...party,
          lines,
          docDate: dice.date(),
          ...(dice.chance(30) && { docDiscount }),
          ...(DocTypeSets.takeMoney.has(docType) && dice.chance(40) && { receivedRows: dice.money(1000n) }),
        }),
      );
      return { id: made.invoiceId };
    });
    return `books ${docType} ${id}`;
  }

  async function pay(bill: Row) {
    const kind = bill.doc_type === 'sale' ? 'in' : 'out';
    const amountMinor = dice.amount(BigInt(Number(bill.grand_total_minor)));
    await act(() => finalizer.finalizePayment(paymentInput(amountMinor, { ...party, kind, payDate: dice.date() })));
    const spent = await act(() => finalizer.applyAdvance(`${bill.id}`));
    return `pays ${spent} of ${bill.doc_type} ${bill.id}`;
  }

  async function bank() {
    const { sql, params } = ChequeRepository.chequesQuery(shop.companyId);
    const cheque = dice.oneOf(
      ChequeRepository.mapCheques(await db.getAll(sql, params)).filter((one) => !one.transferId),
    );
    if (!cheque) return 'has no cheque';
    const { sourceId, rowId, amountMinor } = cheque;
    const accounts =
      cheque.direction === 'in'
        ? ({ kind: 'cheque_deposit', toBankAccountId: shop.bankId } as const)
        : ({ kind: 'cheque_withdraw', fromBankAccountId: shop.bankId } as const);
    const { orgId, companyId } = shop;
    const transfer = { orgId, companyId, date: '2025-06-20', amountMinor, ...accounts, cheque: { sourceId, rowId } };
    await act(() => finalizer.saveTransfer(transfer));
    return `${accounts.kind} of ${sourceId}`;
  }

  async function withPage<Result>(id: string, work: (v: () => SaleViewModel) => Promise<Result>) {
    const hook = renderHook(() => useSaleView(id, { navigate: vi.fn() }), { wrapper: counter.wrapper });
    await waitFor(() => expect(hook.result.current.view).not.toBeNull());
    return work(() => hook.result.current).finally(hook.unmount);
  }

  async function end(bill: Row, ending: 'cancel' | 'remove') {
    const doc = { id: `${bill.id}`, docType: `${bill.doc_type}`, number: '' };
    return withPage(doc.id, async (v) => {
      if (!v().can[ending === 'cancel' ? 'cancel' : 'delete']) return `leaves ${doc.docType} ${doc.id}`;
      await act(async () => v().actions[ending].openFor(doc));
      await act(async () => v().actions.cancel.setReason('Wrong'));
      expect(await act(() => v().actions[ending].submit())).toEqual({ ok: true });
      return `${ending}s ${doc.docType} ${doc.id}`;
    });
  }

  /**
   * Saves, and answers the questions that the save asks. A save that the form itself refuses with a message is no
   * fault.
   */
  async function save(editor: Awaited<ReturnType<typeof counter.open>>, what: string) {
    const answers = [
      () => editor.save(),
      () => editor.work((e) => e.batchSerial.answerExpired(true, true)),
      () => editor.work((e) => (e.partialPrompt ? e.answerPartial(true) : null)),
    ];
    let message = '';
    for (const answer of answers) {
      const result = await answer();
      if (result?.ok) return what;
      message = result?.message ?? message;
    }
    return `${what}, not saved: ${message}`;
  }

  async function make(source: Row) {
    const docType = returns.get(`${source.doc_type}`);
    const target = docType
      ? { docType, returnOf: `${source.id}` }
      : { docType: 'sale' as const, from: { sources: [`${source.id}`] } };
    const offered = await withPage(`${source.id}`, async (v) =>
      docType ? v().can.convertToReturn : v().source?.row.convertible === true && v().source?.canConvert === true,
    );
    if (!offered) return `makes nothing of ${source.doc_type} ${source.id}`;
    const editor = await counter.open(target);
    for (const [at, line] of editor.now().state.lines.entries()) {
      if (dice.chance(50) && Number(line.qty) > 1 && line.serialNos.length === 0) await editor.patch(at, { qty: '1' });
    }
    const what = await save(editor, `makes ${target.docType} of ${source.doc_type} ${source.id}`);
    editor.close();
    return what;
  }

  async function edit(bill: Row) {
    const id = `${bill.id}`;
    if (!(await withPage(id, async (v) => v().can.edit))) return `leaves ${bill.doc_type} ${id} as it is`;
    const editor = await counter.open({ id, docType: `${bill.doc_type}` as DocType });
    const e = editor.now();
    // Picks a line with an item, since charges have no quantity.
    const at = dice.below(e.state.lines.filter(({ kind }) => kind === 'item').length);
    const line = e.state.lines[at];
    const isReturn = DocTypeSets.returns.has(`${bill.doc_type}`);
    const mayPrice = line && !isReturn && !e.agreed.lines.includes(line.key);
    const changes: Record<string, () => Promise<unknown> | false> = {
      note: () => editor.work((form) => form.dispatch({ type: 'set', field: 'notes', value: `${dice.below(1000)}` })),
      date: () => !e.chequeLock.date && editor.work((form) => form.setDate(dice.date())),
      party: () => !e.partyLocked && editor.pickParty(shop.supplier),
      firm: () => !e.firm.locked && editor.work((form) => form.setFirm(shop.otherFirmId)),
      qty: () => editor.patch(at, { qty: `${1 + dice.below(6)}` }),
      price: () => Boolean(mayPrice) && editor.patch(at, { unitPrice: `${1 + dice.below(200)}` }),
      discount: () =>
        !e.agreed.why && !isReturn && editor.work((form) => form.dispatch({ type: 'setDocDiscount', value: '3' })),
      place: () =>
        e.agreed.lines.length === 0 &&
        editor.work((form) => form.dispatch({ type: 'set', field: 'placeOfSupply', value: '29' })),
      removal: () => editor.work((form) => form.dispatch({ type: 'removeLine', key: `${line?.key}` })),
    };
    const names = [dice.oneOf(Object.keys(changes)), dice.oneOf(Object.keys(changes))];
    const done: string[] = [];
    for (const name of new Set(names)) if ((await changes[name]?.()) !== false) done.push(name);
    const what = await save(editor, `edits ${done} of ${bill.doc_type} ${id}`);
    editor.close();
    return what;
  }

  const steps = [
    (bill: Row) => make(bill),
    (bill: Row) => edit(bill),
    (bill: Row) => edit(bill),
    (bill: Row) => end(bill, dice.oneOf(['cancel', 'remove'])),
    () => bank(),
    (bill: Row) => (returns.has(`${bill.doc_type}`) ? pay(bill) : make(bill)),
  ];
  return {
    service,
    async step() {
      const bills = await standing();
      const what = bills.length < 4 || dice.chance(15) ? await book() : await dice.oneOf(steps)(dice.oneOf(bills));
      const answers = await device.push();
      const sentBack = answers.some(({ rejected }) => rejected > 0) ? service.refusals().slice(-1) : [];
      return { what, faults: [...refusals, ...sentBack] };
    },
  };
}

// With these seeds, a form once offered what the finalizer then refused.
test.each([13, 29])(
  'the finalizer and the service accept everything that pages and forms offer (seed %i)',
  async (seed) => {
    const { step } = await openWalk(seed);
    const done: string[] = [];
    for (let at = 0; at < 60; at++) {
      const { what, faults } = await step();
      done.push(what);
      expect(faults, done.join('\n')).toEqual([]);
    }
  },
  120_000,
);
