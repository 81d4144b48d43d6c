/*
 * Times three parts of the payment screens: a key press in the editor, the queries behind the
 * payment form, and a search in the payments list. The editor part is plain computation on made-up
 * bills and compares two list lengths. The other two share one large company. For the search,
 * `db.getAll` is replaced by a version that records each query, so that the baseline can repeat
 * the same queries without the view model. The last step prints how many queries a search that
 * differs only by a blank causes.
 */
import { openTestScope } from '@/core/company/testing';
import { type OpenBillRow, openBillsQuery } from '@/data/payments/allocations';
import { partyAccountQuery } from '@/data/payments/partyAccount';
import { shop } from '@/data/testing/company';
import { summarizePayment } from '@/features/payments/editor/paymentAmounts';
import { paymentChanged } from '@/features/payments/editor/paymentSession';
import { blankPayment } from '@/features/payments/editor/paymentState';
import { reducePayment } from '@/features/payments/editor/reducePayment';
import { validatePayment } from '@/features/payments/editor/validatePayment';
import { usePaymentsList } from '@/features/payments/list/usePaymentsList';
import { addDays } from '@/features/shared/lists/periods';
import { busy, openLargeCompany } from './largeCompany';
import { measure } from './measure';
import { closeModelWindow, mountModel } from './mountModel';

const baseline = blankPayment({ branchId: 'main', firmId: 'firm', partyId: 'asha', today: '2025-12-26' });

/**
 * Returns the work that the payment editor does after a key press, before the screen is drawn again. The typed amount
 * settles nearly all of the `count` open bills.
 */
function keyPressAmong(count: number) {
  // Built once, outside the returned function, so that making the bills is not timed. The dates
  // advance by one day for every three bills.
  const bills = Array.from(
    { length: count },
    (_, n): OpenBillRow => ({
      invoiceId: `bill-${n}`,
      docType: 'sale',
      number: `B-${n}`,
      docDate: addDays('2023-04-01', Math.floor(n / 3)),
      dueDate: null,
      grandTotalMinor: 11800n,
      openMinor: 11800n,
      linkedHereMinor: 0n,
    }),
  );
  return () => {
    // Starts from the untouched `baseline` each time, so no run builds on the state of the one
    // before. The amount is 117 for each bill, just under the 118.00 that each has open.
    const state = reducePayment(baseline, { type: 'setAmount', value: `${count * 117}`, bills });
    return [summarizePayment(state, bills), validatePayment(state, bills), paymentChanged({ state, baseline })];
  };
}

// With 1,000 open bills, a key press should take at most 15 times as long as with 100.
await measure('a key in a payment with 1,000 open bills, beside 100', keyPressAmong(1000), keyPressAmong(100), {
  runs: 101,
  warmUp: 20,
});

const db = await openLargeCompany();
const getAll = db.getAll.bind(db);
const form = [
  partyAccountQuery(busy.partyId),
  openBillsQuery(busy.companyId, busy.partyId, null, 'in', shop.firmId),
] as const;
// The baseline adds up the bills of the same party, so both sides depend on how many bills that
// party has.
await measure(
  'the payment form of a party with 500 bills, beside the sum of its bills',
  () => Promise.all(form.map(({ sql, params }) => getAll(sql, params))),
  () => getAll('SELECT SUM(grand_total_minor) FROM invoices WHERE party_id = ?', [busy.partyId]),
);
let queries: Parameters<typeof getAll>[] = [];
// Replaced before the scope is opened, so the list's queries are recorded. The baseline calls the
// bound `getAll` and leaves the record alone.
db.getAll = (...query) => {
  queries.push(query);
  return getAll(...query);
};
const list = mountModel((await openTestScope({ db })).wrapper, usePaymentsList);
await list.until(({ isLoading }) => !isLoading);
list.model().setPeriod('all');
// Rows and totals are awaited separately, since either may arrive first.
await list.until(({ total, totals }) => total > 0 && totals.count > 0);

let keys = 0;
async function searchKey() {
  // Alternates between two texts so that every run really changes the search; setting the same
  // text again would be no key press.
  const search = keys++ % 2 === 0 ? 'Mohan' : 'Moha';
  queries = [];
  list.model().setSearch(search);
  // Checks the filter as well as `isFetching`. Right after the key, the model may still show the
  // old search with nothing loading, and the wait would end too early.
  await list.until(({ filter, isFetching }) => filter.search === search && !isFetching);
}
await measure('a key in the search of 60,000 payments', searchKey, () =>
  Promise.all(queries.map((one) => getAll(...one))),
);
console.log(`  ${queries.length} queries`);

queries = [];
const padded = `${list.model().filter.search} `;
list.model().setSearch(padded);
list.model().setVisibleRange(150);
// Waits only for the filter to take up the padded text, because there may be no query to wait for.
await list.until(({ filter }) => filter.search === padded);
console.log(`a blank after the search, and a scroll inside the window: ${queries.length} queries`);
list.close();
await db.close();
await closeModelWindow();
