import { type Decimal, fixedString, toDecimal, zero } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import { COMPANY_WITH_DEFAULT_FIRM_SQL } from '../../company/companyRepository';
import { agreedTermsJson } from '../../documents/agreedTerms';
import { documentFields } from '../../documents/documentFields';
import { writeFields } from '../../documents/fields';
import type { DbTransaction, Row } from '../../store/database';
import { text } from '../../store/rowReaders';
import { insertStamp } from '../../store/rowStamp';
import { insertRows, sqlInt } from '../../store/sql';
import { type FinalizerContext, firmOf, sellerOf } from '../context';
import { FinalizeException } from '../failures';
import { storedVersion } from '../filledFrom';
import { applyAdvance, linkPayments } from '../links/advances';
import { writeBillLinks } from '../links/links';
import { fiscalYearOf, takeNumber } from '../numbering/numbers';
import { advanceOf, inputBillRows, receivedBank, receivedMode, receivedOf, splitJson } from '../payments/splits';
import { post } from '../posting';
import type { FinalizeResult } from '../records';
import { assertOpenDates, readSettings } from '../settings';
import { assertMayBecome } from './changeCheck';
import { type ComputedDocument, compute } from './compute';
import { writeConversion } from './conversion';
import { assertValidSource, expenseNumberOf } from './documentChecks';
import type { DocumentInput } from './documentInput';
import { writeLines } from './documentLines';
import { settleLoyalty } from './loyalty';
import { correctPurchased } from './purchasedBatches';
import { unreturnedOfBill } from './returnLimit';
import { termsOfReturn, termsOfToday } from './terms';

const fixed = (value: Decimal) => fixedString(value, Rounding.line);

/** The columns that are written for new and for amended documents. */
export function headerRow(
  { uuid }: Pick<FinalizerContext, 'uuid'>,
  input: DocumentInput,
  { calc, loyalty, roundOff, agreed, supplierGstType, supplierGstin, buyer }: ComputedDocument,
  company: Row,
  revision: number,
) {
  const { docType } = input;
  const baseCurrency = text(company, 'base_currency');
  const currency = input.currency || baseCurrency;
  const received = receivedOf(input);
  return {
    ...writeFields(documentFields, input, docType),
    branch_id: input.branchId,
    doc_date: input.docDate,
    party_id: input.partyId || null,
    supply_type: input.supplyType || 'regular',
    payment_mode: input.paymentMode,
    paid_from_account_id: null,
    currency,
    exchange_rate: (input.exchangeRate ?? toDecimal('1')).toString(),
    taxable_total: fixed(calc.taxableTotal),
    cgst_minor: sqlInt(calc.cgstMinor),
    sgst_minor: sqlInt(calc.sgstMinor),
    igst_minor: sqlInt(calc.igstMinor),
    cess_minor: sqlInt(calc.cessMinor),
    other_minor: sqlInt(calc.otherMinor),
    round_off_minor: sqlInt(calc.roundOffMinor),
    grand_total_minor: sqlInt(calc.grandTotalMinor),
    foreign_grand_total_minor: currency === baseCurrency ? null : sqlInt(calc.foreignGrandTotalMinor),
    doc_discount: fixed(input.docDiscount ?? zero),
    loyalty_points_c: sqlInt(loyalty.pointsC),
    loyalty_value_minor: sqlInt(loyalty.valueMinor),
    round_off_enabled: roundOff ? 1 : 0,
    received_minor: sqlInt(received),
    received_mode: receivedMode(input),
    received_bank_account_id: received > 0n || input.paymentMode === 'bank' ? receivedBank(input) : null,
    received_split: splitJson(input.receivedRows, uuid),
    supplier_gst_type: supplierGstType,
    supplier_gstin: supplierGstin,
    buyer_gstin: buyer.gstin,
    buyer_gst_type: buyer.gstType,
    agreed: agreedTermsJson(agreed, revision),
    revision,
    ...(docType === 'expense' && { number: expenseNumberOf(input) }),
  };
}

/** Writes a new document with its lines, postings, points and links. */
export async function finalizeInTx(
  tx: DbTransaction,
  ctx: FinalizerContext,
  input: DocumentInput,
  id: string,
  { createdAt = ctx.now }: { readonly createdAt?: string } = {},
): Promise<FinalizeResult> {
  if (input.lines.length === 0) throw new FinalizeException('no_lines');
  assertValidSource(input.source);
  const company = await tx.get(COMPANY_WITH_DEFAULT_FIRM_SQL, [input.companyId]);
  const settings = await readSettings(tx, input.companyId);
  assertOpenDates(settings, [input.docDate]);
  const firm = sellerOf(await firmOf(tx, input.companyId, input.firmId));
  const today = termsOfToday(firm, settings);
  const unreturned = await unreturnedOfBill(tx, input, null);
  const terms = unreturned ? await termsOfReturn(tx, today, unreturned, input) : today;
  const { seller } = terms;
  const fy = fiscalYearOf(company, input.docDate);
  const takenNumber =
    input.docType === 'expense'
      ? { number: expenseNumberOf(input), seriesId: null }
      : await takeNumber(tx, ctx, input, fy, input.issue);

  await correctPurchased(tx, ctx, input, id);
  const computed = await compute(tx, company, input, null, terms);
  const { grandTotalMinor } = computed.calc;
  if (receivedOf(input) > grandTotalMinor - computed.loyalty.valueMinor) {
    throw new FinalizeException('received_exceeds_total');
  }
  const row = {
    id,
    firm_id: input.firmId,
    doc_type: input.docType,
    seller_gstin: seller.gstin,
    seller_state_code: seller.stateCode,
    status: 'finalized',
    number: takenNumber.number,
    series_id: takenNumber.seriesId,
    fy,
    finalized_at: ctx.now,
    device_id: ctx.deviceId,
    created_by: ctx.userId,
    amended_at: null,
    locked_reason: null,
    cancel_reason: null,
    cancelled_at: null,
    source_type: input.source?.type ?? null,
    source_id: input.source?.id ?? null,
    ...insertStamp(input, ctx),
    created_at: createdAt,
    deleted_at: null,
    ...headerRow(ctx, input, computed, company, 1),
  };
  await insertRows(tx, 'invoices', [row]);
  const lineIds = await writeLines(tx, ctx, input, id, computed);
  await post(tx, ctx, row, input, computed, lineIds);
  await settleLoyalty(tx, ctx, settings, row);
  if (input.billLinks?.length) await writeBillLinks(tx, ctx, id, input.billLinks);
  if (input.payments?.length) await linkPayments(tx, ctx, id, input.payments);
  if (input.usesAdvance) await applyAdvance(tx, ctx, id);
  if (input.conversion) {
    await writeConversion(tx, ctx, row, input, input.conversion);
  } else if (advanceOf(inputBillRows(input)) > 0n) {
    throw new FinalizeException('advance_without_order');
  }
  await assertMayBecome(tx, null, row);
  return { invoiceId: id, number: takenNumber.number ?? '', grandTotalMinor, version: storedVersion(row) };
}
