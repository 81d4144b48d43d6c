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
  /** Null sets no limit. */
  readonly creditLimitMinor: bigint | null;
  readonly isActive: boolean;
  readonly notes: string;
}

export interface PartyListRow extends Party {
  /** Null without a live group. */
  readonly groupName: string | null;
  /** Above 0 to receive, below 0 to pay. */
  readonly balanceMinor: bigint;
}

export interface PartyFilter {
  readonly companyId: string;
  /** That party only. */
  readonly id?: string | null;
  /** "active" when absent. */
  readonly status?: 'active' | 'inactive' | 'all' | null;
  /** Parties that are both count as either. */
  readonly kind?: string | null;
  /** "" for parties without a group. */
  readonly groupId?: string | null;
  readonly search?: string | null;
  /** Called exactly so, in capitals or not. */
  readonly name?: string | null;
  /** "name" when absent. */
  readonly sort?: 'name' | 'balanceDesc' | 'balanceAsc' | 'recent' | null;
  /** The side whose parties come first. */
  readonly prefer?: 'customer' | 'supplier' | null;
  /** Only those with an open document of this type, from which a bill can be made. */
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
  const searched = partySearch(search);
  if (searched) conditions.push(sql`(${searched} OR p.gstin LIKE ${searchPattern(search?.toUpperCase())})`);
  return joinSql(conditions, ' AND ');
}

/** Finds a party by a part of its name or phone number. Null when nothing was typed. */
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

/** Finds the parties of the window first: only those are then read in full. */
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

/** What one party owes never pays for what is owed to another. */
export function partyTotalsQuery(companyId: string, kind?: 'customer' | 'supplier'): SqlQuery {
  return sql`WITH balances AS MATERIALIZED (
      SELECT ${raw(PARTY_BALANCE_SQL)} AS balance FROM parties p
      WHERE p.company_id = ${companyId} AND p.deleted_at IS NULL AND ${kind ? kindIs(kind) : raw('1')})
    SELECT COALESCE(SUM(MAX(balance, 0)), 0) AS to_receive, COALESCE(SUM(MAX(-balance, 0)), 0) AS to_pay FROM balances`;
}

/** The party, deleted or not: an old bill may still name it. */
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
