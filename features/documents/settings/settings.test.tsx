import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import { addSetting, shop } from '@/data/testing/company';
import { newPrefixProblem, type PrefixTypeRow, prefixTypeRows } from './prefixRules';
import { useAdditionalChargesSettings } from './useAdditionalChargesSettings';
import { useDocTerms } from './useDocTerms';
import { usePaymentTermsSettings, validatePaymentTerm } from './usePaymentTermsSettings';
import { useTransactionPrefixes } from './useTransactionPrefixes';

const packing = { name: 'Packing', on: true, sac: '', rate: null };
const freight = { name: 'Freight', on: true, sac: '9965', rate: '18' };

test('saved terms keep their order, need different titles, and a delete can be undone', async () => {
  const { wrapper } = await openTestScope();
  const { result } = renderHook(useDocTerms, { wrapper });
  const titles = (docType: string) => result.current.forDocType(docType).map(({ title }) => title);
  await act(() => result.current.save({ title: ' Standard ', body: 'No returns', appliesTo: [] }));
  await waitFor(() => expect(titles('estimate')).toEqual(['Standard']));
  await act(() => result.current.save({ title: 'Counter', body: '', appliesTo: ['sale'] }));
  await waitFor(() => expect(titles('sale')).toEqual(['Standard', 'Counter']));
  expect(titles('estimate')).toEqual(['Standard']);

  const id = result.current.all[0]?.id ?? '';
  const again = { title: 'standard', body: '', appliesTo: [] };
  expect(await act(() => result.current.save(again))).toEqual({ ok: false, message: 'terms_err_titleTaken' });
  expect(await act(() => result.current.save(again, id))).toEqual({ ok: true, id });

  const removed = await act(() => result.current.remove(id));
  await waitFor(() => expect(titles('sale')).toEqual(['Counter']));
  if (removed.ok) await removed.undo();
  await waitFor(() => expect(titles('sale')).toEqual(['standard', 'Counter']));
});

test.each([
  ['Net 7', '0', null, null],
  ['Net 7', '3650', null, null],
  ['Net 7', '3651', null, 'paymentTerms_err_days'],
  ['Net 7', '7.5', null, 'paymentTerms_err_days'],
  ['  ', '7', null, 'terms_err_titleRequired'],
  ['x'.repeat(31), '', null, 'terms_err_titleLong'],
  ['net 15', '7', null, 'terms_err_titleTaken'],
  ['net 15', '7', 0, null],
])('the payment term %j of %j days at %j: %s', (name, days, index, problem) => {
  expect(validatePaymentTerm(name, days, [{ name: 'Net 15', days: 15 }], index)).toBe(problem);
});

test('payment terms can be changed, and reset to the standard five', async () => {
  const { data, wrapper } = await openTestScope();
  await addSetting(data.db, 'sale.payment_terms', JSON.stringify([{ name: 'Net 10', days: 10 }]));
  const { result } = renderHook(usePaymentTermsSettings, { wrapper });
  const days = () => result.current.terms.map((term) => term.days);
  const unread = result.current;
  expect(unread.isLoading).toBe(true);
  await act(() => unread.add('Week', '7'));
  await waitFor(() => expect(days()).toEqual([10, 7]));
  await act(() => result.current.update(1, ' Eight ', ' 8 '));
  await waitFor(() => expect(result.current.terms[1]).toEqual({ name: 'Eight', days: 8 }));
  await act(() => result.current.remove(0));
  await waitFor(() => expect(days()).toEqual([8]));
  await act(() => result.current.reset());
  await waitFor(() => expect(days()).toEqual([0, 15, 30, 45, 60]));
});

test('a charge is found by its name, however the list has changed since it was shown', async () => {
  const { data, wrapper } = await openTestScope();
  await addSetting(data.db, 'sale.charges', JSON.stringify([packing, freight]));
  const { result } = renderHook(useAdditionalChargesSettings, { wrapper });
  await waitFor(() => expect(result.current).toMatchObject({ charges: [packing, freight], rates: ['18'] }));

  const shown = result.current;
  const loading = { ...packing, name: 'Loading' };
  const outcomes = await act(() =>
    Promise.all([shown.remove(0), shown.add(loading), shown.setOn(1, false), shown.setOn(0, false)]),
  );
  expect(outcomes.at(-1)).toEqual({ ok: false, message: 'charges_err_gone' });
  await waitFor(() => expect(result.current.charges).toEqual([{ ...freight, on: false }, loading]));

  vi.spyOn(data.repos.settings, 'change').mockRejectedValue(new Error('disk full'));
  expect(await act(() => result.current.remove(0))).toMatchObject({ ok: false, detail: 'disk full' });
  expect(result.current.busy).toBe(false);
});

test('adding a charge switches charges on, unless it is refused', async () => {
  const { data, wrapper } = await openTestScope();
  await addSetting(data.db, 'sale.charges', JSON.stringify([packing]));
  const { result } = renderHook(useAdditionalChargesSettings, { wrapper });
  await waitFor(() => expect(result.current).toMatchObject({ charges: [packing], chargesOn: false }));
  expect(await act(() => result.current.add(packing))).toEqual({ ok: false, message: 'charges_err_nameTaken' });
  expect((await data.repos.settings.read(data.companyId))['sale.additional_charges']).toBe(false);
  await act(() => result.current.add(freight));
  await waitFor(() => expect(result.current).toMatchObject({ charges: [packing, freight], chargesOn: true }));
});

test('an edit keeps what another device changed in the same entry while the sheet was open', async () => {
  const { data, wrapper } = await openTestScope();
  const { db, repos, orgId, companyId } = data;
  const [freightLater, dueLater] = [
    { ...freight, rate: '5' },
    { name: 'Net 15', days: 20 },
  ];
  await addSetting(db, 'sale.charges', JSON.stringify([packing, freightLater]));
  await addSetting(db, 'sale.payment_terms', JSON.stringify([dueLater, { name: 'Net 90', days: 90 }]));
  const text = { title: 'Returns', body: 'None', appliesTo: [] };
  const id = await repos.invoices.saveDocTerm({ orgId, companyId, ...text, body: 'Within a week' });
  const { result } = renderHook(useAll, { wrapper });
  await waitFor(() => expect(result.current[0].all).toHaveLength(1));

  const [texts, terms, charges] = result.current;
  await act(() => texts.save({ ...text, title: 'Our returns' }, id, text));
  await act(() => terms.update(0, 'Half a month', '15', { name: 'Net 15', days: 15 }));
  await act(() => charges.update(0, { ...freight, sac: '9967' }, freight));
  await waitFor(() => expect(result.current[2].charges).toEqual([packing, { ...freightLater, sac: '9967' }]));
  expect(result.current[1].terms).toEqual([
    { name: 'Half a month', days: 20 },
    { name: 'Net 90', days: 90 },
  ]);
  expect(result.current[0].all).toMatchObject([{ title: 'Our returns', body: 'Within a week' }]);
});

test('a type without a prefix is offered the prefixes that the firm uses elsewhere', () => {
  const used = (docType: string) => ({ id: docType, firmId: 'f', docType, prefix: 'INV-', selected: true });
  const rows = [used('credit_note'), used('sale_order'), { ...used('estimate'), firmId: 'other' }];
  const types = prefixTypeRows({ firmId: 'f', firmName: 'Blue Lotus Stores', fy: '25-26', rows });
  const offers = Object.fromEntries(types.map((row) => [row.docType, row.suggestions.map(({ value }) => value)]));
  expect(offers).toMatchObject({
    estimate: ['INV-', '2025-26/', 'FY25-26/', 'EST-', 'BLS-'],
    sale: ['INV-', '2025-26/', 'FY25-26/', 'BLS-'],
    credit_note: [],
  });
  expect(['', 'INV_1', 'ABCDEFGHI', 'INV', 'inv'].map((text) => newPrefixProblem(text, ['INV']))).toEqual([
    'prefix_err_required',
    'prefix_err_chars',
    'prefix_err_long',
    'prefix_err_taken',
    null,
  ]);
});

test('a new prefix is selected for its own firm only', async () => {
  const { wrapper } = await openTestScope();
  const { result } = renderHook(useTransactionPrefixes, { wrapper });
  const sale = () => result.current.rows[0] as PrefixTypeRow;
  await waitFor(() => expect(result.current.firm).toMatchObject({ id: shop.firmId, show: true }));
  expect(await result.current.add(sale(), ' inv/ ')).toEqual({ ok: true, message: 'settings_savedOffline' });
  await waitFor(() => expect(sale().selected).toBe('inv/'));
  await result.current.select(sale(), '');
  await waitFor(() => expect(sale()).toMatchObject({ selected: '', prefixes: [{ prefix: 'inv/' }] }));
  act(() => result.current.firm.pick(shop.otherFirmId));
  expect(sale().prefixes).toEqual([]);
});

test('selecting another prefix and then the former one changes nothing for other types', async () => {
  const { data, wrapper } = await openTestScope();
  const { result } = renderHook(useTransactionPrefixes, { wrapper });
  await waitFor(() => expect(result.current.rows).not.toEqual([]));
  const prefixes = ['A/', 'B/'];
  for (const row of result.current.rows) for (const prefix of prefixes) await result.current.add(row, prefix);
  const chosen = () => result.current.rows.map(({ selected }) => selected);
  await waitFor(() => expect(new Set(chosen())).toEqual(new Set(['B/'])));
  const stored = () => data.db.getAll('SELECT id, selected, deleted_at FROM doc_prefixes ORDER BY id');
  const before = await stored();
  for (const row of result.current.rows) {
    for (const slip of ['', 'A/']) {
      await result.current.select(row, slip);
      expect(await stored()).not.toEqual(before);
      await result.current.select(row, 'B/');
      expect(await stored()).toEqual(before);
    }
  }
});

const useAll = () =>
  [useDocTerms(), usePaymentTermsSettings(), useAdditionalChargesSettings(), useTransactionPrefixes()] as const;

test('without the right to manage settings nothing is written', async () => {
  const { data, wrapper } = await openTestScope({ role: 'salesperson' });
  const { result } = renderHook(useAll, { wrapper });
  await waitFor(() => expect(result.current[3].rows).not.toEqual([]));
  const [texts, terms, charges, prefixes] = result.current;
  const outcomes = await Promise.all([
    texts.save({ title: 'Mine', body: '', appliesTo: [] }),
    texts.remove('any'),
    terms.reset(),
    charges.add(packing),
    prefixes.add(prefixes.rows[0] as PrefixTypeRow, 'X'),
  ]);
  for (const outcome of outcomes) expect(JSON.stringify(outcome)).toContain('err_noPermission');
  expect(await data.db.getAll('SELECT * FROM ps_crud')).toEqual([]);
});
