// Measures the view models of the Parties tab, of a busy party's page and of the points list, compared with the queries
// that they run.
import { usePermissions } from '@/core/company/permissions';
import { openTestScope } from '@/core/company/testing';
import type { SqlValue } from '@/data/store/database';
import { addSetting, shop } from '@/data/testing/company';
import { Loyalty } from '@/domain/parties/loyalty';
import { usePartyDetail } from '@/features/parties/detail/usePartyDetail';
import { usePartyTransactions } from '@/features/parties/detail/usePartyTransactions';
import { usePartiesHub } from '@/features/parties/list/usePartiesHub';
import { useLoyaltyPage } from '@/features/parties/loyalty/useLoyaltyPage';
import { usePartySettings } from '@/features/parties/partySettings';
import { busy, openLargeCompany } from './largeCompany';
import { measure } from './measure';
import { closeModelWindow, mountModel } from './mountModel';

const db = await openLargeCompany();
await addSetting(db, 'loyalty.enabled', true);
// Gives each of the 5,000 copied parties eight entries, one a month from January to August 2025.
// The fourth and eighth redeem 700 and the others earn 500. Entries 1 and 5 expire on 2025-12-01;
// for the rest the `CASE` has no branch and gives NULL. The month is built as '0' and one digit,
// so this pattern cannot go past nine entries.
await db.execute(
  `WITH RECURSIVE eight(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM eight WHERE n < 8)
    INSERT INTO ps_data__loyalty_ledger (id, data) SELECT p.id || n, json_object('company_id', ?, 'party_id', p.id,
      'kind', CASE n % 4 WHEN 0 THEN 'redeem' ELSE 'earn' END, 'points_c', CASE n % 4 WHEN 0 THEN -700 ELSE 500 END,
      'entry_date', '2025-0' || n || '-15', 'expires_at', CASE n % 4 WHEN 1 THEN '2025-12-01' END)
    FROM parties p, eight WHERE p.id LIKE 'aa%'`,
  [shop.companyId],
);

/**
 * Keeps the real method, bound to its database, for the replacement below and for the baselines. A
 * baseline that went through the replacement would add its own queries to the list it is
 * replaying.
 */
const getAll = db.getAll.bind(db);
let queries: [sql: string, params?: readonly SqlValue[]][] = [];
db.getAll = (...query) => {
  queries.push(query);
  return getAll(...query);
};

const { wrapper } = await openTestScope({ db });

const mount = <Model>(useModel: () => Model) => mountModel(wrapper, useModel);

/**
 * Each opening empties `queries` and fills it again. `measure` runs the baseline straight after
 * the work, so the baseline repeats the queries of the opening just timed. After the last run the
 * list still holds one opening, which the two counts describe.
 */
async function measureOpening<Model>(name: string, useModel: () => Model, shows: (model: Model) => boolean) {
  async function open() {
    queries = [];
    const screen = mount(useModel);
    await screen.until(shows);
    screen.close();
  }
  await measure(`opening ${name}`, open, () => Promise.all(queries.map((query) => getAll(...query))), { runs: 9 });
  const different = new Set(queries.map((query) => JSON.stringify(query))).size;
  console.log(`  ${queries.length} queries, ${different} different`);
}

// While a company is open, the app keeps the queries of these models running on every page.
const shell = mount(() => [usePartySettings(), usePermissions()] as const);
// Waits for the settings first, so that loading them does not fall into the first opening.
await shell.until(([settings]) => settings.loaded);

/**
 * Defined once outside the hook, so every drawing passes the same function.
 */
const navigate = () => {};
const useHub = () => usePartiesHub({ navigate });
const hubIsRead = (hub: ReturnType<typeof useHub>) => !hub.isLoading && hub.totals.known;
await measureOpening('the Parties tab', useHub, hubIsRead);
await measureOpening(
  "a busy party's page",
  () => [usePartyDetail(busy.partyId), usePartyTransactions(busy.partyId)],
  (models) => models.every(({ isLoading }) => !isLoading),
);
await measureOpening('40,000 point entries', useLoyaltyPage, (page) => !page.isLoading && page.cards.known);

const hub = mount(useHub);
await hub.until(hubIsRead);
/**
 * Both starting values are taken once the list is loaded. The search then shows as a smaller
 * total, and the drawings are counted from here.
 */
const [all, drawingsBefore] = [hub.model().total, hub.drawings()];
queries = [];
hub.model().setSearch('Mohan');
// A smaller total alone is not enough: the first row must be loaded and match as well. Every tenth
// copied party is a Mohan.
await hub.until(({ total, rowAt }) => total < all && rowAt(0)?.name.startsWith('Mohan') === true);
console.log(`a key in the parties search: ${queries.length} queries, ${hub.drawings() - drawingsBefore} drawings`);
hub.close();

const points = mount(useLoyaltyPage);
await points.until((page) => !page.isLoading && page.cards.known);
/**
 * Keeps the original function so that it can be put back. The counter sees only calls that look up
 * `available` on the shared `Loyalty` object at the time of the call.
 */
const { available } = Loyalty;
let computations = 0;
const countedAvailable: typeof available = (...args) => {
  computations += 1;
  return available(...args);
};
Object.assign(Loyalty, { available: countedAvailable });
// Row 2000 is null until its part of the list is loaded, which is what the next line waits for.
points.model().onVisible(2000);
await points.until((page) => page.rowAt(2000) !== null);
points.model().setSearch('Mohan');
await points.until((page) => page.total < all && page.rowAt(0) !== null);
console.log(`a scroll and a key in the points list: availability worked out ${computations} times`);
Object.assign(Loyalty, { available });
points.close();

// The models close before the database they read, and the window goes last because React still
// needs it to unmount.
shell.close();
await db.close();
await closeModelWindow();
