import { type GstRegistration, parseGstRegistration } from '@/domain/gst/gstTerms';
import type { MasterPrice } from '@/domain/items/priceOnBill';
import { plainDecimal } from '@/domain/money/plainDecimal';
import { parseRoundOffMode, type RoundOffMode } from '@/domain/money/roundOff';
import { isJsonObject } from '@/domain/shared/isJsonObject';
import type { UnitChoice } from '../items/itemLookups';
import type { Row } from '../store/database';
import { readJson } from '../store/jsonText';
import { int, str } from '../store/rowReaders';

// Terms that have no column of their own, such as the rounding rule. Documents and their lines store them as JSON in
// the column `agreed`.

/** How a total is rounded: up, down or to the nearest multiple of the amount `to`. */
export interface RoundingRule {
  readonly mode: RoundOffMode;
  readonly to: string;
}

export interface AgreedTerms {
  /** The firm's GST scheme under which the document was taxed. */
  readonly scheme: GstRegistration;
  readonly rounding: RoundingRule;
  /**
   * Discount on the whole document, if it was typed as a percentage. Empty if it was typed in rupees or there is none.
   */
  readonly discountPct: string;
  /**
   * The party's state code when the place of supply was set. Empty if there was no party, or if it had no state. Null
   * if unknown.
   */
  readonly partyState: string | null;
}

/** Data of the item that applied when the line was entered. The item may have changed since. */
export interface AgreedLine {
  /**
   * Discount in rupees per base unit. The line's discount is recalculated from it when the quantity changes. Null if
   * there is none.
   */
  readonly unitOff: MasterPrice | null;
  readonly tracking: 'batch' | 'serial' | null;
  readonly units: UnitChoice | null;
  /**
   * Secondary units in one base unit of the item, e.g. 10 phones in a box. If the item has serial numbers, each
   * secondary unit has its own.
   */
  readonly serialFactor: string | null;
  /**
   * Tax of the item or charge itself. Another tax on the line counts as chosen by the user. Null if unknown, e.g. for
   * lines from older versions of the app.
   */
  readonly itemTax: string | null;
}

const textOrNull = (value: unknown): string | null => (typeof value === 'string' ? value : null);

const numeric = (value: unknown): string | null => (typeof value === 'string' && plainDecimal(value) ? value : null);

/**
 * The stored terms of a document. Null if it has none, or if they belong to an earlier revision: older versions of the
 * app change a document without updating this column.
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

/**
 * The stored terms of a line. Null if it has none, e.g. because an older version of the app has edited the document.
 */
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
