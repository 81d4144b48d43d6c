import { DocTypeSpecs } from '@/domain/documents/documentTypes';
import { invoiceSettleSql } from '../documents/settlement';
import { PARTY_BALANCE_SQL } from '../parties/partyBalance';
import type { Row } from '../store/database';
import { minor } from '../store/rowReaders';
import { raw, type SqlQuery, sql, sqlCodes } from '../store/sql';
import type { PaymentKind } from './payment';
import { paymentUnusedSql } from './unused';

/** What stands between a party and the shop beside the unpaid bills. */
export interface OldBalance {
  /** What is owed from before the app, or by hand: of the party's balance, what no bill and no payment explains. */
  readonly oldMinor: bigint;
  /** What has come, or was paid, and is on no bill yet. */
  readonly unlinkedMinor: bigint;
}

const owedOn = (side: 'receivable' | 'payable') =>
  sqlCodes(DocTypeSpecs.all.filter(({ billSide }) => billSide === side).map(({ docType }) => docType));

/** Of all firms, as the balance is. A payment that is being edited counts with its links, and so takes nothing away. */
export function oldBalanceQuery(partyId: string, kind: PaymentKind, paymentId: string | null = null): SqlQuery {
  const open = (
    side: 'receivable' | 'payable',
  ) => sql`COALESCE((SELECT SUM(${raw(invoiceSettleSql.balance)}) FROM invoices i
    WHERE i.party_id = ${partyId} AND i.doc_type IN (${raw(owedOn(side))}) AND i.status = 'finalized'
      AND i.deleted_at IS NULL), 0)`;
  const unlinked = (which: SqlQuery) => sql`COALESCE((SELECT SUM(${raw(paymentUnusedSql)}) FROM payments p
    WHERE ${which} AND p.status = 'finalized' AND p.deleted_at IS NULL), 0)`;
  const ofKind = (way: PaymentKind) => unlinked(sql`p.party_id = ${partyId} AND p.kind = ${way}`);
  return sql`SELECT ${kind} AS kind, ${raw(PARTY_BALANCE_SQL)} AS balance,
      ${open('receivable')} AS receivable, ${open('payable')} AS payable,
      ${ofKind('in')} AS came, ${ofKind('out')} AS went, ${unlinked(sql`p.id = ${paymentId ?? ''}`)} AS own
    FROM parties p WHERE p.id = ${partyId}`;
}

export function mapOldBalance([row = {}]: readonly Row[]): OldBalance {
  const of = (column: string) => minor(row, column);
  const old = of('balance') - of('receivable') + of('payable') + of('came') - of('went');
  const owed = row.kind === 'out' ? -old : old;
  return { oldMinor: owed > 0n ? owed : 0n, unlinkedMinor: of(row.kind === 'out' ? 'went' : 'came') - of('own') };
}

/** What a new bill can be paid with: money that the party still owes from before is no advance. */
export const advanceLeft = ({ oldMinor, unlinkedMinor }: OldBalance): bigint =>
  unlinkedMinor > oldMinor ? unlinkedMinor - oldMinor : 0n;
