import { parseLineKind, parseTaxCode } from '@/domain/gst/gstTerms';
import { Decimal } from '@/domain/money/decimal';
import { paiseToRupees } from '@/domain/money/paise';
import { parseTaxComponent } from '../../documents/invoiceLine';
import { parseBatchSnapshot, parseSerialNos } from '../../stock/batches';
import type { DbTransaction, Row } from '../../store/database';
import { bool, dec, minor, num, str, text } from '../../store/rowReaders';
import type { FinalizerContext } from '../context';
import { FinalizeException } from '../failures';
import { parseReceivedSplit } from '../payments/splits';
import type { FinalizeResult } from '../records';
import { finalizeInTx } from './document';
import { type DocumentInput, type LineInput, lineItcChoices } from './documentInput';

const one = new Decimal(1);

/** Turns a stored draft into a finished document under the same id. */
export async function finalizeInvoice(tx: DbTransaction, ctx: FinalizerContext, id: string): Promise<FinalizeResult> {
  const draft = await tx.getOptional('SELECT * FROM invoices WHERE id = ?', [id]);
  if (!draft) throw new FinalizeException('invoice_not_found');
  if (draft.deleted_at) throw new FinalizeException('invoice_deleted');
  if (draft.status !== 'draft') throw new FinalizeException('not_a_draft');
  const lines = await tx.getAll(
    'SELECT * FROM invoice_lines WHERE invoice_id = ? AND deleted_at IS NULL ORDER BY line_no',
    [id],
  );
  await tx.execute('DELETE FROM invoice_taxes WHERE invoice_id = ?', [id]);
  await tx.execute('DELETE FROM invoice_lines WHERE invoice_id = ?', [id]);
  await tx.execute('DELETE FROM invoices WHERE id = ?', [id]);
  return finalizeInTx(tx, ctx, inputFromRows(draft, lines), id, { createdAt: text(draft, 'created_at') || ctx.now });
}

export function inputFromRows(row: Row, lines: readonly Row[]): DocumentInput {
  const sourceType = text(row, 'source_type');
  const sourceId = text(row, 'source_id');
  return {
    orgId: text(row, 'org_id'),
    companyId: text(row, 'company_id'),
    branchId: text(row, 'branch_id'),
    firmId: text(row, 'firm_id'),
    docType: text(row, 'doc_type') as DocumentInput['docType'],
    docDate: text(row, 'doc_date'),
    docTime: str(row, 'doc_time'),
    dueDate: str(row, 'due_date'),
    partyId: str(row, 'party_id'),
    billingName: text(row, 'billing_name'),
    supplyType: str(row, 'supply_type') ?? 'regular',
    placeOfSupply: text(row, 'place_of_supply'),
    reverseCharge: bool(row, 'reverse_charge'),
    paymentMode: str(row, 'payment_mode') ?? 'credit',
    currency: str(row, 'currency') ?? undefined,
    exchangeRate: dec(row, 'exchange_rate') ?? one,
    notes: text(row, 'notes'),
    poNumber: text(row, 'po_number'),
    poDate: str(row, 'po_date'),
    ewayBillNo: text(row, 'eway_bill_no'),
    shippingAddress: text(row, 'shipping_address'),
    termsId: str(row, 'terms_id'),
    termsText: text(row, 'terms_text'),
    paymentTerm: text(row, 'payment_term'),
    refInvoiceId: str(row, 'ref_invoice_id'),
    refInvoiceNumber: text(row, 'ref_invoice_number'),
    refInvoiceDate: str(row, 'ref_invoice_date'),
    supplierBillNo: text(row, 'supplier_bill_no'),
    supplierBillDate: str(row, 'supplier_bill_date'),
    docDiscount: num(row, 'doc_discount'),
    loyaltyPointsC: minor(row, 'loyalty_points_c'),
    roundOff: str(row, 'round_off_enabled') === null ? undefined : row.round_off_enabled !== 0,
    roundOffAmount: paiseToRupees(minor(row, 'round_off_minor')),
    received: {
      mode: str(row, 'received_mode') ?? 'cash',
      amountMinor: minor(row, 'received_minor'),
      bankAccountId: str(row, 'received_bank_account_id'),
    },
    receivedRows: parseReceivedSplit(str(row, 'received_split')),
    source: sourceType && sourceId ? { type: sourceType, id: sourceId } : null,
    lines: lines.map(lineFromRow),
  };
}

function lineFromRow(row: Row): LineInput {
  return {
    itemId: str(row, 'item_id'),
    kind: parseLineKind(str(row, 'kind')),
    description: text(row, 'description'),
    itemDescription: text(row, 'item_description'),
    hsnSac: text(row, 'hsn_sac'),
    unitCode: text(row, 'unit_code'),
    qty: num(row, 'qty'),
    unitPrice: num(row, 'unit_price'),
    discount: num(row, 'discount'),
    gstRate: num(row, 'gst_rate'),
    cessRate: num(row, 'cess_rate'),
    freeQty: num(row, 'free_qty'),
    unitFactor: dec(row, 'unit_factor') ?? one,
    discountPct: dec(row, 'discount_pct'),
    mrp: dec(row, 'mrp'),
    inclusive: bool(row, 'inclusive'),
    // Without its own tax fields an exempt line would be taxed by the document's rule.
    taxCode: parseTaxCode(str(row, 'tax_code')) ?? '',
    taxGroupId: str(row, 'tax_group_id'),
    taxRateId: str(row, 'tax_rate_id'),
    components: componentsOf(str(row, 'tax_components')),
    itc: lineItcChoices.find((choice) => choice === row.itc),
    batch: parseBatchSnapshot(str(row, 'batch_snapshot')),
    serialNos: parseSerialNos(str(row, 'serial_nos')),
  };
}

function componentsOf(json: string | null): LineInput['components'] {
  const stored: Record<string, unknown>[] = json ? JSON.parse(json) : [];
  return stored.map(parseTaxComponent);
}
