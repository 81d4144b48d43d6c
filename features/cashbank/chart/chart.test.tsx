/*
 * Tests the chart of accounts from the pure rules up to the screens. Parent options and form
 * checks run on plain values, while the chart and the ledger editor run through their hooks on a
 * desk from `openMoneyDesk`. Results are read back from the hooks or, for postings, from the
 * database itself.
 */
import { act, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { shop } from '@/data/testing/company';
import * as domain from '@/domain/ledger/chart';
import { denied, fillIn, openMoneyDesk } from '../testing';
import { emptyAccountEditor, validateAccountEditor } from './accountForm';
import { ledgerOptionsUnder } from './accountOptions';
import { useAccountEditor } from './useAccountEditor';
import { useChartOfAccounts } from './useChartOfAccounts';

// With `spy: true` the module keeps its real behaviour and only records calls, so `buildChart`
// still builds the chart and its calls can be counted.
vi.mock('@/domain/ledger/chart', { spy: true });

const today = '2025-06-15';

test('searching, opening and closing do not query or build the chart again', async () => {
  const { open, db, repos, owner } = await openMoneyDesk();
  const fields = { name: 'Power', type: 'expense', groupCode: 'G_DIRECT_EXPENSES', displayCode: 'E-7' };
  await repos.accounts.save({ ...owner, fields, opening: { side: 'cr', amountMinor: 25_050, asOf: today } });
  const chart = await open(useChartOfAccounts);
  // Writes each row as depth, name and a colon if it is open, such as "1 G_DIRECT_EXPENSES:". A
  // row with an empty name shows its `ref`.
  const shown = () =>
    chart.current.rows.map(({ depth, name, ref, expanded }) => `${depth} ${name || ref}${expanded ? ':' : ''}`);
  const reads = vi.spyOn(db, 'getAll');
  // The first load has already built the chart. Clearing its recorded calls leaves only those
  // caused by the steps below.
  vi.mocked(domain.buildChart).mockClear();

  act(() => chart.current.collapseAll());
  expect(shown()).toEqual(['0 assets', '0 equity_liabilities', '0 incomes', '0 expenses']);
  // The space and the small letter are deliberate: the search is trimmed and ignores case, so it
  // finds the code "E-7". The nodes above the match open although everything was collapsed.
  act(() => chart.current.setSearch(' e-7'));
  expect(shown()).toEqual(['0 expenses:', '1 G_DIRECT_EXPENSES:', '2 Power']);
  expect(chart.current.rows[2]?.balance).toEqual({ value: '250.50', side: 'cr', label: 'acc_cr' });
  // A search of only spaces counts as none, so the collapsed state applies again and the toggle
  // opens just the one section.
  act(() => chart.current.setSearch('  '));
  act(() => chart.current.setFilter('equity_liabilities'));
  act(() => chart.current.toggle('s:equity_liabilities'));
  expect(shown()).toEqual(['0 equity_liabilities:', '1 G_LOANS', '1 Mills']);
  expect([reads.mock.calls, vi.mocked(domain.buildChart).mock.calls]).toEqual([[], []]);
});

test('no parent is offered that would form a loop, and a stored loop does not hang the app', () => {
  // Each key is a ledger and its value is that ledger's parent. `child` and `grandchild` lie below
  // `edited`, while `x` and `y` are each other's parent.
  const parents = { top: '', edited: 'top', child: 'edited', grandchild: 'child', sibling: 'top', x: 'y', y: 'x' };
  const ledgers = Object.entries(parents).map(([code, parentLedgerCode]) => {
    return {
      code,
      name: code,
      type: 'asset',
      kind: 'ledger',
      groupCode: 'G',
      parentLedgerCode,
      displayCode: '',
    } as const;
  });
  const offered = (group: string) => ledgerOptionsUnder(ledgers, group, 'edited').map(({ code }) => code);
  // `sibling` climbs to `top`, whose group is G, so both are offered there. `x` and `y` never
  // reach a top ledger and therefore belong to no group, which is why they appear only for the
  // empty one.
  expect([offered('G'), offered('')]).toEqual([
    ['sibling', 'top'],
    ['x', 'y'],
  ]);
});

// The lengths 121 and 21 are one above the limits for a name and a code. The first case shows that
// a date may be empty as long as no amount is typed.
test.each([
  [{ openingAsOf: '' }, {}],
  [{ openingAmount: '5', openingAsOf: '2025-13-01' }, { openingAsOf: 'sales_err_dateInvalid' }],
  [
    { openingAmount: '-5', isSubAccount: true },
    { openingAmount: 'err_numberInvalid', parentLedgerCode: 'acc_err_parentRequired' },
  ],
  [
    { name: 'x'.repeat(121), displayCode: 'x'.repeat(21) },
    { name: 'acc_err_nameTooLong', displayCode: 'acc_err_codeTooLong' },
  ],
])('a ledger with %j has the errors %j', (typed, errors) => {
  // The base form is valid by itself, so every expected error comes from the typed fields.
  expect(validateAccountEditor({ ...emptyAccountEditor(today), name: 'Loan', groupCode: 'G', ...typed })).toEqual(
    errors,
  );
});

test('a new ledger can switch on its group, keeps its type when moved, and cannot be deleted with an opening balance', async () => {
  const { open, db } = await openMoneyDesk();
  const editor = await open(() => useAccountEditor({ id: null }, today));
  await waitFor(() => expect(editor.current.groups[0]).toMatchObject({ code: 'G_LOANS', enabled: false }));
  await editor.current.enableGroup('G_LOANS');
  await waitFor(() => expect(editor.current.groups[0]?.enabled).toBe(true));
  // The parent is given together with a new group, and the next line expects the group change to
  // have cleared it.
  fillIn(editor, { name: 'Loan', parentLedgerCode: shop.rentAccount, groupCode: 'G_LOANS' });
  expect(editor.current.form.parentLedgerCode).toBe('');
  fillIn(editor, { openingSide: 'cr', openingAmount: '1,250.5' });
  const saved = await act(() => editor.current.save());
  const id = saved.ok ? saved.id : '';

  // Opened with a later day as today, the form must still show the stored opening date. Only the
  // text of the amount differs: "1,250.5" comes back as "1250.50".
  const reopened = await open(() => useAccountEditor({ id }, '2026-01-01'));
  expect(reopened.current.form).toEqual({ ...editor.current.form, openingAmount: '1250.50' });
  fillIn(reopened, { groupCode: 'G_DIRECT_EXPENSES' });
  await act(() => reopened.current.save());
  const posted =
    'SELECT a.type, l.credit_minor FROM accounts a JOIN journal_lines l ON l.account_code = a.code WHERE a.id = ?';
  // After the move to an expense group the type is still liability, and the single row shows that
  // saving again did not post the 1,250.50 twice.
  expect(await db.getAll(posted, [id])).toEqual([{ type: 'liability', credit_minor: 125_050 }]);
  expect(await act(() => reopened.current.remove())).toEqual({ ok: false, message: 'acc_err_deleteInUse' });
});

// The owner is stopped because Cash is a system account, the accountant because the role lacks the
// permission.
test.each([
  ['owner', 'acc-CASH', { ok: false, message: 'acc_system' }],
  ['accountant', 'acc-RENT', denied],
])('the %s can neither save nor delete %s', async (role, id, refusal) => {
  const editor = await (await openMoneyDesk({ role })).open(() => useAccountEditor({ id }, today));
  expect([await act(() => editor.current.save()), await editor.current.remove()]).toEqual([refusal, refusal]);
});
