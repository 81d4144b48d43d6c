import { type Decimal, sum, zero } from '../money/decimal';
import { type ClosedState, type DocType, DocTypeSpecs, type SourceRule } from './documentTypes';

/** "partial": billed, but no bill closed the source. The last three are the closed states of the several types. */
export type ConversionState = 'open' | 'partial' | ClosedState;

// Types come as stored texts: a document of a kind that this version doesn't know is simply no source.
const ruleOf = (docType: string): SourceRule | null => DocTypeSpecs.find(docType)?.source ?? null;

const targets = (docType: string): readonly DocType[] => ruleOf(docType)?.targets ?? [];

const isSource = (docType: string): boolean => ruleOf(docType) !== null;

const canConvertTo = (source: string, target: string): boolean => targets(source).some((type) => type === target);

function state(docType: string, links: readonly { readonly closes: boolean }[]): ConversionState {
  if (links.length === 0) return 'open';
  return links.some((link) => link.closes) ? (ruleOf(docType)?.closed ?? 'converted') : 'partial';
}

const convertible = (of: ConversionState): boolean => of === 'open' || of === 'partial';

/** Why a source may no longer be edited: its bills were made from what it said. */
function lock(of: ConversionState): 'doc_converted' | 'order_partial_locked' | null {
  if (of === 'open') return null;
  return of === 'partial' ? 'order_partial_locked' : 'doc_converted';
}

export interface ConversionOptions {
  /** The bill is made from several sources at once. */
  readonly bulk?: boolean;
  /** The bill takes less than what remains of some source line. */
  readonly reduced?: boolean;
  /** The advance received on the source order, in paise. */
  readonly advanceMinor?: bigint;
  /** The user chose to keep the source open. */
  readonly keepOpen?: boolean;
}

/** An advance is settled by one bill, so an order that has one cannot wait for a second. */
const partialAllowed = (docType: string, advanceMinor: bigint): boolean =>
  ruleOf(docType)?.partial === true && advanceMinor === 0n;

/** Whether the user is asked if the source stays open. */
function asksPartial(
  docType: string,
  { bulk = false, reduced = false, advanceMinor = 0n }: ConversionOptions,
): boolean {
  return !bulk && reduced && partialAllowed(docType, advanceMinor);
}

const closes = (docType: string, options: ConversionOptions): boolean =>
  !(asksPartial(docType, options) && options.keepOpen);

/** What of a source line is still to be billed. */
function remaining(qty: Decimal, billed: readonly Decimal[]): Decimal {
  const left = qty.minus(sum(billed));
  return left.gt(0) ? left : zero;
}

/** What a source line holds back from free stock. */
function reserved(docType: string, of: ConversionState, qty: Decimal, billed: readonly Decimal[]): Decimal {
  const holds = ruleOf(docType)?.promisesGoods && convertible(of);
  return holds ? remaining(qty, billed) : zero;
}

const bulkAllowed = (docType: string, of: ConversionState): boolean =>
  ruleOf(docType)?.promisesGoods === true && of === 'open';

/** How estimates, orders and challans become bills. */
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
