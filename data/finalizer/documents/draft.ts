import { parseLineKind, parseTaxCode } from '@/domain/gst/gstTerms';
import { Decimal } from '@/domain/money/decimal';
import { paiseToRupees } from '@/domain/money/paise';
import { plainDecimal } from '@/domain/money/plainDecimal';
import { agreedLineOf, agreedTermsOf } from '../../documents/agreedTerms';
import { documentFields } from '../../documents/documentFields';
import { readFields } from '../../documents/fields';
import { parseTaxComponent } from '../../documents/invoiceLine';
import { lineFields } from '../../documents/lineFields';
import { parseSerialNos, storedBatch } from '../../stock/batches';
import type { DbTransaction, Row } from '../../store/database';
import { jsonList } from '../../store/jsonText';
import { dec, minor, num, str, text } from '../../store/rowReaders';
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
  const agreed = agreedTermsOf(row);
  return {
    ...readFields(documentFields, row),
    orgId: text(row, 'org_id'),
    companyId: text(row, 'company_id'),
    branchId: text(row, 'branch_id'),
    firmId: text(row, 'firm_id'),
    docType: text(row, 'doc_type') as DocumentInput['docType'],
    docDate: text(row, 'doc_date'),
    partyId: str(row, 'party_id'),
    supplyType: str(row, 'supply_type') ?? 'regular',
    paymentMode: str(row, 'payment_mode') ?? 'credit',
    currency: str(row, 'currency') ?? undefined,
    exchangeRate: dec(row, 'exchange_rate') ?? one,
    docDiscount: num(row, 'doc_discount'),
    docDiscountPct: plainDecimal(agreed?.discountPct ?? ''),
    loyaltyPointsC: minor(row, 'loyalty_points_c'),
    roundOff: str(row, 'round_off_enabled') === null ? undefined : row.round_off_enabled !== 0,
    roundOffAmount: paiseToRupees(minor(row, 'round_off_minor')),
    rounding: agreed?.rounding,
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
    ...readFields(lineFields, row),
    kind: parseLineKind(str(row, 'kind')),
    unitFactor: dec(row, 'unit_factor') ?? one,
    discount: num(row, 'discount'),
    // The tax code tells, for example, that a line is exempt from tax.
    taxCode: parseTaxCode(str(row, 'tax_code')) ?? '',
    components: componentsOf(str(row, 'tax_components')),
    itc: lineItcChoices.find((choice) => choice === row.itc),
    batch: storedBatch(row),
    serialNos: parseSerialNos(str(row, 'serial_nos')),
    agreed: agreedLineOf(row),
  };
}

function componentsOf(json: string | null): LineInput['components'] {
  return (jsonList(json) as Record<string, unknown>[]).map(parseTaxComponent);
}
