import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { shop } from '@/data/testing/company';
import { may, openReportDesk } from '../testing';
import { gstErrorsPath } from './gstErrors';
import { FIVE_CRORE_MINOR, turnoverForBand } from './turnoverBands';
import { useGstErrorReview } from './useGstErrorReview';
import { useGstErrorsBar } from './useGstErrorsBar';

const firm = (id: string, turnover_minor: string | null) => ({
  id,
  name: id,
  gstin: '',
  state: '27',
  turnover_minor,
  errors: [],
});
const soap = {
  id: shop.soap,
  name: 'Soap',
  hsn: '',
  tax: '',
  rate: 18,
  tax_id: 'old',
  errors: ['hsn_empty'],
  warnings: [],
};

async function openReview({ role = 'owner', from = may.from, online = true, item = soap as object } = {}) {
  const desk = await openReportDesk({ role });
  desk.service.online = online;
  desk.service.review = {
    counts: { business: 1, item: 1, total: 2 },
    turnover_errors: ['turnover_empty'],
    firms: [firm(shop.firmId, '0'), firm(shop.otherFirmId, null), firm('large', '6000000000')],
    items: [item],
  };
  const target = { from, to: may.to, firmId: null, tab: 'ledger' };
  const { result } = renderHook(() => useGstErrorReview(target, { navigate() {} }), { wrapper: desk.wrapper });
  await waitFor(() => expect(result.current.loading).toBe(false));
  const review = () => result.current;
  async function sync() {
    await waitFor(() => expect(review().pendingOnDevice).toBeGreaterThan(0));
    await act(desk.upload);
    await waitFor(() => expect(review().awaitingSync).toBe(false));
  }
  const soapRow = () => desk.data.db.get('SELECT hsn_sac, tax_group_id, gst_rate FROM items WHERE id = ?', [shop.soap]);
  return { ...desk, review, sync, soapRow, save: () => act(() => review().save()) };
}

test('a turnover band only overwrites turnovers outside it, and changes made during the sync are kept', async () => {
  const { review, save, sync, data, service } = await openReview();
  const written = vi.spyOn(data.repos.firms, 'setAggregateTurnover');
  act(() => review().turnover.set('above_5cr'));
  expect(await save()).toEqual({ ok: true, message: 'gstErr_saved' });
  expect(review()).toMatchObject({ awaitingSync: true, unsaved: [] });
  expect(written.mock.calls).toEqual([
    [shop.firmId, 5_000_000_100n],
    [shop.otherFirmId, 5_000_000_100n],
  ]);
  expect(turnoverForBand('upto_5cr', FIVE_CRORE_MINOR)).toBe(FIVE_CRORE_MINOR);

  act(() => {
    review().setItemHsn(shop.soap, '34 01');
    review().setFirmState(shop.firmId, '29');
  });
  service.review = { ...service.review, turnover_errors: [], turnover_band: 'upto_5cr' };
  await sync();
  expect(review()).toMatchObject({
    turnover: { value: 'upto_5cr' },
    items: [{ hsn: '3401', errors: [] }],
    dirty: true,
    unsaved: [shop.firmId, 'Soap'],
  });
  expect(review().firms[0]?.state).toBe('29');
});

test('a correction is validated while it is typed, and undoing a saved one is written, too', async () => {
  const { review, save, sync, soapRow } = await openReview();
  act(() => review().setFirmGstin(shop.firmId, '29aagcb7383j1z4'));
  expect(review().firms[0]).toMatchObject({ gstin: '29AAGCB7383J1Z4', problem: 'err_gstinStateMismatch' });
  expect(await save()).toEqual({ ok: false, message: 'gstErr_fixFirst' });
  act(() => review().setTab('item'));
  act(() => review().setItemHsn(shop.soap, '340'));
  expect(review()).toMatchObject({ invalid: true, items: [{ problem: 'itemError_hsn_invalid' }] });

  act(() => {
    review().setItemHsn(shop.soap, '3401');
    review().setItemTax(shop.soap, '');
  });
  expect(review().items[0]).toMatchObject({ warnings: ['non_gst'], taxLabel: 'NONE' });
  await save();
  expect(await soapRow()).toEqual({ hsn_sac: '3401', tax_group_id: null, gst_rate: '0' });
  act(() => review().setItemHsn(shop.soap, ''));
  await save();
  expect((await soapRow()).hsn_sac).toBe('');
  await sync();
  expect([review().dirty, review().firms[0]?.gstin]).toEqual([false, '29AAGCB7383J1Z4']);
});

test('an item with a single tax rate counts as taxed, although it has no tax group', async () => {
  const { review } = await openReview({ item: { ...soap, tax_id: null, tax_name: 'IGST@18%' } });
  act(() => review().setTab('item'));
  expect(review().items[0]).toMatchObject({ taxLabel: 'IGST@18%', warnings: [] });
  act(() => review().setItemTax(shop.soap, ''));
  expect(review().items[0]).toMatchObject({ taxLabel: 'NONE', warnings: ['non_gst'] });
});

test('a GSTIN is only removed after confirmation, and never one that another device has entered since', async () => {
  const { review, save, data } = await openReview();
  const stored = async () => (await data.db.get('SELECT gstin FROM firms WHERE id = ?', [shop.firmId])).gstin;
  const own = await stored();
  act(() => review().setFirmState(shop.firmId, '29'));
  expect(await save()).toEqual({ ok: true, message: 'gstErr_saved' });
  expect(await stored()).toBe(own);

  act(() => review().setFirmGstin(shop.firmId, '29ABCDE1234F1ZW'));
  expect(review().firms[0]?.gstinChange).toBe('added');
  await save();
  act(() => review().setFirmGstin(shop.firmId, ''));
  expect(await save()).toEqual({ ok: false });
  expect([review().asking, await stored()]).toEqual([true, '29ABCDE1234F1ZW']);
  expect(await act(() => review().save(true))).toEqual({ ok: true, message: 'gstErr_saved' });
  expect([review().asking, await stored()]).toEqual([false, null]);
});

test('changing an option runs the check again and keeps the corrections, which a read-only role cannot save', async () => {
  const { review, save, service } = await openReview({ role: 'accountant' });
  act(() => review().turnover.set('upto_5cr'));
  act(() => review().setUnitsAsOthers(false));
  await waitFor(() => expect(service.asked.at(-1)).toMatchObject({ units_as_others: false, empty_state_intra: true }));
  expect(await save()).toEqual({ ok: false, message: 'gstErr_noPermission' });
  act(() => review().discard());
  expect(review()).toMatchObject({ dirty: false, turnover: { value: '', errors: ['turnover_empty'] } });
});

test.each([
  [{ online: false }, { offline: true }],
  [{ from: '2026-02-30' }, { dated: false }],
  [{ role: 'biller' }, { allowed: false }],
])('without an answer the review tells why: %j', async (setting, reason) => {
  const { review, service } = await openReview(setting);
  expect([review(), service.asked]).toMatchObject([reason, []]);
});

test('bills with an outdated GSTIN replace the tick of their group, but are no errors that stop the file', async () => {
  const desk = await openReportDesk();
  const bill = { id: 'a', kind: 'sale', number: 'INV1', party_name: 'Asha', pos: '27', errors: [] };
  const ticked = async (warnings: readonly string[]) => {
    desk.service.review = { invoices: [{ ...bill, warnings }] };
    const target = { from: may.from, to: may.to, firmId: null };
    const { result, unmount } = renderHook(() => useGstErrorsBar(target), { wrapper: desk.wrapper });
    await act(async () => result.current.refresh());
    await waitFor(() => expect(result.current.loading).toBe(false));
    const { chips, total } = result.current;
    unmount();
    return [total, ...chips.flatMap(({ tab, ok }) => (ok ? tab : []))];
  };
  const all = [0, 'business', 'item', 'party', 'invoice'];
  expect(await ticked(['non_gst'])).toEqual(all);
  expect(await ticked(['gstin_outdated'])).toEqual(all.slice(0, -1));
  expect(await ticked(['gstin_not_of_bill'])).toEqual(all.slice(0, -1));
});

test('the address of a review', () => {
  expect(gstErrorsPath({ to: '2026-05-31', from: '2026-05-01', firm_id: '', view: 'sale' }, 'item')).toBe(
    '/reports/gst-errors?from=2026-05-01&to=2026-05-31&tab=item',
  );
});
