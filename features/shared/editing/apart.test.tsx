import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { useFirmEditor } from '@/core/company/firmEditor';
import { useFirms } from '@/core/company/firms';
import { createRepos } from '@/core/company/repos';
import { openTestScope } from '@/core/company/testing';
import type { TableName } from '@/data/schema/schema';
import { shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import { openTwoDevices } from '@/service/testing/twoDevices';
import { useBankEditor } from '../../cashbank/banks/useBankEditor';
import { useAccountEditor } from '../../cashbank/chart/useAccountEditor';
import { useExpenseCategoryEditor } from '../../cashbank/expenses/useExpenseCategoryEditor';
import { useExpenseItemEditor } from '../../cashbank/expenses/useExpenseItemEditor';
import { useItemEditor } from '../../items/editor/useItemEditor';
import { usePartyEditor } from '../../parties/editor/usePartyEditor';
import { useGodownManagement } from '../../stock/godowns/useGodownManagement';

const owner = { orgId: shop.orgId, companyId: shop.companyId };
const today = '2025-06-15';
const opening = { amountMinor: 700_000, asOf: '2025-04-01' };

/** The form that is open at the counter, for any kind of record. */
interface OpenForm {
  readonly ready: boolean;
  readonly type: () => void;
  readonly save: () => Promise<{ readonly ok: boolean }>;
}

function usePartyForm(): OpenForm {
  const { ready, set, save } = usePartyEditor({ id: shop.customer }, { onClose() {} });
  return { ready, type: () => set('notes', 'Typed'), save };
}

function useBankForm(): OpenForm {
  const { isLoading, set, save } = useBankEditor({ id: shop.bankId }, today);
  return { ready: !isLoading, type: () => set('bankName', 'Typed'), save };
}

function useLedgerForm(): OpenForm {
  const { isLoading, set, save } = useAccountEditor({ id: 'TEA' }, today);
  return { ready: !isLoading, type: () => set('displayCode', 'Typed'), save };
}

function useCategoryForm(): OpenForm {
  const { isLoading, set, save } = useExpenseCategoryEditor({ id: 'TEA' });
  return { ready: !isLoading, type: () => set('name', 'Typed'), save };
}

function useExpenseItemForm(): OpenForm {
  const { isLoading, set, save } = useExpenseItemEditor({ id: 'diesel' });
  return { ready: !isLoading, type: () => set('description', 'Typed'), save };
}

function useFirmForm(): OpenForm {
  const firm = useFirms().firms.find(({ id }) => id === shop.firmId);
  const editor = useFirmEditor();
  if (firm && !editor.isOpen && editor.values.name === '') editor.openEdit(firm);
  return { ready: editor.isOpen, type: () => editor.set('description', 'Typed'), save: editor.save };
}

function useItemForm(): OpenForm {
  const { ready, set, save } = useItemEditor({ id: shop.soap }, { onClose() {} });
  return { ready, type: () => set('description', 'Typed'), save };
}

function useGodownForm(): OpenForm {
  const { main, editor } = useGodownManagement();
  if (main && !editor.isOpen && editor.values.name === '') editor.openEdit(main.godown);
  return { ready: editor.isOpen, type: () => editor.set('email', 'typed@shop.in'), save: editor.save };
}

interface Case {
  readonly useForm: () => OpenForm;
  readonly row: readonly [table: TableName, id: string];
  readonly office: (repos: ReturnType<typeof createRepos>) => Promise<unknown>;
  /**
   * The values that the service has in the end, from both devices. `opening` is the sum of the opening balances in the
   * ledger.
   */
  readonly both: object;
}

const cases: Record<string, Case> = {
  party: {
    useForm: usePartyForm,
    row: ['parties', shop.customer],
    office: ({ parties }) =>
      parties.save({
        ...owner,
        id: shop.customer,
        fields: { phone: '98', credit_days: 15 },
        shipping: { filled: [], typed: [{ line1: 'Godown' }] },
        opening: { ...opening, side: 'receivable' },
      }),
    both: {
      phone: '98',
      credit_days: 15,
      shipping_addresses: '[{"line1":"Godown"}]',
      opening: 700_000,
      notes: 'Typed',
    },
  },
  'bank account': {
    useForm: useBankForm,
    row: ['bank_accounts', shop.bankId],
    office: ({ banks }) => banks.save({ ...owner, id: shop.bankId, fields: { holderName: 'Asha' }, opening }),
    both: { holder_name: 'Asha', opening: 700_000, bank_name: 'Typed' },
  },
  ledger: {
    useForm: useLedgerForm,
    row: ['accounts', 'TEA'],
    office: ({ accounts }) =>
      accounts.save({ ...owner, id: 'TEA', fields: { name: 'Chai' }, opening: { ...opening, side: 'dr' } }),
    both: { name: 'Chai', opening: 700_000, display_code: 'Typed' },
  },
  'expense category': {
    useForm: useCategoryForm,
    row: ['accounts', 'TEA'],
    office: ({ accounts }) => accounts.save({ ...owner, id: 'TEA', fields: { groupCode: 'G_DIRECT_EXPENSES' } }),
    both: { group_code: 'G_DIRECT_EXPENSES', name: 'Typed' },
  },
  'expense item': {
    useForm: useExpenseItemForm,
    row: ['expense_items', 'diesel'],
    office: ({ expenseItems }) => expenseItems.save({ ...owner, id: 'diesel', fields: { priceInclusive: true } }),
    both: { price_inclusive: 1, price: '90', description: 'Typed' },
  },
  firm: {
    useForm: useFirmForm,
    row: ['firms', shop.firmId],
    office: ({ firms }) => firms.updateFirm(shop.firmId, { phone: '98' }),
    both: { phone: '98', description: 'Typed' },
  },
  item: {
    useForm: useItemForm,
    row: ['items', shop.soap],
    async office({ items, stock }) {
      await items.save({ ...owner, id: shop.soap, fields: { sale_price: '150', price_inclusive: 1 } });
      const [qty, costPerUnit] = [toDecimal('100'), toDecimal('70')];
      const place = { ...owner, branchId: shop.godownId, itemId: shop.soap };
      await stock.recordOpeningStock({ ...place, qty, costPerUnit, asOf: new Date(`${opening.asOf}T00:00Z`) });
    },
    both: { sale_price: '150', price_inclusive: 1, opening_qty: '100', opening: 700_000, description: 'Typed' },
  },
  godown: {
    useForm: useGodownForm,
    row: ['branches', shop.godownId],
    office: ({ company }) => company.updateBranch(shop.godownId, { phone: '9876543210' }),
    both: { phone: '9876543210', email: 'typed@shop.in' },
  },
};

/** Opens the form of a record at the counter. The office has the same record on its own device. */
async function openForm(record: string) {
  const devices = await openTwoDevices();
  const { company, counter, office } = devices;
  const tea = { code: 'TEA', name: 'Tea', type: 'expense', kind: 'ledger', group_code: 'G_INDIRECT_EXPENSES' };
  company.write('accounts', 'TEA', tea);
  company.write('branches', shop.godownId, { name: 'Main', is_default: 1, godown_type: 'main', email: 'main@shop.in' });
  company.write('expense_items', 'diesel', { name: 'Diesel', price: '90', tax_code: 'none' });
  for (const device of [counter, office]) await device.pull();
  const { wrapper } = await openTestScope({ db: counter.db });
  const { result: form } = renderHook((cases[record] as Case).useForm, { wrapper });
  await waitFor(() => expect(form.current.ready).toBe(true));
  return { ...devices, form };
}

test.each(Object.keys(cases))('saving an unchanged %s succeeds, and uploads nothing', async (record) => {
  const { counter, form } = await openForm(record);
  expect(await act(() => form.current.save())).toMatchObject({ ok: true });
  expect(await counter.queued()).toEqual([]);
});

test.each(
  Object.keys(cases).flatMap((record) => [
    [record, 'before'],
    [record, 'after'],
  ]),
)('a %s keeps the changes of both devices, if those of the office arrive %s the save', async (record, arrival) => {
  const { row, office: change, both: expected } = cases[record] as Case;
  const { company, counter, office, form } = await openForm(record);
  await change(createRepos(office.db, office.hlc, office.deviceId));
  if (arrival === 'before') {
    await office.push();
    await act(() => counter.pull());
  }
  act(() => form.current.type());
  expect(await act(() => form.current.save())).toMatchObject({ ok: true });
  await counter.push();
  await office.push();

  const opened = company
    .rows('journal_lines')
    .filter(({ data }) => data.account_code === 'OPENING_EQ')
    .reduce((sum, { data }) => sum + Number(data.credit_minor) - Number(data.debit_minor), 0);
  expect({ ...company.row(...row), opening: opened }).toMatchObject(expected);
});
