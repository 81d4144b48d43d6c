import { mapMeta, type RowMeta } from '../store/clock';
import type { Row } from '../store/database';
import { jsonList, readJson } from '../store/jsonText';
import { int, minor, str, text } from '../store/rowReaders';
import { phoneDigitsSql, phonePattern, searchPattern } from '../store/search';
import { joinSql, raw, type SqlQuery, sql } from '../store/sql';
import { mapRowWindow, type RowWindow, windowSize } from '../store/window';
import { type PartyAddress, toAddress } from './partyAddress';
import { PARTY_BALANCE_SQL } from './partyBalance';

export interface Party extends RowMeta {
  readonly kind: string;
  readonly name: string;
  readonly phone: string;
  readonly email: string;
  readonly gstin: string | null;
  readonly gstType: string;
  readonly stateCode: string | null;
  readonly groupId: string | null;
  readonly billingAddress: PartyAddress | null;
  readonly shippingAddresses: readonly PartyAddress[];
  readonly creditDays: number;
  /** Null means no limit. */
  readonly creditLimitMinor: bigint | null;
  readonly isActive: boolean;
  readonly notes: string;
}

export interface PartyListRow extends Party {
  /** Null if the party has no group, or a deleted one. */
  readonly groupName: string | null;
  /** Positive if the party owes the shop, negative if the shop owes the party. */
  readonly balanceMinor: bigint;
}

export interface PartyFilter {
  readonly companyId: string;
  /** Only the party with this id. */
  readonly id?: string | null;
  /** Absent means "active". */
  readonly status?: 'active' | 'inactive' | 'all' | null;
  /** "customer" or "supplier". A party that is both matches either. */
  readonly kind?: string | null;
  /** An empty text finds parties without a group. */
  readonly groupId?: string | null;
  readonly search?: string | null;
  /** Matches the whole name. Ignores case. */
  readonly name?: string | null;
  /** Absent means "name". */
  readonly sort?: 'name' | 'balanceDesc' | 'balanceAsc' | 'recent' | null;
  /** Lists parties of this kind first. */
  readonly prefer?: 'customer' | 'supplier' | null;
  /** Only parties with an open document of this type that can be converted to a bill, e.g. "sale_order". */
  readonly billable?: string | null;
  readonly limit?: number;
  readonly offset?: number;
}

export interface PartyTotals {
  readonly toReceiveMinor: bigint;
  readonly toPayMinor: bigint;
}

const kindIs = (kind: string) => sql`p.kind IN (${kind}, 'both')`;
const active = raw('(p.is_active = 1 OR p.is_active IS NULL)');

const hasOpen = (docType: string) => sql`EXISTS (SELECT 1 FROM invoices i
  WHERE i.party_id = p.id AND i.doc_type = ${docType} AND i.status = 'finalized' AND i.deleted_at IS NULL
    AND NOT EXISTS (SELECT 1 FROM document_links l WHERE l.source_id = i.id AND l.closes = 1))`;

function where({ companyId, id, status, kind, groupId, search, name, billable }: PartyFilter): SqlQuery {
  const conditions = [sql`p.company_id = ${companyId} AND p.deleted_at IS NULL`];
  if (id) conditions.push(sql`p.id = ${id}`);
  if ((status ?? 'active') === 'active') conditions.push(active);
  if (status === 'inactive') conditions.push(raw('p.is_active = 0'));
  if (kind === 'customer' || kind === 'supplier') conditions.push(kindIs(kind));
  if (groupId === '') conditions.push(raw('p.group_id IS NULL'));
  else if (groupId) conditions.push(sql`p.group_id = ${groupId}`);
  if (name) conditions.push(sql`p.name = ${name} COLLATE NOCASE`);
  if (billable) conditions.push(hasOpen(billable));
  const searchCondition = partySearch(search);
  if (searchCondition)
    conditions.push(sql`(${searchCondition} OR p.gstin LIKE ${searchPattern(search?.toUpperCase())})`);
  return joinSql(conditions, ' AND ');
}

/** Builds the condition that finds parties by part of their name or phone number. Returns null if nothing was typed. */
export function partySearch(search: string | null | undefined): SqlQuery | null {
  const name = searchPattern(search);
  if (name === null) return null;
  const phone = phonePattern(search);
  const byPhone = phone === null ? raw('') : sql` OR ${raw(phoneDigitsSql('p.phone'))} LIKE ${phone}`;
  return sql`(p.name LIKE ${name}${byPhone})`;
}

const byName = 'p.name COLLATE NOCASE';

function order({ sort, prefer }: PartyFilter, balance: string): SqlQuery {
  const orders = new Map([
    ['balanceDesc', `${balance} DESC, ${byName}`],
    ['balanceAsc', `${balance}, ${byName}`],
    ['recent', 'p.updated_at DESC'],
  ]);
  const preferred = prefer ? sql`${kindIs(prefer === 'supplier' ? prefer : 'customer')} DESC, ` : raw('');
  return sql`${preferred}${raw(orders.get(sort ?? 'name') ?? byName)}`;
}

/** One window of the list. Finds the ids first, so that only the displayed parties are read in full. */
export function partiesQuery(filter: PartyFilter): SqlQuery {
  const { limit = windowSize, offset = 0 } = filter;
  return sql`WITH found AS (SELECT p.id FROM parties p WHERE ${where(filter)}
      ORDER BY ${order(filter, PARTY_BALANCE_SQL)} LIMIT ${limit} OFFSET ${offset})
    SELECT p.*, g.name AS group_name, ${raw(PARTY_BALANCE_SQL)} AS balance, ${offset} AS window_offset
    FROM found JOIN parties p ON p.id = found.id
      LEFT JOIN party_groups g ON g.id = p.group_id AND g.deleted_at IS NULL
    ORDER BY ${order(filter, 'balance')}`;
}

export function partiesCountQuery(filter: PartyFilter): SqlQuery {
  return sql`SELECT COUNT(*) AS n FROM parties p WHERE ${where(filter)}`;
}

export function partyNamesQuery(companyId: string): SqlQuery {
  return sql`SELECT p.id, p.name FROM parties p
    WHERE p.company_id = ${companyId} AND p.deleted_at IS NULL AND ${active} ORDER BY p.name`;
}

/** Returns two totals: what parties owe the shop, and what the shop owes to parties. */
export function partyTotalsQuery(companyId: string, kind?: 'customer' | 'supplier'): SqlQuery {
  return sql`WITH balances AS MATERIALIZED (
      SELECT ${raw(PARTY_BALANCE_SQL)} AS balance FROM parties p
      WHERE p.company_id = ${companyId} AND p.deleted_at IS NULL AND ${kind ? kindIs(kind) : raw('1')})
    SELECT COALESCE(SUM(MAX(balance, 0)), 0) AS to_receive, COALESCE(SUM(MAX(-balance, 0)), 0) AS to_pay FROM balances`;
}

/** Includes a deleted party, since old bills may still show it. */
export function partyQuery(id: string): SqlQuery {
  return sql`SELECT * FROM parties WHERE id = ${id}`;
}

export function mapParty(row: Row): Party {
  const shipping = jsonList(str(row, 'shipping_addresses')).map(toAddress);
  return {
    ...mapMeta(row),
    kind: text(row, 'kind'),
    name: text(row, 'name'),
    phone: text(row, 'phone'),
    email: text(row, 'email'),
    gstin: str(row, 'gstin') || null,
    gstType: str(row, 'gst_type') || 'unregistered',
    stateCode: str(row, 'state_code') || null,
    groupId: str(row, 'group_id'),
    billingAddress: toAddress(readJson(str(row, 'billing_address'))),
    shippingAddresses: shipping.filter((address) => address !== null),
    creditDays: int(row, 'credit_days') ?? 0,
    creditLimitMinor: str(row, 'credit_limit_minor') === null ? null : minor(row, 'credit_limit_minor'),
    isActive: (int(row, 'is_active') ?? 1) === 1,
    notes: text(row, 'notes'),
  };
}

function mapListRow(row: Row): PartyListRow {
  return { ...mapParty(row), groupName: str(row, 'group_name'), balanceMinor: minor(row, 'balance') };
}

export function mapParties(rows: readonly Row[]): PartyListRow[] {
  return rows.map(mapListRow);
}

export function mapPartyWindow(rows: readonly Row[]): RowWindow<PartyListRow> {
  return mapRowWindow(rows, mapListRow);
}

export function mapPartyTotals([row = {}]: readonly Row[]): PartyTotals {
  return { toReceiveMinor: minor(row, 'to_receive'), toPayMinor: minor(row, 'to_pay') };
}

export function mapPartyOrNull([row]: readonly Row[]): Party | null {
  return row ? mapParty(row) : null;
}
