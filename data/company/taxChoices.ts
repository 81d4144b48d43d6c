import { TaxComponentKind } from '@/domain/gst/gstTerms';
import { type Decimal, sum } from '@/domain/money/decimal';
import { memberOf } from '@/domain/shared/memberOf';
import type { TaxComponent } from '../documents/invoiceLine';
import type { Row } from '../store/database';
import { bool, num, text } from '../store/rowReaders';
import { type SqlQuery, sql } from '../store/sql';

/** A tax that can be chosen for an item or a document line: a tax group or a single rate. */
export interface TaxChoice {
  readonly kind: 'group' | 'rate';
  readonly id: string;
  readonly name: string;
  /** Built in, not added by a user. */
  readonly system: boolean;
  readonly exempt: boolean;
  readonly parts: readonly TaxComponent[];
  readonly cessRate: Decimal;
}

/**
 * Joins the live rates of tax group `g`. Uses IN because, offline, two devices may each have added the same rate to a
 * group: a plain join would charge it twice.
 */
export const memberRatesSql = `tax_rates r ON r.deleted_at IS NULL
  AND r.id IN (SELECT m.rate_id FROM tax_group_members m WHERE m.group_id = g.id AND m.deleted_at IS NULL)`;

export function taxChoicesQuery(companyId: string): SqlQuery {
  const groups = {
    sql: `SELECT 'group' AS kind, g.id, g.name, g.is_system, g.exempt, g.created_at, r.component, r.percent, r.name AS rate_name
      FROM tax_groups g LEFT JOIN ${memberRatesSql} WHERE g.deleted_at IS NULL AND g.company_id = `,
    params: [],
  };
  return sql`${groups}${companyId} UNION ALL
    SELECT 'rate', id, name, is_system, component = 'exempt', created_at, component, percent, name FROM tax_rates
    WHERE company_id = ${companyId} AND deleted_at IS NULL AND component IN ('igst', 'other', 'exempt')`;
}

/**
 * Lists the built-in taxes first, by rate, then the exempt ones, then the taxes that the company has added, the oldest
 * first.
 */
export function mapTaxChoices(rows: readonly Row[]): TaxChoice[] {
  const byId = new Map<string, Row[]>();
  for (const row of rows) byId.set(text(row, 'id'), [...(byId.get(text(row, 'id')) ?? []), row]);
  return [...byId.values()]
    .map(choiceOf)
    .sort(
      (a, b) =>
        a.tier - b.tier ||
        (a.tier === 0 &&
          (a.gstRate.cmp(b.gstRate) || Number(a.choice.kind === 'group') - Number(b.choice.kind === 'group'))) ||
        a.createdAt.localeCompare(b.createdAt) ||
        a.choice.name.localeCompare(b.choice.name),
    )
    .map(({ choice }) => choice);
}

function choiceOf(rows: readonly Row[]) {
  const [first = {}] = rows;
  const rated = rows.map((row) => ({
    component: text(row, 'component'),
    rate: num(row, 'percent'),
    name: text(row, 'rate_name'),
  }));
  const choice: TaxChoice = {
    kind: first.kind === 'rate' ? 'rate' : 'group',
    id: text(first, 'id'),
    name: text(first, 'name'),
    system: bool(first, 'is_system'),
    exempt: bool(first, 'exempt'),
    parts: rated.flatMap(({ component, rate, name }) => {
      const kind = memberOf(TaxComponentKind, component);
      return kind ? [{ kind, rate, ...(kind === 'other' && { name }) }] : [];
    }),
    cessRate: sum(rated.filter(({ component }) => component === 'cess').map(({ rate }) => rate)),
  };
  return {
    choice,
    tier: choice.exempt ? 1 : choice.system ? 0 : 2,
    gstRate: sum(choice.parts.filter(({ kind }) => kind !== 'other').map(({ rate }) => rate)),
    createdAt: text(first, 'created_at'),
  };
}
