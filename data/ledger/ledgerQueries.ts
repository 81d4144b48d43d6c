import { Accounts } from '@/domain/ledger/accounts';
import type { Decimal } from '@/domain/money/decimal';
import { onHandSql } from '../stock/onHand';
import type { CompanyDatabase, Row } from '../store/database';
import { minor, realDec, str, text } from '../store/rowReaders';
import { type SqlQuery, sql } from '../store/sql';
import { watchQuery } from '../store/watchQuery';

/**
 * A notice that the server refused a change, or that a change conflicts with one by another device. It stays open until
 * the user saves a copy of the refused document or discards the notice.
 */
export interface RejectedDocument {
  readonly id: string;
  readonly companyId: string;
  /** A document type, or the kind of another refused change. */
  readonly docType: string;
  readonly number: string | null;
  readonly reason: string;
  readonly message: string | null;
  /** JSON. For most new records, it contains the refused data, so that the user can enter the record again. */
  readonly payload: string | null;
  readonly rejectedAt: string;
  readonly resolvedAt: string | null;
  readonly resolution: string | null;
  /**
   * Name of the user who saved the record, if another user was signed in when it was refused. Null otherwise, or if it
   * is not known, e.g. for a refused edit.
   */
  readonly savedBy: string | null;
}

/** An item in a godown. */
export interface StockPlace {
  readonly companyId: string;
  readonly branchId: string;
  readonly itemId: string;
}

type OnError = (error: unknown) => void;

/**
 * Queries for balances and stock. They also count the rows of cancelled and deleted records, since those are reversed
 * by further rows.
 */
export class LedgerQueries {
  private readonly db: CompanyDatabase;

  constructor(db: CompanyDatabase) {
    this.db = db;
  }

  /** Reads a party's balance: positive if the party owes the company, negative if the company owes the party. */
  static partyBalanceQuery({ companyId, partyId }: { companyId: string; partyId: string }): SqlQuery {
    return {
      sql: `SELECT COALESCE(SUM(debit_minor - credit_minor), 0) AS bal FROM journal_lines
        WHERE company_id = ? AND party_id = ? AND account_code IN ('${Accounts.ar}', '${Accounts.ap}')`,
      params: [companyId, partyId],
    };
  }

  static cashAndBankQuery(companyId: string): SqlQuery {
    return {
      sql: `SELECT COALESCE(SUM(debit_minor - credit_minor), 0) AS bal FROM journal_lines
        WHERE company_id = ? AND account_code IN ('${Accounts.cash}', '${Accounts.bank}')`,
      params: [companyId],
    };
  }

  static mapBalance(rows: readonly Row[]): bigint {
    return minor(rows[0] ?? {}, 'bal');
  }

  static stockQuery({ companyId, branchId, itemId }: StockPlace): SqlQuery {
    const moves = sql`m.company_id = ${companyId} AND m.branch_id = ${branchId} AND m.item_id = ${itemId}`;
    return sql`SELECT ${onHandSql(moves)} AS qty FROM items i WHERE i.id = ${itemId}`;
  }

  static mapStock(rows: readonly Row[]): Decimal {
    return realDec(rows[0] ?? {}, 'qty');
  }

  static rejectedDocumentsQuery(companyId: string): SqlQuery {
    return {
      sql: 'SELECT * FROM rejected_documents WHERE company_id = ? AND resolved_at IS NULL ORDER BY rejected_at DESC',
      params: [companyId],
    };
  }

  static mapRejectedDocuments(rows: readonly Row[]): RejectedDocument[] {
    return rows.map((row) => ({
      id: text(row, 'id'),
      companyId: text(row, 'company_id'),
      docType: text(row, 'doc_type'),
      number: str(row, 'number'),
      reason: text(row, 'reason'),
      message: str(row, 'message'),
      payload: str(row, 'payload'),
      rejectedAt: text(row, 'rejected_at'),
      resolvedAt: str(row, 'resolved_at'),
      resolution: str(row, 'resolution'),
      savedBy: str(row, 'saved_by'),
    }));
  }

  watchPartyBalance(
    of: { companyId: string; partyId: string },
    onResult: (balance: bigint) => void,
    onError?: OnError,
  ) {
    const query = LedgerQueries.partyBalanceQuery(of);
    return watchQuery(this.db, query, LedgerQueries.mapBalance, onResult, onError);
  }

  watchStock(of: StockPlace, onResult: (stock: Decimal) => void, onError?: OnError) {
    const query = LedgerQueries.stockQuery(of);
    return watchQuery(this.db, query, LedgerQueries.mapStock, onResult, onError);
  }

  watchCashAndBank(companyId: string, onResult: (balance: bigint) => void, onError?: OnError) {
    const query = LedgerQueries.cashAndBankQuery(companyId);
    return watchQuery(this.db, query, LedgerQueries.mapBalance, onResult, onError);
  }

  watchRejectedDocuments(companyId: string, onResult: (documents: RejectedDocument[]) => void, onError?: OnError) {
    const query = LedgerQueries.rejectedDocumentsQuery(companyId);
    return watchQuery(this.db, query, LedgerQueries.mapRejectedDocuments, onResult, onError);
  }
}
