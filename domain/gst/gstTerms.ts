import { memberOf } from '../shared/memberOf';
import { GstCalculationError } from './gstCalculationError';

export const SupplyType = {
  regular: 'regular',
  exportLut: 'export_lut',
  exportIgst: 'export_igst',
  sezLut: 'sez_lut',
  sezIgst: 'sez_igst',
  deemed: 'deemed',
} as const;
export type SupplyType = (typeof SupplyType)[keyof typeof SupplyType];

export function parseSupplyType(text: string | null | undefined): SupplyType {
  return memberOf(SupplyType, text) ?? 'regular';
}

export const GstRegistration = {
  regular: 'regular',
  composition: 'composition',
  unregistered: 'unregistered',
} as const;
export type GstRegistration = (typeof GstRegistration)[keyof typeof GstRegistration];

export function parseGstRegistration(text: string | null | undefined): GstRegistration {
  return memberOf(GstRegistration, text) ?? 'regular';
}

/**
 * GST registration of a firm. Only a firm with a GSTIN is registered and can charge GST. `stored` only tells whether
 * the firm is under the composition scheme.
 */
export function registrationOf(gstin: string, stored: string): GstRegistration {
  if (gstin === '') return 'unregistered';
  return stored === 'composition' ? 'composition' : 'regular';
}

/** "intra" means CGST and SGST, and "inter" means IGST. */
export const TaxMode = { none: 'none', intra: 'intra', inter: 'inter' } as const;
export type TaxMode = (typeof TaxMode)[keyof typeof TaxMode];

export const LineKind = { item: 'item', charge: 'charge' } as const;
export type LineKind = (typeof LineKind)[keyof typeof LineKind];

export function parseLineKind(text: string | null | undefined): LineKind {
  return memberOf(LineKind, text) ?? 'item';
}

/** Tax treatment of a single line. */
export const TaxCode = { none: 'none', gst: 'gst', igst: 'igst', exempt: 'exempt' } as const;
export type TaxCode = (typeof TaxCode)[keyof typeof TaxCode];

/** Returns null for a line without a tax code, which is taxed like its document. */
export function parseTaxCode(text: string | null | undefined): TaxCode | null {
  return memberOf(TaxCode, text) ?? null;
}

export const TaxComponentKind = { cgst: 'cgst', sgst: 'sgst', igst: 'igst', other: 'other' } as const;
export type TaxComponentKind = (typeof TaxComponentKind)[keyof typeof TaxComponentKind];

/** Throws for an unknown kind. A guess could post the amount under the wrong tax. */
export function parseTaxComponentKind(text: unknown): TaxComponentKind {
  const kind = memberOf(TaxComponentKind, text);
  if (!kind) throw new GstCalculationError('tax_component', { found: String(text) });
  return kind;
}
