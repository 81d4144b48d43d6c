/*
 * Keeps a company's activity log in one table and serves it page by page over HTTP. An entry gets
 * its kind from its action when it is written, and its details are stored as JSON. Reading applies
 * two separate rights: one decides whose entries a member sees, the other whether cost prices are
 * removed from the details before they are sent.
 */
import { Hono } from 'hono';
import { Perm } from '@/domain/company/permissions';
import { pricedAtCost } from '@/domain/documents/docTypeSets';
import { wholeNumber } from '../http/wholeNumber';
import type { Store, StoredValue } from '../store/store';
import { requireMember } from '../team/membership';

/**
 * The id grows with each insert, so it gives both the order of the log and the position of a page.
 * The indexes therefore start with the company and end with the id, so a filtered page can be read
 * newest first without sorting.
 */
export const openActivity = (store: Store) =>
  store.migrate('activity', [
    `CREATE TABLE activity (
      id INTEGER PRIMARY KEY,
      company_id TEXT NOT NULL,
      at TEXT NOT NULL,
      user_id TEXT NOT NULL,
      kind TEXT NOT NULL,
      action TEXT NOT NULL,
      name TEXT NOT NULL,
      row_id TEXT NOT NULL,
      /** JSON, like the column "after". */
      before TEXT,
      after TEXT
    ) STRICT;
    CREATE INDEX activity_company ON activity (company_id, id);
    CREATE INDEX activity_row ON activity (company_id, row_id, id);`,
    `CREATE INDEX activity_person ON activity (company_id, user_id, id);
    CREATE INDEX activity_kind ON activity (company_id, kind, id);
    CREATE INDEX activity_person_kind ON activity (company_id, user_id, kind, id);`,
  ]);

type ActivityKind = 'item' | 'stock' | 'party' | 'setting' | 'team' | 'documents' | 'company';

/**
 * Maps the first part of an action's name, e.g. "item" of "item.update", to the log's filter that shows the action.
 * Other actions get the kind "company".
 */
const kindOf: Readonly<Record<string, ActivityKind>> = {
  item: 'item',
  category: 'item',
  unit: 'item',
  stock: 'stock',
  party: 'party',
  party_group: 'party',
  setting: 'setting',
  firm: 'setting',
  branch: 'setting',
  custom_field: 'setting',
  tax_rate: 'setting',
  tax_group: 'setting',
  member: 'team',
  role: 'team',
  sync: 'documents',
  transfer: 'documents',
  bank: 'documents',
  ledger: 'documents',
  stock_transfer: 'stock',
  device: 'setting',
};

export interface Activity {
  readonly companyId: string;
  readonly userId: string;
  /** What happened to what, e.g. "item.update". The app turns it into a sentence. */
  readonly action: string;
  /**
   * Stored in the column "name", and sent to the app as "table" again.
   */
  readonly table: string;
  readonly rowId: string;
  readonly before?: object | null;
  readonly after?: object | null;
}

/**
 * The kind is stored with the entry, so a change to the map above affects new entries only.
 */
export function recordActivity(store: Store, { companyId, userId, action, table, rowId, before, after }: Activity) {
  // "stock_transfer.delete" gives "stock", while "company.create" is not in the map and falls back
  // to "company".
  const kind = kindOf[action.split('.')[0] ?? ''] ?? 'company';
  const sql = `INSERT INTO activity (company_id, at, user_id, kind, action, name, row_id, before, after)
    VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)`;
  const text = (payload?: object | null) => (payload ? JSON.stringify(payload) : null);
  const now = new Date().toISOString();
  store.run(sql, companyId, now, userId, kind, action, table, rowId, text(before), text(after));
}

interface ActivityRow {
  readonly id: number;
  readonly at: string;
  readonly user_id: string;
  /**
   * Null if the join finds no user for the entry.
   */
  readonly user_name: string | null;
  readonly action: string;
  readonly name: string;
  readonly row_id: string;
  readonly before: string | null;
  readonly after: string | null;
}

const maxLimit = 200;

export function activityRoutes(store: Store) {
  const app = new Hono();

  app.get('/companies/:company/activity', requireMember(store), (c) => {
    const { companyId, userId, permissions } = c.var.member;
    const { user_id: person, row_id: rowId, kind, before, limit } = c.req.query();
    // Members without the right to the whole log get their own id here, whatever user they ask
    // for.
    const personId = permissions.has(Perm.activityViewAll) ? person : userId;
    // A missing limit gives 50, 0 gives 1, and 500 gives 200.
    const wanted = Math.min(Math.max(wholeNumber(limit, 50), 1), maxLimit);
    // The SQL parts are fixed text, and the request's values are bound separately. Filters with a
    // missing or empty value are dropped below. A position without leading digits is cast to 0,
    // which gives an empty page.
    const filters: readonly (readonly [string, StoredValue | undefined])[] = [
      ['activity.user_id = ?', personId],
      ['row_id = ?', rowId],
      ['kind = ?', kind === 'all' ? undefined : kind],
      ['activity.id < CAST(? AS INTEGER)', before],
    ];
    const used = filters.flatMap(([sql, value]) => (value ? [{ sql, value }] : []));
    // Forces the index by record: a record has few entries, while one person may have made most of the log. SQLite
    // cannot know that, and might choose the index by person.
    const index = rowId ? 'INDEXED BY activity_row' : '';
    const sql = `SELECT activity.*, users.name AS user_name FROM activity ${index}
      LEFT JOIN users ON users.id = activity.user_id
      WHERE company_id = ? ${used.map((filter) => `AND ${filter.sql}`).join(' ')}
      ORDER BY activity.id DESC LIMIT ?`;
    // Reads one row more than wanted, to learn whether another page follows. With a limit of 2 and
    // three entries, the third is cut off and the second's id becomes the next position. The next
    // page starts below that id, so new entries do not shift it.
    const rows = store.all<ActivityRow>(sql, companyId, ...used.map(({ value }) => value), wanted + 1);
    const page = rows.slice(0, wanted);
    return c.json({
      items: page.map((row) => wireEntry(row, permissions.has(Perm.costView))),
      next_before: rows.length > wanted ? `${page.at(-1)?.id}` : null,
    });
  });

  return app;
}

interface LoggedDetails {
  readonly changes?: Readonly<Record<string, unknown>>;
  readonly document?: { readonly type: string; readonly amount_minor?: number };
}

/**
 * Removes purchase prices, and the amounts of purchases, for members who may not see costs. This applies to their own
 * entries as well.
 */
function withoutCosts({ changes, document, ...after }: LoggedDetails) {
  // Takes the cost prices out and keeps the other changes. If nothing else changed, an empty
  // object remains, so the entry still counts as an update.
  const { purchase_price, opening_price, ...shown } = changes ?? {};
  const { amount_minor, ...bought } = document ?? {};
  return {
    ...after,
    ...(changes && { changes: shown }),
    ...(document && { document: pricedAtCost(document.type) ? bought : document }),
  };
}

/**
 * Details are parsed here because the table holds them as text; null stays null. The id is sent as
 * a string, like the position of the next page.
 */
const wireEntry = (
  { id, at, user_id, user_name, action, name, row_id, before, after }: ActivityRow,
  costs: boolean,
) => ({
  id: `${id}`,
  at,
  user_id,
  user_name: user_name ?? '',
  action,
  table: name,
  row_id,
  before: before && JSON.parse(before),
  after: after && (costs ? JSON.parse(after) : withoutCosts(JSON.parse(after))),
});
