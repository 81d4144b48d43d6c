import { DocTypeSpecs } from '../documents/documentTypes';
import { type GstRegistration, parseGstRegistration } from './gstTerms';

export interface GstSides {
  readonly supplierState: string;
  readonly placeOfSupply: string;
  /** Only a document with the registration "regular" can have tax. */
  readonly registration: GstRegistration;
}

/** Whether a document of this type is a purchase or a debit note. Its tax then depends on the supplier. */
export function supplierIssued(docType: string): boolean {
  return DocTypeSpecs.find(docType)?.supplierIssued === true;
}

/** The firm's state. A firm without a state is treated as if it were in the place of supply. */
export function firmStateFor(firmState: string, placeOfSupply: string): string {
  return firmState || placeOfSupply;
}

/** The place of supply of a document whose party has no state: the firm's own state. */
export function stateOfSupplyPrefill(firmState: string): string {
  return firmState;
}

/**
 * Returns "composition" if the supplier or the firm is under the composition scheme. The app then computes no tax on
 * the purchase or debit note. Otherwise returns "regular", even if the supplier or the firm is unregistered.
 */
export function purchaseRegistration(supplierGstType: string, firmRegistration: string): GstRegistration {
  return supplierGstType === 'composition' || firmRegistration === 'composition' ? 'composition' : 'regular';
}

export function sides(document: {
  docType: string;
  firmState: string;
  firmRegistration: string;
  /** On purchases and debit notes, this is the supplier's state. */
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
