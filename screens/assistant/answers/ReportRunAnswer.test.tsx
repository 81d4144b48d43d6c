/*
 * Tests report answers from the proposed question to the card on the screen, with a fake report
 * service and the test shop's database. `openReports` opens the shop, `ask` proposes one card for
 * each set of arguments, and `cardShows` waits for its text. A report without a reply in the fake
 * service counts as offline, which is how the saved copies in `report_cache` come into play. The
 * dates depend on the clock that `openAnswers` sets to 10 February 2026.
 */
import { screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { type ReportParams, toReportResult } from '@/core/api/reports';
import { spokenSummary } from '@/core/assistant/cards';
import { reply, type SentCall } from '@/core/testing';
import { addRow, shop } from '@/data/testing/company';
import { reportCacheKey, reportQueryKey } from '@/features/reports/run/storedCopy';
import { cardShows, openAnswers, press } from './testing';

/**
 * The range that `period: 'month'` gives on the test date. Tests that store a result beforehand
 * need exactly these dates, because they are part of the cache key.
 */
const february = { from: '2026-02-01', to: '2026-02-28' };
const sales = { report: 'sale', period: 'month' };
const call = (report: string) => `POST /v1/companies/shop/reports/${report}`;
const paramsOf = ({ body }: SentCall) => (body as { params: ReportParams }).params;

/**
 * Builds the body of a report response. Each figure becomes one money entry of the summary: `{
 * total: '900.00' }` gives `[{ id: 'total', type: 'money', value: '900.00' }]`. `total_rows` is
 * independent of `rows`, so a test can claim that the report has more rows than were loaded.
 */
const page = (figures: Record<string, string>, { rows = [{}], total_rows = 1, own_only = false } = {}) => ({
  report_id: 'any',
  meta: { company_name: 'Test shop', generated_at: '', params: {}, own_only },
  summary: Object.entries(figures).map(([id, value]) => ({ id, type: 'money', value })),
  columns: [],
  rows,
  total_rows,
  offset: 0,
});

/**
 * Chooses the total by the start date of the request: 1 February gives 1500.00, and any other
 * start gives 1200.00. The balance is the same for both.
 */
const salesByMonth = (sent: SentCall) =>
  reply(200, page({ total: paramsOf(sent).from === february.from ? '1500.00' : '1200.00', balance: '40.00' }));

async function openReports(
  service: Record<string, (sent: SentCall) => ReturnType<typeof reply> | Promise<ReturnType<typeof reply>>> = {},
  role = 'owner',
) {
  const answers = await openAnswers({ role, service });
  return {
    ...answers,
    ask: (...calls: Record<string, unknown>[]) => answers.propose('report.run', ...calls),
    // Leaves out calls that are not for reports, such as the outcome that a card sends when it
    // ends.
    runs: () => answers.sent.filter((sent) => sent.call.includes('/reports/')),
    // Stores a result for offline use, under the key made from the report and its parameters. The
    // time is 17:05 on the day before the test date, which cards show as "09/02/2026, 05:05 PM".
    save: (report: string, params: ReportParams, json: string) =>
      answers.db.execute('INSERT INTO report_cache (id, cache_key, result, saved_at) VALUES (?, ?, ?, ?)', [
        'copy',
        reportCacheKey('shop', report, params),
        json,
        new Date(2026, 1, 9, 17, 5).toISOString(),
      ]),
  };
}

test('two periods are compared on the first card, and nothing is read aloud until both are loaded', async () => {
  // Holds back the reply for last month, so that the test can look at the moment when only the
  // first card has its figures.
  const lastMonth = Promise.withResolvers<void>();
  const { ask, cards, runs } = await openReports({
    [call('sale')]: async (sent) => {
      if (paramsOf(sent).from !== february.from) await lastMonth.promise;
      return salesByMonth(sent);
    },
  });
  ask(sales, { ...sales, period: 'last_month' });
  await cardShows(0, /1,500\.00/);
  // Undefined means that some card is not ready yet. The comparison needs both totals, so reading
  // earlier would leave it out: 1500 − 1200 = 300 more, and 300 / 1200 = 25%.
  expect(spokenSummary(cards())).toBeUndefined();
  lastMonth.resolve();
  await waitFor(() => expect(spokenSummary(cards())).toBeDefined());
  expect(cards().map(({ sentence }) => sentence)).toEqual([
    'Total: This month ₹1,500.00 vs Last month ₹1,200.00, ₹300.00 more (+25%). Sale report, This month: 01/02/2026 – 28/02/2026: Total minus returned goods ₹1,500.00',
    'Sale report, Last month: 01/01/2026 – 31/01/2026: Total minus returned goods ₹1,200.00',
  ]);
  expect(screen.getByTestId('assistant-card-0').contains(screen.getByTestId('assistant-compare-up'))).toBe(true);
  // One row is enough here, since the figures come from the summary. A ranking asks for many more
  // rows.
  expect(runs().map(({ body }) => body)).toMatchObject([{ limit: 1, offset: 0 }, { limit: 1 }]);
});

test('chips change the question, "View details" opens the report for it, and the next answer starts with the same figure', async () => {
  const { ask, navigate, outcomes, rows, memory, setOpen } = await openReports({ [call('sale')]: salesByMonth });
  ask(sales);
  await press('Period: This month');
  await press('Last month');
  await press('Any party');
  await press('Asha');
  await press('Number: All numbers');
  await press('Balance');
  // Closing removes the cards from the screen, and opening draws them anew. The changed figure
  // must therefore come from state that outlives the card component.
  setOpen(false);
  setOpen(true);
  await screen.findByTestId('assistant-main-balance');
  await press('View details');
  expect(navigate.mock.calls).toEqual([
    ['/reports/sale?period=last_month&from=2026-01-01&to=2026-01-31&party_id=asha'],
  ]);
  // The outcome carries the question as it was after the edits, not the one first proposed, and
  // the party goes back as text rather than as an id.
  const args = { report: 'sale', period: 'last_month', party: { text: 'Asha' }, ask: 'balance' };
  await waitFor(() => expect(outcomes).toMatchObject([{ outcome: 'edited', final_intents: [{ args }] }]));
  // One line for each habit, such as "period last_month 1", sorted by kind so that the comparison
  // doesn't depend on the order of writing.
  const habits = () => rows("SELECT kind || ' ' || key || ' ' || count AS habit FROM ai_habits ORDER BY kind");
  const learnt = ['ask sale:balance 1', 'party_pick asha 1', 'period last_month 1', 'report sale 1'].map((habit) => ({
    habit,
  }));
  await waitFor(async () => expect(await habits()).toEqual(learnt));

  // With learning off, the habit learnt earlier still picks the figure for the next card, but
  // viewing that card must not raise a count.
  await memory.savePreferences({ learningEnabled: false });
  ask(sales);
  await cardShows(0, 'Balance · your usual');
  await press('View details');
  await waitFor(() => expect(outcomes).toHaveLength(2));
  // Waits for one more write before the habits are read. Without a wait, the check could pass
  // before a wrongly recorded habit reaches the table.
  await memory.savePreferences({ learningEnabled: false });
  expect(await habits()).toEqual(learnt);
});

test('after a change to a report that needs a party, the card asks for one', async () => {
  // Only the sale report has a reply. The request for the party statement therefore fails, and
  // with no saved copy the card ends as offline.
  const { ask, runs, cards } = await openReports({ [call('sale')]: salesByMonth });
  ask(sales);
  await press(/^Report: /);
  await press(/^Party Statement$/i);
  await cardShows(0, 'Which party?');
  await press('Search');
  await press('Bina');
  await cardShows(0, 'This report needs internet — no saved result yet');
  // The request proves that the picked party reached the service, even though no result came back.
  expect(runs().map(paramsOf).at(-1)).toMatchObject({ party_id: 'bina' });
  await waitFor(() =>
    expect(cards()).toMatchObject([{ edited: true, reasons: ['missing_param'], endReason: 'offline', sentence: null }]),
  );
});

test('"this financial year" is the company’s own year, also if the question comes before the company is loaded', async () => {
  const { ask, db, runs } = await openReports();
  // A year that starts in January makes the expected range 01/01/2026 – 31/12/2026, which differs
  // from a year that starts in another month.
  await db.execute(`UPDATE ps_data__companies SET data = json_set(data, '$.fy_start_month', 1)`);
  const getAll = vi.mocked(db.getAll);
  const company = Promise.withResolvers<void>();
  // Holds reads of the company until the test releases them and lets other reads through. They go
  // through a transaction because `db.getAll` is now this mock and would call itself.
  getAll.mockImplementation(async (sql, params) => {
    if (sql.includes('FROM companies')) await company.promise;
    return db.writeTransaction((tx) => tx.getAll(sql, params));
  });
  ask({ ...sales, period: 'fy' });
  // An incomplete result is a call whose promise is still pending. Exactly one shows that the
  // question is already waiting for the company when the company is released.
  await waitFor(() => expect(getAll.mock.settledResults.filter(({ type }) => type === 'incomplete')).toHaveLength(1));
  company.resolve();
  await cardShows(0, 'This financial year: 01/01/2026 – 31/12/2026');
  // The list must hold a single request. A second one would mean that the card had first run the
  // report with a guessed year.
  await waitFor(() => expect(runs().map(paramsOf)).toEqual([{ from: '2026-01-01', to: '2026-12-31' }]));
});

// The first two rows test the age limit: a result that is 30,000 ms old is used again, and one
// millisecond more loads a new one. The other two show that a biller gets a loaded result only if
// it was limited to the user's own bills, however fresh it is.
test.each([
  ['owner', 30_000, false, /900\.00/],
  ['owner', 30_001, false, /1,500\.00/],
  ['biller', 0, true, /900\.00/],
  ['biller', 0, false, /1,500\.00/],
])(
  'the %s, with a report that was loaded %i ms ago (own bills only: %s), sees %s',
  async (role, age, own_only, figure) => {
    const { ask, queryClient } = await openReports({ [call('sale')]: salesByMonth }, role);
    const pages = [toReportResult(page({ total: '900.00' }, { own_only }))];
    // The data has the shape of a paged query, with a list of pages and their offsets. The faked
    // date stands still, so the age is exact to the millisecond.
    queryClient.setQueryData(
      reportQueryKey('shop', 'sale', february),
      { pages, pageParams: [0] },
      { updatedAt: Date.now() - age },
    );
    ask(sales);
    await cardShows(0, figure);
  },
);

test('a card stores its result as outdated: the report page can show it at first, but the next card loads it again', async () => {
  // Read again at each request, so a changed value shows whether the second card really loaded the
  // report or reused the first result.
  let total = 500;
  const { ask, queryClient } = await openReports({ [call('sale')]: () => reply(200, page({ total: `${total}` })) });
  ask(sales);
  await cardShows(0, /500\.00/);
  // An update time of 0 makes the result old by any age limit, while the data stays in the cache
  // for the report page to show.
  expect(queryClient.getQueryState(reportQueryKey('shop', 'sale', february))).toMatchObject({
    dataUpdatedAt: 0,
    data: { pageParams: [0] },
  });
  total = 750;
  ask(sales);
  await cardShows(0, /750\.00/);
});

/**
 * The JSON of a saved copy with a total of 900.00. `own_only` says whether the copy was limited to
 * the user's own bills.
 */
const copyOf = (own_only = false) => JSON.stringify(toReportResult(page({ total: '900.00' }, { own_only })));
const needsInternet = /^This report needs internet/;

// A copy helps only if its parameters match the question, its JSON can be parsed and the user may
// see it. The row for `gstr1` has extra parameters because they belong to that report's key. The
// cut-off JSON counts as no copy, and a biller is refused a copy that covers other people's bills.
test.each([
  ['owner', 'sale', february, copyOf(), /offline — showing the report as of 09\/02\/2026, 05:05 PM/],
  [
    'owner',
    'gstr1',
    { ...february, remove_einvoice: '1', view: 'summary', firm_id: 'firm' },
    copyOf(),
    /You are offline/,
  ],
  ['owner', 'sale', february, '{"rows": [', needsInternet],
  ['biller', 'sale', february, copyOf(), needsInternet],
  ['biller', 'sale', february, copyOf(true), /900\.00/],
])('offline, the %s asks for %s with a copy saved for %j', async (role, report, params, json, text) => {
  const { ask, save } = await openReports({}, role);
  await save(report, params, json);
  ask({ report, period: 'month' });
  await cardShows(0, text);
});

test('an answer from a saved copy says so aloud, and a ranking says how many rows it is based on', async () => {
  const { ask, save, cards } = await openReports();
  // The copy holds 2 rows of a report with 300. Offline the others can't be loaded, so the ranking
  // must admit that it checked only 2.
  const rows = ['5', '70'].map((total, at) => ({ number: `INV-${at}`, total }));
  await save('sale', february, JSON.stringify(toReportResult(page({ total: '900.00' }, { rows, total_rows: 300 }))));
  ask(sales, { ...sales, top: { by: 'total' } });
  await cardShows(1, /^Most · .* \(only the first 2 rows were checked\)$/);
  await waitFor(() =>
    expect(cards()[0]?.sentence).toMatch(/Total minus returned goods ₹900\.00\. You are offline .* 09\/02\/2026/),
  );
});

test('for a report that the user may not open, the card offers no parties', async () => {
  const { ask, addParty } = await openReports({}, 'biller');
  // Two parties match "muthu", which would otherwise be a reason to ask which one is meant. The
  // second question lacks a party that its report needs. Neither may lead to a list of names when
  // the report itself is refused.
  for (const name of ['Muthu Stores', 'Muthu Traders']) await addParty({ name });
  ask(
    { report: 'purchase', period: 'month', party: { text: 'muthu' } },
    { report: 'party_statement', period: 'month' },
  );
  for (const index of [0, 1]) await cardShows(index, "You can't open this report");
  expect(screen.queryByText(/Muthu|Any party|Search/)).toBeNull();
});

test('the top three come from as many rows as can be loaded, and a ranking by cost needs the permission to see costs', async () => {
  const rows = ['5', '70', '9', '1'].map((value, at) => ({ item_name: `Item ${at}`, purchase_price: value }));
  // Fills the page up to 1,000 rows (4 + 996), while the report claims 1,850. The zero prices
  // can't enter the top three, which are 70, 9 and 5: items 1, 2 and 0.
  rows.push(...Array.from({ length: 996 }, () => ({ item_name: 'Free', purchase_price: '0' })));
  const service = () => ({
    [call('stock_summary')]: () => reply(200, page({ qty: '3', value: '70.00' }, { rows, total_rows: 1850 })),
  });
  const dearest = { report: 'stock_summary', period: 'month', top: { by: 'purchase_price' } };
  const owner = await openReports(service());
  owner.ask(dearest);
  for (const text of ['Item 1 · ₹70.00', /^Most · .* · from the first 1,000 rows$/, '2. Item 2', '3. Item 0'])
    await cardShows(0, text);
  expect(owner.runs()).toMatchObject([{ body: { limit: 1000 } }]);

  // Opening a second shop first removes the owner's cards from the screen, so the checks below see
  // only the cards of this user.
  const keeper = await openReports(service());
  // This role may open stock reports but has no permission for costs. The card then falls back to
  // the quantity, 3, and must show 70.00 neither as a price nor as the stock value.
  await addRow(keeper.db, 'roles', { id: 'counter', name: 'Counter', permissions: '["reports.stock"]' });
  await addRow(keeper.db, 'company_members', {
    id: 'me',
    user_id: shop.userId,
    role: 'custom',
    custom_role_id: 'counter',
  });
  keeper.ask(dearest);
  await screen.findByTestId('assistant-main-qty');
  await waitFor(() => expect(keeper.cards()[0]?.sentence).toMatch(/ 3$/));
  expect(screen.queryByText(/70\.00/)).toBeNull();
});

// The sign of a balance gives its direction: -350.00 is shown as "₹350.00 to pay" and 90.00 as
// "₹90.00 to receive". Dropping the sign without these words would turn a debt into a claim.
test('a supplier to whom the shop owes money is not shown as owing the shop', async () => {
  const rows = [
    { party_name: 'Mills', balance: '-350.00' },
    { party_name: 'Asha', balance: '90.00' },
  ];
  const { ask } = await openReports({ [call('all_parties')]: () => reply(200, page({}, { rows, total_rows: 2 })) });
  ask({ report: 'all_parties', period: 'month', top: { by: 'balance' } });
  for (const text of ['Most · Balance', 'Asha · ₹90.00 to receive', '₹350.00 to pay']) await cardShows(0, text);
  ask({ report: 'all_parties', period: 'month', status: 'payable', top: { by: 'balance', order: 'asc' } });
  for (const text of ['Most · Balance', 'Mills · ₹350.00 to pay']) await cardShows(0, text);
});

// The service sends an empty party name for such sales, and the card must put a readable name in
// its place.
test('sales without a party have the same name in a ranking as in the report', async () => {
  const rows = [
    { party_name: '', sale: '900.00' },
    { party_name: 'Asha', sale: '90.00' },
  ];
  const { ask } = await openReports({ [call('party_totals')]: () => reply(200, page({}, { rows, total_rows: 2 })) });
  ask({ report: 'party_totals', period: 'month', top: { by: 'sale' } });
  for (const text of ['No party (cash sales) · ₹900.00', '2. Asha']) await cardShows(0, text);
});

// The last column is the number of requests. For the biller it is 0: the permission is checked
// before the report is requested, so the status 200 is never used.
test.each([
  ['owner', 404, "This report isn't available for your company", 'not_allowed', 1],
  ['owner', 422, /^The report can't run with these choices/, 'report_failed', 1],
  ['owner', 503, /^The server had a problem/, 'report_failed', 1],
  ['biller', 200, "You can't open this report", 'not_allowed', 0],
])('the %s, if the service answers with status %i, sees: %s', async (role, status, text, endReason, calls) => {
  const { ask, cards, runs } = await openReports({ [call('purchase')]: () => reply(status, {}) }, role);
  ask({ report: 'purchase', period: 'month' });
  await cardShows(0, text);
  await waitFor(() => expect(cards()).toMatchObject([{ endReason, sentence: null }]));
  expect(runs()).toHaveLength(calls);
});

test('an error while reading parties is not shown as "no match"; without the list of members, the card goes on', async () => {
  const { ask, breakReads, runs } = await openReports({ [call('sale')]: salesByMonth });
  // Makes reads of the parties fail until the returned function is called.
  const repairReads = breakReads('FROM parties');
  ask({ ...sales, party: { text: 'asha' } });
  await cardShows(0, /^Couldn't read it/);
  await press('Not this');
  repairReads();
  ask({ ...sales, user: { text: 'asha' } });
  await cardShows(0, /1,500\.00/);
  // The single request belongs to the second question, so the first one stopped when the parties
  // couldn't be read. The name given as a user was in the end looked up as a party.
  expect(runs().map(paramsOf)).toEqual([{ ...february, party_id: 'asha' }]);
});
