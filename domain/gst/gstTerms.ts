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
 * The scheme of a firm. Whoever has a GSTIN is registered, and nobody else may charge GST: what is stored beside it tells only
 * who is under the composition scheme.
 */
export function registrationOf(gstin: string, stored: string): GstRegistration {
  if (gstin === '') return 'unregistered';
  return stored === 'composition' ? 'composition' : 'regular';
}

/** No tax, CGST with SGST, or IGST. */
export const TaxMode = { none: 'none', intra: 'intra', inter: 'inter' } as const;
export type TaxMode = (typeof TaxMode)[keyof typeof TaxMode];

export const LineKind = { item: 'item', charge: 'charge' } as const;
export type LineKind = (typeof LineKind)[keyof typeof LineKind];

export function parseLineKind(text: string | null | undefined): LineKind {
  return memberOf(LineKind, text) ?? 'item';
}

/** The tax treatment that a line has of its own. */
export const TaxCode = { none: 'none', gst: 'gst', igst: 'igst', exempt: 'exempt' } as const;
export type TaxCode = (typeof TaxCode)[keyof typeof TaxCode];

/** Null: the line follows its document. */
export function parseTaxCode(text: string | null | undefined): TaxCode | null {
  return memberOf(TaxCode, text) ?? null;
}

export const TaxComponentKind = { cgst: 'cgst', sgst: 'sgst', igst: 'igst', other: 'other' } as const;
export type TaxComponentKind = (typeof TaxComponentKind)[keyof typeof TaxComponentKind];

/** Refuses what it doesn't know: a guess would book a levy under the wrong tax. */
export function parseTaxComponentKind(text: unknown): TaxComponentKind {
  const kind = memberOf(TaxComponentKind, text);
  if (!kind) throw new GstCalculationError('tax_component', { found: String(text) });
  return kind;
}
