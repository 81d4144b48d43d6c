import { type Decimal, sum, zero } from '../money/decimal';
import { type ClosedState, type DocType, DocTypeSpecs, type SourceRule } from './documentTypes';

/**
 * How far a document such as an order was billed. "partial" means that it has bills, but none of them has closed it.
 * The state of a closed document depends on its type: "converted", "completed" or "closed".
 */
export type ConversionState = 'open' | 'partial' | ClosedState;

// Document types are stored as text. A type that this version does not know has no rule, so no bill can be made from
// it.
const ruleOf = (docType: string): SourceRule | null => DocTypeSpecs.find(docType)?.source ?? null;

const targets = (docType: string): readonly DocType[] => ruleOf(docType)?.targets ?? [];

const isSource = (docType: string): boolean => ruleOf(docType) !== null;

const canConvertTo = (source: string, target: string): boolean => targets(source).some((type) => type === target);

function state(docType: string, links: readonly { readonly closes: boolean }[]): ConversionState {
  if (links.length === 0) return 'open';
  return links.some((link) => link.closes) ? (ruleOf(docType)?.closed ?? 'converted') : 'partial';
}

const convertible = (of: ConversionState): boolean => of === 'open' || of === 'partial';

/**
 * Returns why a source document can no longer be edited: a bill or order was made from it. Returns null if it can be
 * edited.
 */
function lock(of: ConversionState): 'doc_converted' | 'order_partial_locked' | null {
  if (of === 'open') return null;
  return of === 'partial' ? 'order_partial_locked' : 'doc_converted';
}

export interface ConversionOptions {
  /** Whether the bill is made from several sources at once. */
  readonly bulk?: boolean;
  /** Whether the bill takes less than the remaining quantity of some source line. */
  readonly reduced?: boolean;
  /** Advance that was received or paid on the source order, in paise. */
  readonly advanceMinor?: bigint;
  /** Whether the user chose to keep the source open. */
  readonly keepOpen?: boolean;
}

/** An order with an advance cannot be billed in parts, since an advance can only be used by one bill. */
const partialAllowed = (docType: string, advanceMinor: bigint): boolean =>
  ruleOf(docType)?.partial === true && advanceMinor === 0n;

/** Whether the user must decide if the source document stays open, because the bill takes only a part of it. */
function asksPartial(
  docType: string,
  { bulk = false, reduced = false, advanceMinor = 0n }: ConversionOptions,
): boolean {
  return !bulk && reduced && partialAllowed(docType, advanceMinor);
}

const closes = (docType: string, options: ConversionOptions): boolean =>
  !(asksPartial(docType, options) && options.keepOpen);

/** Quantity of a source line that was not billed yet. */
function remaining(qty: Decimal, billed: readonly Decimal[]): Decimal {
  const unbilled = qty.minus(sum(billed));
  return unbilled.gt(0) ? unbilled : zero;
}

/** Quantity of a sale order's or challan's line that is reserved, and so not free to sell. */
function reserved(docType: string, of: ConversionState, qty: Decimal, billed: readonly Decimal[]): Decimal {
  const holds = ruleOf(docType)?.promisesGoods && convertible(of);
  return holds ? remaining(qty, billed) : zero;
}

const bulkAllowed = (docType: string, of: ConversionState): boolean =>
  ruleOf(docType)?.promisesGoods === true && of === 'open';

/** Rules for making bills and orders from estimates, proforma invoices, orders and challans. */
export const Conversion = {
  targets,
  isSource,
  canConvertTo,
  state,
  convertible,
  lock,
  partialAllowed,
  asksPartial,
  closes,
  remaining,
  reserved,
  bulkAllowed,
};
