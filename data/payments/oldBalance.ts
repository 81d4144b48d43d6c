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
  const unlinked = (
    way: PaymentKind,
    except: string,
  ) => sql`COALESCE((SELECT SUM(${raw(paymentUnusedSql)}) FROM payments p
    WHERE p.party_id = ${partyId} AND p.kind = ${way} AND p.status = 'finalized' AND p.deleted_at IS NULL
      AND p.id <> ${except}), 0)`;
  const old = sql`(${raw(PARTY_BALANCE_SQL)} - ${open('receivable')} + ${open('payable')}
    + ${unlinked('in', '')} - ${unlinked('out', '')})`;
  return sql`SELECT MAX(${raw(kind === 'in' ? '' : '-')}${old}, 0) AS old_minor,
      ${unlinked(kind, paymentId ?? '')} AS unlinked_minor
    FROM parties p WHERE p.id = ${partyId}`;
}

export const mapOldBalance = ([row = {}]: readonly Row[]): OldBalance => ({
  oldMinor: minor(row, 'old_minor'),
  unlinkedMinor: minor(row, 'unlinked_minor'),
});

/** What a new bill can be paid with: money that the party still owes from before is no advance. */
export const advanceLeft = ({ oldMinor, unlinkedMinor }: OldBalance): bigint =>
  unlinkedMinor > oldMinor ? unlinkedMinor - oldMinor : 0n;
