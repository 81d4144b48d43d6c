import { Decimal } from './decimal';
import type { DocType } from './documentTypes';

/** "partial": billed, but no bill closed the source. The last three are the closed states of the several types. */
export type ConversionState = 'open' | 'partial' | 'converted' | 'completed' | 'closed';

interface SourceRule {
  readonly targets: readonly DocType[];
  readonly closed: ConversionState;
}

const sources: Readonly<Partial<Record<DocType, SourceRule>>> = {
  estimate: { targets: ['sale', 'sale_order'], closed: 'converted' },
  proforma: { targets: ['sale', 'sale_order'], closed: 'converted' },
  sale_order: { targets: ['sale'], closed: 'completed' },
  challan: { targets: ['sale'], closed: 'closed' },
  purchase_order: { targets: ['purchase'], closed: 'completed' },
};

const targets = (docType: DocType): readonly DocType[] => sources[docType]?.targets ?? [];

const isSource = (docType: DocType): boolean => targets(docType).length > 0;

const canConvertTo = (source: DocType, target: DocType): boolean => targets(source).includes(target);

function state(docType: DocType, links: readonly { readonly closes: boolean }[]): ConversionState {
  if (links.length === 0) return 'open';
  return links.some((link) => link.closes) ? (sources[docType]?.closed ?? 'converted') : 'partial';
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
const partialAllowed = (docType: DocType, advanceMinor: bigint): boolean =>
  docType === 'sale_order' && advanceMinor === 0n;

/** Whether the user is asked if the source stays open. */
function asksPartial(
  docType: DocType,
  { bulk = false, reduced = false, advanceMinor = 0n }: ConversionOptions,
): boolean {
  return !bulk && reduced && partialAllowed(docType, advanceMinor);
}

const closes = (docType: DocType, options: ConversionOptions): boolean =>
  !(asksPartial(docType, options) && options.keepOpen);

/** What of a source line is still to be billed. */
function remaining(qty: Decimal, billed: readonly Decimal[]): Decimal {
  const left = billed.reduce((rest, part) => rest.minus(part), qty);
  return left.gt(0) ? left : new Decimal(0);
}

/** What a source line holds back from free stock. */
function reserved(docType: DocType, of: ConversionState, qty: Decimal, billed: readonly Decimal[]): Decimal {
  const holds = (docType === 'challan' || docType === 'sale_order') && convertible(of);
  return holds ? remaining(qty, billed) : new Decimal(0);
}

const bulkAllowed = (docType: DocType, of: ConversionState): boolean =>
  (docType === 'sale_order' || docType === 'challan') && of === 'open';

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
