import { DocTypeSpecs } from '../documents/documentTypes';
import { type GstRegistration, parseGstRegistration } from './gstTerms';

export interface GstSides {
  readonly supplierState: string;
  readonly placeOfSupply: string;
  /** Decides whether the document carries tax. */
  readonly registration: GstRegistration;
}

/** On these documents the party supplies, and the firm receives. */
export function supplierIssued(docType: string): boolean {
  return DocTypeSpecs.find(docType)?.supplierIssued === true;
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
