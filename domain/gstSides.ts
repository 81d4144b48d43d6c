import { quotient, sum } from './decimal';
import type { GstDocResult } from './gstDocument';
import { type GstRegistration, parseGstRegistration } from './gstTerms';
import { Rounding } from './rounding';

export interface GstSides {
  readonly supplierState: string;
  readonly placeOfSupply: string;
  /** Decides whether the document carries tax. */
  readonly registration: GstRegistration;
}

/** On these documents the party supplies, and the firm receives. */
export function supplierIssued(docType: string): boolean {
  return docType === 'purchase' || docType === 'debit_note';
}

/** A firm without a state counts as being where the document's supply takes place. */
export function firmStateFor(firmState: string, placeOfSupply: string): string {
  return firmState || placeOfSupply;
}

/** The place of supply that a new document starts with. */
export function stateOfSupplyPrefill(firmState: string): string {
  return firmState;
}

/** Only composition, on either side, takes the tax off a purchase. */
export function purchaseRegistration(supplierGstType: string, firmRegistration: string): GstRegistration {
  return supplierGstType === 'composition' || firmRegistration === 'composition' ? 'composition' : 'regular';
}

export function sides(document: {
  docType: string;
  firmState: string;
  firmRegistration: string;
  /** On documents that the supplier issues, the supplier's state. */
  placeOfSupply: string;
  supplierGstType: string;
}): GstSides {
  const firmSide = firmStateFor(document.firmState, document.placeOfSupply);
  if (supplierIssued(document.docType)) {
    return {
      supplierState: document.placeOfSupply,
      placeOfSupply: firmSide,
      registration: purchaseRegistration(document.supplierGstType, document.firmRegistration),
    };
  }
  return {
    supplierState: firmSide,
    placeOfSupply: document.placeOfSupply,
    registration: parseGstRegistration(document.firmRegistration),
  };
}

export function itcClaimable(registration: string): boolean {
  return parseGstRegistration(registration) === 'regular';
}

/** Tax whose credit may not be claimed, in minor units of the base currency. */
export type BlockedTax = Readonly<Record<'cgst' | 'sgst' | 'igst' | 'cess', bigint>>;

/**
 * `flags` holds true for each line whose credit is blocked. The document's rounded tax is shared out by the lines'
 * unrounded ones, so that a document blocked as a whole blocks its tax to the paisa.
 */
export function blockedItc(result: GstDocResult, flags: readonly boolean[], decimals = 2): BlockedTax {
  const blocked = (tax: keyof BlockedTax): bigint => {
    const all = sum(result.lines.map((line) => line[tax]));
    const flagged = sum(result.lines.filter((_, index) => flags[index] === true).map((line) => line[tax]));
    if (all.isZero() || flagged.isZero()) return 0n;
    return Rounding.toMinor(quotient(result[tax].times(flagged), all, Rounding.minor), decimals);
  };
  return { cgst: blocked('cgst'), sgst: blocked('sgst'), igst: blocked('igst'), cess: blocked('cess') };
}
