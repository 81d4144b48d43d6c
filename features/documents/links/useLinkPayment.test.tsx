import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import { documentInput, line, paymentInput } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { zero } from '@/domain/money/decimal';
import { type LinkPaymentArgs, useLinkPayment } from './useLinkPayment';

type Scope = Awaited<ReturnType<typeof openTestScope>>['data'];

/** A new sale of 1,100 with 100 received. Its party is also a supplier, with open purchases of 600 and (newer) 700. */
async function openLinks(
  changes: Partial<LinkPaymentArgs> = {},
  before = async (_: Scope): Promise<unknown> => null,
  offered = 2,
) {
  const { data, wrapper } = await openTestScope();
  const buy = async (unitPrice: string, docDate: string) => {
    const lines = [line('plain', '1', { unitPrice, gstRate: zero })];
    const input = documentInput('purchase', { partyId: shop.trader, docDate, lines, supplierBillNo: `R-${docDate}` });
    return (await data.finalizer.finalizeNew(input)).invoiceId;
  };
  const newer = await buy('700', '2025-06-20');
  const older = await buy('600', '2025-06-10');
  await before(data);
  const onDone = vi.fn();
  const args: LinkPaymentArgs = {
    enabled: true,
    billId: null,
    isNew: true,
    docType: 'sale',
    partyId: shop.trader,
    partyName: 'Ravi',
    firmId: shop.firmId,
    totalMinor: 110_000n,
    onBillMinor: 10_000n,
    paymentLinkedMinor: 0n,
    links: [{ invoiceId: newer, amountMinor: '25000' }],
    onDone,
    ...changes,
  };
  const { result } = renderHook(() => useLinkPayment(args), { wrapper });
  expect(result.current.rows).toEqual([]);
  act(() => result.current.start());
  await waitFor(() => expect(result.current).toMatchObject({ isLoading: false, rows: { length: offered } }));
  return { result, older, newer, onDone, typed: () => result.current.rows.map(({ linkedText }) => linkedText) };
}

test('the oldest bills are filled first, even if the search hides them, and the amounts are returned in paise', async () => {
  const { result, older, newer, onDone, typed } = await openLinks();
  expect(typed()).toEqual(['', '250.00']);
  act(() => result.current.setSearch(' 700.0'));
  act(() => result.current.auto());
  expect(result.current.rows).toMatchObject([
    { ref: 'R-2025-06-20', linkedText: '400.00', available: { value: '300.00' } },
  ]);
  act(() => void result.current.done());
  expect(result.current.open).toBe(false);
  expect(onDone).toHaveBeenCalledWith([
    { invoiceId: older, amountMinor: '60000' },
    { invoiceId: newer, amountMinor: '40000' },
  ]);
});

test('a bill that is unticked by mistake gets its amount back when it is ticked again', async () => {
  const { result, newer, older, typed } = await openLinks();
  for (const bill of [newer, older, older, newer]) act(() => result.current.toggle(bill));
  expect(typed()).toEqual(['', '250.00']);
  // If another bill is unticked as well, more is left to link. A bill that is ticked again then gets as much as it can
  // take.
  for (const bill of [older, newer, older, newer]) act(() => result.current.toggle(bill));
  expect(typed()).toEqual(['', '700.00']);
});

test('what an unlinked payment has already paid is not filled in automatically', async () => {
  const paid = paymentInput(90_000n, { kind: 'out', partyId: shop.trader });
  const { result, typed } = await openLinks({ links: [] }, (data) => data.finalizer.finalizePayment(paid));
  act(() => result.current.auto());
  expect(typed()).toEqual(['400.00', '']);
});

test('only the part of a return that was not refunded can be linked', async () => {
  const partyId = shop.customer;
  const { result } = await openLinks(
    { partyId, links: [] },
    async ({ finalizer }) => {
      await finalizer.finalizeNew(documentInput('credit_note'));
      await finalizer.finalizePayment(paymentInput(10_000n, { kind: 'out' }));
    },
    1,
  );
  expect(result.current.rows).toMatchObject([{ available: { value: '18.00' } }]);
});

test('a ticked bill gets the amount that is left to link, if any', async () => {
  const { result, older, newer, typed } = await openLinks({ paymentLinkedMinor: 50_000n, links: [] });
  act(() => result.current.toggle(older));
  act(() => result.current.toggle(newer));
  expect(typed()).toEqual(['500.00', '']);
  act(() => result.current.toggle(older));
  expect(result.current.remaining.value).toBe('500.00');
});

test('wrong amounts are marked, and cannot be confirmed', async () => {
  const { result, older, onDone } = await openLinks();
  const errorsOf = (text: string) => {
    act(() => result.current.setAmount(older, text));
    return [result.current.rows[0]?.error, result.current.error];
  };
  expect(errorsOf('599.')).toEqual([null, null]);
  expect(errorsOf('.5')).toEqual([null, null]);
  for (const text of ['', '0.00', '-5']) expect(errorsOf(text)).toEqual(['link_err_amount', 'link_err_fixRows']);
  for (const text of ['1.234', '5,99', 'abc'])
    expect(errorsOf(text)).toEqual(['err_numberInvalid', 'link_err_fixRows']);
  expect(errorsOf('600.01')).toEqual(['link_err_overAvailable', 'link_err_fixRows']);
  expect(errorsOf('1,250.5')).toEqual(['link_err_overAvailable', 'link_err_overLinked']);
  expect(result.current.done()).toBe(false);
  expect(onDone).not.toHaveBeenCalled();
});
