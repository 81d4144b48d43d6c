import { COMPANY_WITH_DEFAULT_FIRM_SQL } from '../../company/companyRepository';
import type { BillLeft } from '../../documents/billLeft';
import { mapInvoice } from '../../documents/invoice';
import type { DbTransaction, Row } from '../../store/database';
import { int, text } from '../../store/rowReaders';
import { insertStamp, ownerOf, updateRow } from '../../store/rowStamp';
import { insertRows } from '../../store/sql';
import { type FinalizerContext, firmOf, liveInvoice, sellerOf } from '../context';
import { FinalizeException } from '../failures';
import { assertVersion, type FilledFrom, storedVersion } from '../filledFrom';
import { title } from '../kinds';
import { applyTrim } from '../links/advances';
import { assertFitsTotal, changedBillLinks, unlinkBill, writeBillLinks } from '../links/links';
import { numberedAt } from '../numbering/numbers';
import { receivedOf } from '../payments/splits';
import { post, reversePostings } from '../posting';
import type { FinalizeResult } from '../records';
import { assertOpenDates, readSettings, type Settings } from '../settings';
import { assertMayBecome } from './changeCheck';
import { compute } from './compute';
import { headerRow } from './document';
import type { DocumentInput } from './documentInput';
import { writeLines } from './documentLines';
import { settleLoyalty } from './loyalty';
import { correctPurchased } from './purchasedBatches';
import { unreturnedOfBill } from './returnLimit';
import { buyerOf, type Terms, termsAsBilled, termsOfToday } from './terms';

/**
 * Saves changes to a finalized document: reverses its postings, posts the new state and keeps the old one as a
 * revision.
 */
export async function amendInvoice(
  tx: DbTransaction,
  ctx: FinalizerContext,
  id: string,
  typed: DocumentInput,
  filledFrom?: FilledFrom,
): Promise<FinalizeResult> {
  const stored = await liveInvoice(tx, id);
  assertVersion(stored, filledFrom);
  const input = { ...typed, billLinks: await changedBillLinks(tx, id, typed.billLinks, filledFrom) };
  if (input.docType !== stored.doc_type) throw new FinalizeException('doc_type_change');
  const unreturned = await unreturnedOfBill(tx, input, id);
  const companyId = text(stored, 'company_id');
  const company = await tx.get(COMPANY_WITH_DEFAULT_FIRM_SQL, [companyId]);
  const settings = await readSettings(tx, companyId);
  const { terms, movesFirm } = await termsOfAmendment(tx, settings, stored, unreturned, input);
  const storedDate = text(stored, 'doc_date');
  assertOpenDates(settings, [storedDate, input.docDate]);

  const revision = int(stored, 'revision') ?? 1;
  const lines = await keepRevision(tx, ctx, stored, revision);
  // The reversal gets the date that the document had before this change. If a sale is moved to the next year, a
  // reversal with the new date would leave the sale in the ledger of the old year.
  await reversePostings(tx, ctx, stored, `Edit ${title(input.docType)} ${text(stored, 'number')}`.trim(), storedDate);
  const numbered = await numberedAt(tx, ctx, stored, { ...input, day: input.docDate }, company);
  const soldStays = await correctPurchased(tx, ctx, input, id);
  const computed = await compute(tx, company, input, id, terms);
  const { grandTotalMinor } = computed.calc;
  // A cash or bank bill is paid in full on saving. Its payments and set-offs are unlinked, so that they can settle
  // other bills.
  if (input.paymentMode !== 'credit') {
    // `applyTrim` unlinks the payments, and refuses those with a discount. `unlinkBill` then deletes the set-offs.
    await applyTrim(tx, ctx, id, companyId, 0n);
    await unlinkBill(tx, ctx, id);
  }
  if (input.paidUpToMinor != null) await applyTrim(tx, ctx, id, companyId, input.paidUpToMinor);
  await assertFitsTotal(tx, id, receivedOf(input), grandTotalMinor - computed.loyalty.valueMinor, !input.billLinks);

  await tx.execute('DELETE FROM invoice_taxes WHERE invoice_id = ?', [id]);
  await tx.execute('DELETE FROM invoice_lines WHERE invoice_id = ?', [id]);
  const lineIds = await writeLines(tx, ctx, input, id, computed);
  const changes = {
    ...headerRow(ctx, input, computed, company, revision + 1),
    ...(movesFirm && {
      firm_id: input.firmId,
      seller_gstin: terms.seller.gstin,
      seller_state_code: terms.seller.stateCode,
    }),
    ...numbered,
    amended_at: ctx.now,
  };
  await updateRow(tx, 'invoices', id, changes, ctx);
  const amended = { ...stored, ...changes };
  await post(tx, ctx, amended, input, computed, lineIds);
  await settleLoyalty(tx, ctx, settings, amended, stored);
  if (input.billLinks) await writeBillLinks(tx, ctx, id, input.billLinks);
  await assertMayBecome(tx, { document: stored, lines }, amended);
  return {
    invoiceId: id,
    number: text(amended, 'number'),
    grandTotalMinor,
    version: storedVersion(amended),
    ...(soldStays && { soldStays }),
  };
}

/**
 * Returns the terms for an amendment (see `Terms`). If the document moves to another firm (`movesFirm`), it gets that
 * firm's GSTIN, state and GST scheme.
 */
async function termsOfAmendment(
  tx: DbTransaction,
  settings: Settings,
  stored: Row,
  unreturned: BillLeft | null,
  input: DocumentInput,
): Promise<{ terms: Terms; movesFirm: boolean }> {
  const firm = sellerOf(await firmOf(tx, text(stored, 'company_id'), input.firmId));
  const movesFirm = input.firmId !== text(stored, 'firm_id');
  const asBilled = await termsAsBilled(tx, termsOfToday(firm, settings), mapInvoice(stored), input);
  // A return gets the points and the buyer's GST data from its bill as it is now: the bill may have been changed since
  // the return was saved.
  const billed =
    unreturned && asBilled.buyer
      ? { ...asBilled, points: unreturned.points, buyer: buyerOf(unreturned.bill) }
      : asBilled;
  return { terms: movesFirm ? { ...billed, seller: firm } : billed, movesFirm };
}

/** Stores the document as it was before the change, and returns its lines. */
async function keepRevision(tx: DbTransaction, ctx: FinalizerContext, stored: Row, revision: number): Promise<Row[]> {
  const invoiceId = text(stored, 'id');
  const lines = await tx.getAll('SELECT * FROM invoice_lines WHERE invoice_id = ? ORDER BY line_no', [invoiceId]);
  await insertRows(tx, 'invoice_revisions', [
    {
      id: ctx.uuid(),
      invoice_id: invoiceId,
      revision,
      snapshot: JSON.stringify({ invoice: stored, lines }),
      changed_by: ctx.userId,
      changed_at: ctx.now,
      ...insertStamp(ownerOf(stored), ctx),
    },
  ]);
  return lines;
}
