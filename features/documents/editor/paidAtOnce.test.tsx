import { expect, test } from 'vitest';
import { shop } from '@/data/testing/company';
import { openTestDevice } from '@/service/testing/testDevice';
import { openTestShop } from '@/service/testing/testShop';
import type { EditorTarget } from './editorTarget';
import { openCounter } from './testing';
import type { DocumentEditor } from './useDocumentEditor';

const inCash = (e: DocumentEditor) => e.dispatch({ type: 'setMode', mode: 'cash' });
const paidBy = (mode: string) => (e: DocumentEditor) => e.received.setRowMode(`${e.received.rows[0]?.key}`, mode);

/** A shop with one device that syncs. On a new bill, `write` enters five soaps at 100, with 18% GST. */
async function openShop() {
  const service = await openTestShop();
  const device = await openTestDevice(service, 'counter1');
  await device.pull();
  const counter = await openCounter({ device, minutesSinceSync: 1 });

  /** Syncs, and returns the rupees in the cash drawer and in the bank account. */
  async function money() {
    await device.push();
    expect(service.refusals()).toEqual([]);
    await device.pull();
    const sum = async (account: string, bank: string) => {
      const sql = `SELECT COALESCE(SUM(debit_minor - credit_minor), 0) / 100 AS rupees FROM journal_lines
        WHERE account_code = ? AND COALESCE(bank_account_id, '') = ?`;
      return (await counter.db.get(sql, [account, bank])).rupees;
    };
    return { drawer: await sum('CASH', ''), bank: await sum('BANK', shop.otherBankId) };
  }

  async function write(target: Partial<EditorTarget>, ...steps: ((e: DocumentEditor) => unknown)[]) {
    const editor = await counter.open(target);
    if (!target.id && !target.returnOf) await editor.add(shop.soap, { qty: '5', unitPrice: '100' });
    for (const step of steps) await editor.work(step);
    const saved = await editor.save();
    expect(saved).toMatchObject({ ok: true });
    editor.close();
    return saved.ok ? saved.id : '';
  }
  return { ...counter, money, write };
}

test('a walk-in customer’s UPI payment is booked in the bank, also after the bill is edited or returned', async () => {
  const { data, open, money, write } = await openShop();
  const toOther = (e: DocumentEditor) => e.received.setRowBankAccount(`${e.received.rows[0]?.key}`, shop.otherBankId);
  const id = await write({}, inCash, paidBy('upi'), toOther);
  expect(await money()).toEqual({ drawer: 0, bank: 590 });

  const qty = (value: string) => (e: DocumentEditor) =>
    e.dispatch({ type: 'setQty', key: `${e.state.lines[0]?.key}`, qty: value });
  await write({ id }, qty('10'));
  expect(await money()).toEqual({ drawer: 0, bank: 1180 });
  await write({ id }, paidBy('cash'));
  expect(await money()).toEqual({ drawer: 1180, bank: 0 });
  await write({ id }, paidBy('card'), toOther);
  expect(await money()).toEqual({ drawer: 0, bank: 1180 });

  // Even a bill that was paid by card is paid back in cash, unless the user chooses otherwise.
  const returnTarget = { docType: 'credit_note', returnOf: id } as const;
  const first = await write(returnTarget, qty('1'));
  await write(returnTarget, qty('2'), paidBy('upi'), toOther);
  expect(await money()).toEqual({ drawer: -118, bank: 944 });

  const copy = await open({ copyOf: id });
  expect(copy.now().received.rows).toMatchObject([{ mode: 'cash', bankAccountId: null }]);
  await data.finalizer.deleteInvoice(first);
  expect(await money()).toEqual({ drawer: 0, bank: 944 });
  // The last sale was paid by card, but "Cash" on the next one means the cash drawer.
  await write({}, inCash);
  expect(await money()).toEqual({ drawer: 590, bank: 944 });
}, 30_000);

test('a bill that is paid at once needs a bank account for UPI, and cannot be paid by cheque', async () => {
  const { db, open } = await openCounter();
  await db.execute('DELETE FROM bank_accounts');
  const editor = await open();
  await editor.add(shop.soap);
  await editor.work(paidBy('cheque'));
  await editor.work(inCash);
  expect(editor.now().received).toMatchObject({ asWhole: true, rows: [{ mode: 'cash' }] });
  await editor.work(paidBy('upi'));
  expect(await editor.save()).toMatchObject({ message: 'pay_err_bankRequired' });
});
