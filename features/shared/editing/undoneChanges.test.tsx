/*
 * Checks that a control changed by mistake and then changed back leaves no trace in the database.
 * Each entry of `forms` adapts one hook to the common `Form` shape, and names the values to type
 * and the tables to compare. `stored` prepares a desk, saves a record through the hook and returns
 * the table rows as text. Each test calls it twice, with and without mistakes, and expects equal
 * texts. A second group of tests saves the record first and makes the mistakes after opening it
 * again.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { useFirmEditor } from '@/core/company/firmEditor';
import { useFirms } from '@/core/company/firms';
import { syncStatus } from '@/core/company/testing';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import { constant } from '@/core/testing';
import { itemsByIdQuery } from '@/data/items/itemList';
import { ItemRepository } from '@/data/items/itemRepository';
import type { TableName } from '@/data/schema/schema';
import { documentInput, paymentInput } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { Dice } from '@/data/testing/dice';
import { seeded } from '@/domain/testing/seeded';
import { useBankEditor } from '../../cashbank/banks/useBankEditor';
import { useAccountEditor } from '../../cashbank/chart/useAccountEditor';
import { useCheques } from '../../cashbank/cheques/useCheques';
import { useExpenseCategoryEditor } from '../../cashbank/expenses/useExpenseCategoryEditor';
import { useExpenseItemEditor } from '../../cashbank/expenses/useExpenseItemEditor';
import { openMoneyDesk } from '../../cashbank/testing';
import { useTransferDialog } from '../../cashbank/transfers/useTransferDialog';
import { useStockAdjustForm } from '../../items/actions/useStockAdjustForm';
import { useItemEditor } from '../../items/editor/useItemEditor';
import { usePartyEditor } from '../../parties/editor/usePartyEditor';
import { useLoyaltyAdjust } from '../../parties/loyalty/useLoyaltyAdjust';
import { usePaymentEditor } from '../../payments/editor/usePaymentEditor';
import { useGodownManagement } from '../../stock/godowns/useGodownManagement';
import { type Control, changeAndRestore } from './testing';

const today = '2025-06-15';
/**
 * Only the correction of the stock needs this, to read the cup that its form is opened for.
 */
const place = { companyId: shop.companyId, branchId: shop.godownId };

interface Form {
  readonly values: object;
  /**
   * With `never` as parameter types, a setter for any fields and values can be assigned here. The
   * price is that callers must cast their arguments.
   */
  readonly set: (field: never, value: never) => void;
  readonly save: () => Promise<unknown>;
  /** Absent if the form is open from the start. */
  readonly begin?: () => void;
}

/**
 * Adapts hooks that keep their fields under `form`. The result has no `begin`, so such a form must
 * be ready for typing once it has rendered and loaded.
 */
const asForm = ({ form, set, save }: Omit<Form, 'values'> & { readonly form: object }): Form => ({
  values: form,
  set,
  save,
});

/**
 * One object for all renders, so its identity stays the same when a hook renders again.
 */
const callbacks = { onClose() {} };

/** For each form: its hook, the values to type, and the tables that store them. The record's own table comes first. */
const forms: Record<
  string,
  readonly [useForm: (id: string | null) => Form, typed: object, tables: readonly TableName[]]
> = {
  'bank account': [
    (id) => asForm(useBankEditor({ id }, today)),
    { name: 'HDFC', openingAmount: '500', accountNo: '123456789', upiId: 'asha@bank', printUpiQr: true },
    ['bank_accounts', 'bank_account_print_firms', 'journal_lines'],
  ],
  ledger: [
    (id) => asForm(useAccountEditor({ id }, today)),
    {
      name: 'Tea',
      groupCode: 'G_DIRECT_EXPENSES',
      isSubAccount: true,
      parentLedgerCode: shop.rentAccount,
      openingAmount: '70',
    },
    ['accounts', 'journal_lines'],
  ],
  'expense category': [(id) => asForm(useExpenseCategoryEditor({ id })), { name: 'Tea' }, ['accounts']],
  'expense item': [
    (id) => asForm(useExpenseItemEditor({ id })),
    { name: 'Diesel', price: '90', tax: 'gst-18' },
    ['expense_items'],
  ],
  'transfer between banks': [
    (id) => asForm(useTransferDialog({ id, kind: 'bank_to_bank', bankId: shop.bankId })),
    { toBank: shop.otherBankId, amount: '40' },
    ['cash_transfers', 'journal_lines'],
  ],
  'correction of the cash': [
    (id) => asForm(useTransferDialog({ id, kind: 'cash_adjust' })),
    { amount: '40', add: false },
    ['cash_transfers', 'journal_lines'],
  ],
  firm: [
    (id) => {
      const { values, set, save, openCreate, openEdit } = useFirmEditor();
      // For a new firm `id` is null, so nothing is found and `begin` opens an empty form. For a
      // stored firm, the list must have loaded before `begin` is called, or an empty form would
      // open as well.
      const stored = useFirms().firms.find((firm) => firm.id === id);
      return { values, set, save, begin: () => (stored ? openEdit(stored) : openCreate()) };
    },
    { name: 'North', stateCode: '33' },
    ['firms'],
  ],
  godown: [
    (id) => {
      const { rows, editor } = useGodownManagement();
      const { values, set, save, openCreate, openEdit } = editor;
      const stored = rows.find(({ godown }) => godown.id === id)?.godown;
      return { values, set, save, begin: () => (stored ? openEdit(stored) : openCreate()) };
    },
    { name: 'Attic', phone: '9876543210', email: 'attic@shop.in' },
    ['branches'],
  ],
  'points by hand': [
    () => {
      // The function around this takes no `id`. Its `length` is therefore 0, which keeps the form
      // out of the tests of stored records.
      const { values, set, submit: save, openFor } = useLoyaltyAdjust();
      return { values, set, save, begin: () => openFor({ id: shop.customer, name: 'Asha' }) };
    },
    { points: '5', note: 'Gift' },
    ['loyalty_ledger'],
  ],
  'cheque taken to the bank': [
    () => {
      const { cheques, transfer } = useCheques();
      const { account, date, description, setAccount, setDate, setDescription, start, save } = transfer;
      // The hook has a separate setter for each field. The keys here must match those of `values`,
      // because `controlsOf` takes the field names from there and `set` looks them up here.
      const setters = { account: setAccount, date: setDate, description: setDescription };
      return {
        values: { account, date, description },
        set: (field: keyof typeof setters, value: string) => setters[field](value),
        save,
        // The cheque comes from the cheque payment that `stored` makes beforehand. While the list
        // is empty, nothing is started.
        begin: () => cheques[0] && start(cheques[0]),
      };
    },
    { account: shop.otherBankId, description: 'Slip 7' },
    ['cash_transfers', 'journal_lines'],
  ],
  'correction of the stock': [
    () => {
      const { values, set, submit: save, openFor } = useStockAdjustForm();
      // `cup` is undefined until the query has delivered its row, and `begin` does nothing until
      // then.
      const [cup] = useRepoQuery(itemsByIdQuery(place, [shop.cup]), ItemRepository.mapItems).data;
      return { values, set, save, begin: () => cup && openFor(cup) };
    },
    { delta: '3', reduce: true, cost: '100', reason: 'Broken' },
    ['stock_movements', 'journal_lines'],
  ],
  party: [
    (id) => usePartyEditor({ id }, callbacks),
    {
      name: 'Asha Stores',
      gstin: '27ABCDE1234F1Z0',
      phone: '9876543210',
      openingAmount: '1250.50',
      openingAsOf: '2025-04-01',
      creditLimitOn: true,
      creditLimit: '9000',
      creditDays: '9',
    },
    ['parties', 'journal_lines'],
  ],
  item: [
    (id) => useItemEditor({ id }, callbacks),
    {
      name: 'Pen',
      sku: 'P1',
      unitId: 'box',
      secondaryUnitId: 'pcs',
      conversionFactor: '12',
      factorInverted: false,
      salePrice: '150',
      saleDiscount: '5',
      purchasePrice: '60',
      minStock: '2',
      openingQty: '5',
      openingPrice: '55',
      openingAsOf: '2025-04-01',
    },
    ['items', 'unit_conversions', 'stock_movements', 'journal_lines'],
  ],
  payment: [
    (id) => {
      // Only a new payment is given its party. For a stored one the spread of `false` adds
      // nothing, and the id alone decides what is opened.
      const e = usePaymentEditor({ id, ...(id === null && { partyId: shop.customer }) }, callbacks);
      const { amount, discount, mode, bankAccountId, payDate, reference, notes, links } = e.state;
      const setters = {
        amount: e.setAmount,
        discount: e.setDiscount,
        mode: e.setMode,
        bankAccountId: e.setBankAccount,
        payDate: e.setDate,
        reference: e.setReference,
        notes: e.setNotes,
        bill: (value: string) => e.setLink('bill', value),
      };
      // The links are looked up by bill, and `controlsOf` skips objects. The amount linked to the
      // one bill is therefore offered as a field of its own, so that it takes part in the
      // mistakes.
      return {
        values: { amount, discount, mode, bankAccountId, payDate, reference, notes, bill: links.get('bill') ?? '' },
        set: (field: keyof typeof setters, value: never) => setters[field](value),
        save: e.save,
      };
    },
    { amount: '100', mode: 'upi', bankAccountId: shop.otherBankId, reference: 'R1', notes: 'Soon' },
    ['payments', 'payment_allocations', 'journal_lines'],
  ],
};

/** Values for simulated mistakes, in fields that accept only certain texts. */
const wrongValues: Readonly<Record<string, string>> = {
  gstin: '29ABCDE1234F1ZW',
  gstType: 'overseas',
  openingSide: 'payable',
  kind: 'supplier',
  mode: 'cheque',
  bankAccountId: shop.bankId,
  unitId: 'pcs',
  saleDiscountType: 'amount',
  tracking: 'batch',
};

/**
 * Flips a boolean, swaps `goods` for `service`, takes the listed text for a field in
 * `wrongValues`, and otherwise appends a 1, so 'HDFC' becomes 'HDFC1'. A listed text ignores the
 * current value, so the values typed in `forms` must differ from it, or the mistake changes
 * nothing. For example, `mode` is typed as 'upi' and goes wrong as 'cheque'.
 */
const wrongValueOf = (field: string, value: unknown) =>
  typeof value === 'boolean' ? !value : value === 'goods' ? 'service' : (wrongValues[field] ?? `${value}1`);

/** Number of rounds. In each round, several controls are changed by mistake and changed back. */
const ROUNDS = 5;

/** Converts rows to text, without their ids and times, which differ in every run. */
const comparableRows = (rows: readonly object[]) =>
  JSON.stringify(rows, (key, value) => (/^(id|hlc|.*_at|.*_by)$/.test(key) ? undefined : value), 1).replace(
    /[0-9a-f]{8}-[0-9a-f-]{27}/g,
    'new',
  );

/** All controls of a form that the test can change. */
const controlsOf = ({ values }: Form): readonly Control<Form>[] =>
  Object.entries(values)
    .filter(([, value]) => typeof value !== 'object')
    .map(([field, value]) => [
      field,
      value,
      (form, next) => form.set(field as never, next),
      wrongValueOf(field, value),
    ]);

/**
 * Saves a new record with a form, and returns the stored rows. With `again`, opens the record and saves it once more.
 * With `mistakes`, every control is changed and changed back before the last save.
 */
async function stored(name: keyof typeof forms, { mistakes, again = false }: { mistakes: boolean; again?: boolean }) {
  const [useForm, typed, tables] = forms[name] as (typeof forms)[string];
  const { db, wrapper, repos, owner, finalizer } = await openMoneyDesk({
    status: constant(syncStatus({ lastSyncedAt: new Date() })),
  });
  // The fixed id lets the payment form address this sale as `bill`.
  await finalizer.finalizeNew(documentInput('sale'), { id: 'bill' });
  await finalizer.finalizePayment(paymentInput(50_000n, { mode: 'cheque', reference: 'AB12' }));
  await repos.settings.set({ ...owner, key: 'loyalty.enabled', value: true });

  // Works one form from opening to unmounting. The save comes last, so it stores whatever the
  // mistakes have left behind.
  async function save(id: string | null, fields: object, withMistakes: boolean) {
    const { result: form, unmount } = renderHook(() => useForm(id), { wrapper });
    // Waits in real time for the hooks to load their data. `begin` looks up its record in that
    // data, and a stored record must have filled its form before the controls are read.
    await act(() => new Promise((done) => setTimeout(done, 100)));
    act(() => form.current.begin?.());
    // Each change has its own `act`, so the hook renders again and `form.current` is up to date
    // before the next change.
    const set = (field: string, value: unknown) => act(() => form.current.set(field as never, value as never));
    // Fields are typed in the order in which `forms` lists them. A control that changes other
    // fields must therefore stand before them there.
    for (const [field, value] of Object.entries(fields)) set(field, value);
    for (const [field] of withMistakes ? controlsOf(form.current) : []) {
      // Reads the value again for each field. If the simulated mistake in an earlier field has changed this one, too,
      // restoring the value from before the loop would hide that fault.
      const value = (form.current.values as Readonly<Record<string, unknown>>)[field];
      // In a transfer, for instance, `amount` goes from '40' to '401' and then back to '40'.
      set(field, wrongValueOf(field, value));
      set(field, value);
    }
    // `now` is a function because every render replaces `form.current`. If a step returns a
    // promise, the async callback makes `act` wait for it.
    const opened = {
      now: () => form.current,
      work: (step: (form: Form) => unknown) => act(async () => step(form.current)),
    };
    // The fixed seed repeats the same throws in each run, so a failure can be reproduced. The dice
    // are created before the loop, because new ones in each round would start the same sequence
    // again.
    const dice = new Dice(seeded(1));
    for (let round = 0; withMistakes && round < ROUNDS; round += 1) {
      const before = JSON.stringify(form.current.values);
      const steps = await changeAndRestore(dice, opened, controlsOf);
      // Comparing after each round, not only after the save, ties a failure to the steps of that
      // round, which are printed as its message.
      expect(JSON.stringify(form.current.values), steps).toBe(before);
    }
    const saved = await act(() => form.current.save());
    // A save reports success either as `true` or as an object with `ok: true`. In the first case
    // `true` is compared with `true`. In the second the result itself is compared, so a refusal
    // shows up in full in the failure.
    expect(saved === true || saved).toEqual(saved === true || expect.objectContaining({ ok: true }));
    unmount();
  }
  async function rows() {
    // Sorts by `hlc` first, because ids are new in each run and would put matching rows in a
    // different order. `Promise.all` keeps the order of `tables`, whichever query ends first.
    const all = await Promise.all(tables.map((table) => db.getAll(`SELECT * FROM ${table} ORDER BY hlc, id`)));
    return comparableRows(all.flat());
  }

  // If the record will be opened again, this first save stays free of mistakes, so that only the
  // second one is put to the test.
  await save(null, typed, mistakes && !again);
  if (again) {
    const before = await rows();
    // The table may hold earlier rows, such as the cheque payment from the setup, so the record
    // just saved is taken to be the one with the highest `hlc`.
    const newest = await db.get(`SELECT id FROM ${tables[0]} ORDER BY hlc DESC, id DESC LIMIT 1`);
    // Nothing is typed this time. The form saves what it has loaded, plus any trace of the
    // mistakes.
    await save(`${newest.id}`, {}, mistakes);
    // Transfers and payments are posted again at each save. Other records must stay as they are.
    if (!['cash_transfers', 'payments'].includes(`${tables[0]}`)) expect(await rows()).toBe(before);
  }
  return rows();
}

test.each(Object.keys(forms))(
  '%s: fields that were changed and changed back are stored as if untouched',
  async (name) => {
    // The run without mistakes supplies the expected text, so no rows need to be written out here
    // when a table changes.
    expect(await stored(name, { mistakes: true })).toBe(await stored(name, { mistakes: false }));
  },
);

/** Leaves out forms whose hook takes no id, since they can't open a stored record. */
const ofRecords = Object.keys(forms).filter((name) => forms[name]?.[0].length);

test.each(ofRecords)(
  '%s: fields of a stored record that were changed and changed back are stored as if untouched',
  async (name) => {
    // Both sides save twice, so whatever a second save posts again appears on both.
    expect(await stored(name, { mistakes: true, again: true })).toBe(
      await stored(name, { mistakes: false, again: true }),
    );
  },
);
