import { v7 } from 'uuid';
import { type GstRegistration, registrationOf } from '@/domain/gst/gstTerms';
import type { Hlc } from '../store/clock';
import type { CompanyDatabase, DbTransaction, Row } from '../store/database';
import { int, str, text } from '../store/rowReaders';
import { FinalizeException } from './failures';
import type { RowWriter } from './records';

/** What a company's `Finalizer` is built from. */
export interface FinalizerParts {
  readonly db: CompanyDatabase;
  readonly hlc: Hlc;
  readonly deviceId: string;
  readonly userId?: string | null;
  readonly uuid?: () => string;
}

export interface OperationOptions {
  /** Time of the operation. Absent means now. */
  readonly now?: Date;
}

export interface CreateOptions extends OperationOptions {
  readonly id?: string;
}

/**
 * Shared by all steps of one operation. It also serves as the journal writer's `WriteContext` and as `Stamps` for rows.
 */
export interface FinalizerContext {
  readonly hlc: Hlc;
  readonly deviceId: string;
  readonly userId: string | null;
  readonly uuid: () => string;
  readonly at: Date;
  /** `at` as it is written into rows. */
  readonly now: string;
  readonly writer: RowWriter;
}

export function operationContext(
  { hlc, deviceId, userId = null, uuid = v7 }: Omit<FinalizerParts, 'db'>,
  at = new Date(),
): FinalizerContext {
  const now = at.toISOString();
  return { hlc, deviceId, userId, uuid, at, now, writer: { uuid, hlc: () => hlc.next(at), deviceId, now } };
}

export async function firmOf(tx: DbTransaction, companyId: string, firmId: string | null | undefined): Promise<Row> {
  const firm = firmId
    ? await tx.getOptional('SELECT * FROM firms WHERE id = ? AND company_id = ?', [firmId, companyId])
    : null;
  if (!firm) throw new FinalizeException('firm_not_found');
  return firm;
}

/** Trims the reason for a cancellation, and refuses an empty one before a transaction is started. */
export function cancelReason(reason: string): string {
  const trimmed = reason.trim();
  if (!trimmed) throw new FinalizeException('cancel_reason_required');
  return trimmed;
}

/** GST data of the document's own firm, which is the buyer on a purchase. */
export interface Seller {
  readonly stateCode: string;
  readonly gstin: string;
  readonly registration: GstRegistration;
}

export function sellerOf(firm: Row): Seller {
  return {
    stateCode: text(firm, 'state_code'),
    gstin: text(firm, 'gstin'),
    registration: registrationOf(text(firm, 'gstin'), text(firm, 'gst_registration')),
  };
}

export async function minorUnits(tx: DbTransaction, currency: string): Promise<number> {
  const row = await tx.getOptional('SELECT minor_units FROM currencies WHERE code = ?', [currency]);
  const units = row && int(row, 'minor_units');
  return Number.isInteger(units) ? Number(units) : 2;
}

/** Reads a stored document, and refuses if it can no longer be changed. */
export async function liveInvoice(tx: DbTransaction, id: string): Promise<Row> {
  const row = await tx.getOptional('SELECT * FROM invoices WHERE id = ?', [id]);
  if (!row) throw new FinalizeException('invoice_not_found');
  if (row.deleted_at) throw new FinalizeException('invoice_deleted');
  if (row.status !== 'finalized') throw new FinalizeException('invoice_not_finalized');
  const reason = str(row, 'locked_reason');
  if (reason) throw new FinalizeException({ code: 'invoice_locked', reason });
  return row;
}
