import { type GstRegistration, parseGstRegistration } from '@/domain/gst/gstTerms';
import type { MasterPrice } from '@/domain/items/priceOnBill';
import { plainDecimal } from '@/domain/money/plainDecimal';
import { parseRoundOffMode, type RoundOffMode } from '@/domain/money/roundOff';
import { isJsonObject } from '@/domain/shared/isJsonObject';
import type { UnitChoice } from '../items/itemLookups';
import type { Row } from '../store/database';
import { readJson } from '../store/jsonText';
import { int, str } from '../store/rowReaders';

// What was agreed on a document and is told by none of its columns. Amounts have columns: reports, the service and older
// phones read only those.

/** To what a total is rounded, and which way. */
export interface RoundingRule {
  readonly mode: RoundOffMode;
  readonly to: string;
}

export interface AgreedTerms {
  /** The GST scheme that its firm was under. */
  readonly scheme: GstRegistration;
  readonly rounding: RoundingRule;
  /** Off the whole document, as it was typed. Empty where rupees were, or nothing. */
  readonly discountPct: string;
  /** Where its party was: another place of supply was chosen by hand. Null where an older version did not note it. */
  readonly partyState: string | null;
}

/** How a line's goods were counted, what came off each of them, and how they were taxed. */
export interface AgreedLine {
  /** Rupees off each base unit: the line's discount follows its quantity. */
  readonly unitOff: MasterPrice | null;
  readonly tracking: 'batch' | 'serial' | null;
  readonly units: UnitChoice | null;
  /** The item's secondary units in one base unit, by which serial numbers are counted. */
  readonly serialFactor: string | null;
  /** The tax that its item or charge had: another one was chosen by hand. Null where an older version did not note it. */
  readonly itemTax: string | null;
}

const textOrNull = (value: unknown): string | null => (typeof value === 'string' ? value : null);

const numeric = (value: unknown): string | null => (typeof value === 'string' && plainDecimal(value) ? value : null);

/**
 * Null for a document that has none. Older versions of the app leave the column as it is when they change a document: terms
 * that name another revision than its own are those of a state that is gone.
 */
export function agreedTermsOf(document: Row): AgreedTerms | null {
  const stored = readJson(str(document, 'agreed'));
  if (!isJsonObject(stored) || stored.revision !== (int(document, 'revision') ?? 1)) return null;
  const rounding = isJsonObject(stored.rounding) ? stored.rounding : {};
  return {
    scheme: parseGstRegistration(String(stored.scheme)),
    rounding: { mode: parseRoundOffMode(String(rounding.mode)), to: numeric(rounding.to) ?? '1' },
    discountPct: numeric(stored.discountPct) ?? '',
    partyState: textOrNull(stored.partyState),
  };
}

export const agreedTermsJson = (terms: AgreedTerms, revision: number): string => JSON.stringify({ revision, ...terms });

/** Null for a line that has none. An edit by an older version writes its lines anew, without any. */
export function agreedLineOf(line: Row): AgreedLine | null {
  const stored = readJson(str(line, 'agreed'));
  if (!isJsonObject(stored)) return null;
  const { unitOff, units } = stored;
  const price = isJsonObject(unitOff) ? numeric(unitOff.price) : null;
  const factor = isJsonObject(units) ? numeric(units.factor) : null;
  return {
    unitOff: price && isJsonObject(unitOff) ? { price, inclusive: unitOff.inclusive === true } : null,
    tracking: stored.tracking === 'batch' || stored.tracking === 'serial' ? stored.tracking : null,
    units: factor && isJsonObject(units) ? { base: `${units.base}`, secondary: `${units.secondary}`, factor } : null,
    serialFactor: numeric(stored.serialFactor),
    itemTax: textOrNull(stored.itemTax),
  };
}
