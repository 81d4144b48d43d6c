import { act, renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { useFirmEditor } from '@/core/company/firmEditor';
import type { TableName } from '@/data/schema/schema';
import { shop } from '@/data/testing/company';
import { useBankEditor } from '../../cashbank/banks/useBankEditor';
import { useAccountEditor } from '../../cashbank/chart/useAccountEditor';
import { useExpenseCategoryEditor } from '../../cashbank/expenses/useExpenseCategoryEditor';
import { useExpenseItemEditor } from '../../cashbank/expenses/useExpenseItemEditor';
import { openMoneyDesk } from '../../cashbank/testing';
import { useTransferDialog } from '../../cashbank/transfers/useTransferDialog';
import { useLoyaltyAdjust } from '../../parties/loyalty/useLoyaltyAdjust';
import { useGodownManagement } from '../../stock/godowns/useGodownManagement';

const today = '2025-06-15';
const isNew = { id: null };

interface Form {
  readonly values: object;
  readonly set: (field: never, value: never) => void;
  readonly save: () => Promise<unknown>;
  /** Opens the form, where it does not begin open. */
  readonly begin?: () => void;
}

const asForm = ({ form, set, save }: Omit<Form, 'values'> & { readonly form: object }): Form => ({
  values: form,
  set,
  save,
});

/** Each form with what is typed into it, and where that is stored. */
const forms: Record<string, readonly [useForm: () => Form, typed: object, tables: readonly TableName[]]> = {
  'bank account': [
    () => asForm(useBankEditor(isNew, today)),
    { name: 'HDFC', openingAmount: '500', accountNo: '123456789', upiId: 'asha@bank', printUpiQr: true },
    ['bank_accounts', 'bank_account_print_firms', 'journal_lines'],
  ],
  ledger: [
    () => asForm(useAccountEditor(isNew, today)),
    {
      name: 'Tea',
      groupCode: 'G_DIRECT_EXPENSES',
      isSubAccount: true,
      parentLedgerCode: shop.rentAccount,
      openingAmount: '70',
    },
    ['accounts', 'journal_lines'],
  ],
  'expense category': [() => asForm(useExpenseCategoryEditor(isNew)), { name: 'Tea' }, ['accounts']],
  'expense item': [
    () => asForm(useExpenseItemEditor(isNew)),
    { name: 'Diesel', price: '90', tax: 'gst-18' },
    ['expense_items'],
  ],
  'transfer between banks': [
    () => asForm(useTransferDialog({ kind: 'bank_to_bank', bankId: shop.bankId })),
    { toBank: shop.otherBankId, amount: '40' },
    ['cash_transfers', 'journal_lines'],
  ],
  'correction of the cash': [
    () => asForm(useTransferDialog({ kind: 'cash_adjust' })),
    { amount: '40', add: false },
    ['cash_transfers', 'journal_lines'],
  ],
  firm: [
    () => {
      const { values, set, save, openCreate: begin } = useFirmEditor();
      return { values, set, save, begin };
    },
    { name: 'North', stateCode: '33' },
    ['firms'],
  ],
  godown: [
    () => {
      const { values, set, save, openCreate: begin } = useGodownManagement().editor;
      return { values, set, save, begin };
    },
    { name: 'Attic', phone: '9876543210', email: 'attic@shop.in' },
    ['branches'],
  ],
  'points by hand': [
    () => {
      const { values, set, submit: save, openFor } = useLoyaltyAdjust();
      return { values, set, save, begin: () => openFor({ id: shop.customer, name: 'Asha' }) };
    },
    { points: '5', note: 'Gift' },
    ['loyalty_ledger'],
  ],
};

/** Another value of the same kind. A GSTIN names a state, and so may turn it. */
const slipOf = (field: string, value: unknown) =>
  typeof value === 'boolean' ? !value : field === 'gstin' ? '29ABCDE1234F1ZW' : `${value}1`;

/** Ids and times are new in every shop. */
const told = (rows: readonly object[]) =>
  JSON.stringify(rows, (key, value) => (/^(id|hlc|.*_at|.*_by)$/.test(key) ? undefined : value), 1).replace(
    /[0-9a-f]{8}-[0-9a-f-]{27}/g,
    'new',
  );

async function stored(name: keyof typeof forms, slips: boolean) {
  const [useForm, typed, tables] = forms[name] as (typeof forms)[string];
  const { db, wrapper, repos, owner } = await openMoneyDesk();
  await repos.settings.set({ ...owner, key: 'loyalty.enabled', value: true });
  const { result: form } = renderHook(useForm, { wrapper });
  await act(() => new Promise((done) => setTimeout(done, 100)));
  act(() => form.current.begin?.());
  const set = (field: string, value: unknown) => act(() => form.current.set(field as never, value as never));
  for (const [field, value] of Object.entries(typed)) set(field, value);
  if (slips) {
    for (const field of Object.keys(form.current.values)) {
      // As it stands by now: what an earlier slip has cost must not be typed in again.
      const value = (form.current.values as Readonly<Record<string, unknown>>)[field];
      if (typeof value === 'object') continue;
      set(field, slipOf(field, value));
      set(field, value);
    }
  }
  const saved = await act(() => form.current.save());
  expect(saved === true || saved).toEqual(saved === true || expect.objectContaining({ ok: true }));
  const rows = await Promise.all(tables.map((table) => db.getAll(`SELECT * FROM ${table} ORDER BY hlc, id`)));
  return told(rows.flat());
}

test.each(Object.keys(forms))('%s: what is changed and changed back is stored as if untouched', async (name) => {
  expect(await stored(name, true)).toBe(await stored(name, false));
});
