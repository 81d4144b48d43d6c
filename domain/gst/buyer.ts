import { DocTypeSpecs } from '../documents/documentTypes';
import { validateGstin } from './gstin';

/** The buyer's GSTIN and GST type, as stored with a document. Later changes of the party do not affect them. */
export interface BuyerSnapshot {
  readonly gstin: string;
  readonly gstType: string;
}

export const hasGstin = (gstType: string): boolean => gstType === 'regular' || gstType === 'composition';

/** Whether the party of a document of this type is its buyer. */
const side = (docType: string): boolean => DocTypeSpecs.find(docType)?.side === 'sales';

function snapshot(docType: string, party?: { gstin?: string | null; gstType?: string | null } | null): BuyerSnapshot {
  if (!side(docType)) return { gstin: '', gstType: '' };
  const gstType = party?.gstType || 'unregistered';
  return { gstin: hasGstin(gstType) ? (party?.gstin ?? '').trim().toUpperCase() : '', gstType };
}

/**
 * Whether a text has the form of a GSTIN. A wrong state code or check character is accepted, since the document only
 * copies the party's GSTIN.
 */
function hasGstinForm(gstin: string): boolean {
  const problem = validateGstin(gstin);
  return problem !== 'length' && problem !== 'format' && gstin === gstin.trim().toUpperCase();
}

/** Whether a document can have this GSTIN together with this GST type. */
function valid(docType: string, gstin: string, gstType: string): boolean {
  if (!side(docType)) return gstin === '' && gstType === '';
  if (hasGstin(gstType)) return hasGstinForm(gstin);
  return (gstType === 'unregistered' || gstType === 'overseas') && gstin === '';
}

export const Buyer = { side, snapshot, valid } as const;
