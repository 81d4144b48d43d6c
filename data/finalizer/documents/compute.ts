import { DocTypeSpecs } from '@/domain/documents/documentTypes';
import { Buyer, type BuyerSnapshot } from '@/domain/gst/buyer';
import { Gst } from '@/domain/gst/gst';
import type { GstDocResult, GstLineInput } from '@/domain/gst/gstDocument';
import { parseSupplyType } from '@/domain/gst/gstTerms';
import type { BlockedTax } from '@/domain/gst/inputTaxCredit';
import { factorOrOne } from '@/domain/items/unitConversion';
import { ADVANCE_MODE } from '@/domain/ledger/posting';
import { Decimal, toDecimal, zero } from '@/domain/money/decimal';
import { mostMinor } from '@/domain/money/mostMinor';
import { isReceiptMode } from '@/domain/payments/receiptModes';
import type { AgreedTerms } from '../../documents/agreedTerms';
import { type ResolvedBatchSerial, resolveBatchSerials } from '../../stock/batches';
import type { DbTransaction, Row } from '../../store/database';
import { text } from '../../store/rowReaders';
import { sql } from '../../store/sql';
import { minorUnits, type Seller } from '../context';
import { FinalizeException } from '../failures';
import { receivedMode, receivedOf } from '../payments/splits';
import { checkDocument } from './documentChecks';
import type { DocumentInput, LineInput } from './documentInput';
import { type LoyaltyUse, loyaltyUse } from './loyalty';
import { buyerOn, type Terms } from './terms';

/** Values that are computed for a document. Its rows and postings are made from them and from the input. */
export interface ComputedDocument {
  readonly calc: GstDocResult;
  readonly roundOff: boolean;
  /** Terms that have no column of their own, such as the rounding rule. Later changes of the document need them. */
  readonly agreed: AgreedTerms;
  /** On purchases and debit notes; else empty. */
  readonly supplierGstType: string;
  /**
   * The supplier's GSTIN on a purchase or debit note, else empty. Read from the party on each save, so that a typing
   * error can be corrected.
   */
  readonly supplierGstin: string;
  readonly buyer: BuyerSnapshot;
  readonly blocked: BlockedTax;
  readonly loyalty: LoyaltyUse;
  /** Batch and serial numbers, line by line. */
  readonly bs: readonly ResolvedBatchSerial[];
}

const one = new Decimal(1);

/**
 * How many of the line's units make one base unit of the item, e.g. 12 if the line is in pieces and the base unit is a
 * box of 12.
 */
export function factorOf({ unitFactor }: LineInput): Decimal {
  return factorOrOne(unitFactor);
}

export function lineDiscount(line: LineInput): Decimal {
  if (line.discountPct) return Gst.discountFromPct(line.qty, line.unitPrice, line.discountPct);
  return line.discount ?? zero;
}

/** The item whose stock a line moves; null for charges and free text. */
export function stockItemOf({ kind = 'item', itemId }: LineInput): string | null {
  return kind === 'item' && itemId ? itemId : null;
}

/**
 * Validates a document and computes its tax, totals, loyalty points and batches. Throws at the first fault, so the
 * order of the checks decides which message the user sees.
 */
export async function compute(
  tx: DbTransaction,
  company: Row,
  input: DocumentInput,
  amendedId: string | null,
  terms: Terms,
): Promise<ComputedDocument> {
  const { seller } = terms;
  await checkDocument(tx, input, amendedId);
  const party = await partyOf(tx, input);
  const knowsGst = Gst.supplierIssued(input.docType) || Buyer.side(input.docType);
  const partyGst = party && knowsGst ? { gstin: text(party, 'gstin'), gstType: text(party, 'gst_type') } : null;
  const supplierGstType = Gst.supplierIssued(input.docType)
    ? terms.supplierGstType || partyGst?.gstType || 'unregistered'
    : '';
  const isBought = DocTypeSpecs.find(input.docType)?.side === 'purchases';
  const supplierGstin = (isBought && partyGst?.gstin) || '';
  const buyer = buyerOn(input, partyGst, terms);
  const mode = receivedMode(input);
  if (receivedOf(input) > 0n && mode !== ADVANCE_MODE && !isReceiptMode(mode)) {
    throw new FinalizeException('received_mode_unknown');
  }

  const baseCurrency = text(company, 'base_currency');
  const currency = input.currency || baseCurrency;
  const baseMinorUnits = await minorUnits(tx, baseCurrency);
  const roundOff = input.roundOff ?? terms.rounds;
  const rounding = input.rounding ?? terms.rounding;
  const calc = Gst.compute({
    ...Gst.sides({
      docType: input.docType,
      firmState: seller.stateCode,
      firmRegistration: seller.registration,
      placeOfSupply: input.placeOfSupply,
      supplierGstType,
    }),
    reverseCharge: Gst.supplierIssued(input.docType) && input.reverseCharge === true,
    supplyType: parseSupplyType(input.supplyType),
    currency,
    baseCurrency,
    exchangeRate: input.exchangeRate ?? one,
    baseMinorUnits,
    foreignMinorUnits: currency === baseCurrency ? baseMinorUnits : await minorUnits(tx, currency),
    roundOff,
    roundOffAmount: input.roundOffAmount ?? null,
    roundOffMode: rounding.mode,
    roundOffTo: toDecimal(rounding.to),
    docDiscount: input.docDiscount ?? null,
    lines: input.lines.map(gstLine),
  });

  if (calc.grandTotalMinor > mostMinor) throw new FinalizeException('amount_too_large');
  const blocked = blockedOf(input, calc, seller, baseMinorUnits);
  const loyalty = await loyaltyUse(tx, terms, input, calc.grandTotalMinor, amendedId);
  const tracked = input.lines.map((line) => ({ ...line, itemId: stockItemOf(line) }));
  const isReceived = input.docType === 'purchase';
  const formerBatchIds = isReceived ? await batchesOn(tx, amendedId) : [];
  const { lines: bs, problem } = await resolveBatchSerials(tx, input.companyId, tracked, {
    formerBatchIds,
    isReceived,
  });
  if (problem) throw new FinalizeException(problem);
  const agreed = {
    scheme: seller.registration,
    rounding,
    discountPct: input.docDiscountPct?.toFixed() ?? '',
    partyState: terms.partyState === undefined ? (party ? text(party, 'state_code') : '') : terms.partyState,
  };
  return { calc, roundOff, agreed, supplierGstType, supplierGstin, buyer, blocked, loyalty, bs };
}

/** The batches on a stored document. */
export async function batchesOn(tx: DbTransaction, id: string | null): Promise<string[]> {
  const query = sql`SELECT DISTINCT batch_id FROM invoice_lines WHERE invoice_id = ${id} AND batch_id IS NOT NULL`;
  return (await tx.getAll(query.sql, query.params)).map((row) => text(row, 'batch_id'));
}

/** Reads the party's GST data. Includes deleted parties, since their GST type still applies to their documents. */
async function partyOf(tx: DbTransaction, { docType, partyId }: DocumentInput): Promise<Row | null> {
  const supplied = Gst.supplierIssued(docType);
  if (supplied && !partyId) {
    throw new FinalizeException(docType === 'debit_note' ? 'debit_note_needs_supplier' : 'purchase_needs_supplier');
  }
  if (!partyId) return null;
  const party = await tx.getOptional('SELECT gstin, gst_type, state_code FROM parties WHERE id = ?', [partyId]);
  if (supplied && !party) throw new FinalizeException('supplier_not_found');
  return party;
}

function gstLine(line: LineInput): GstLineInput {
  return {
    qty: line.qty,
    unitPrice: line.unitPrice,
    discount: lineDiscount(line),
    gstRate: line.gstRate,
    cessRate: line.cessRate ?? null,
    inclusive: line.inclusive ?? false,
    kind: line.kind ?? 'item',
    taxCode: line.taxCode || null,
    components: line.components ?? null,
  };
}

function blockedOf(input: DocumentInput, calc: GstDocResult, seller: Seller, decimals: number): BlockedTax {
  if (!Gst.supplierIssued(input.docType) && input.docType !== 'expense') {
    return { cgst: 0n, sgst: 0n, igst: 0n, cess: 0n };
  }
  const claimable = Gst.itcClaimable(seller.registration);
  const flags = input.lines.map(({ itc = 'input' }) => !claimable || itc.startsWith('ineligible'));
  return Gst.blockedItc(calc, flags, decimals);
}
