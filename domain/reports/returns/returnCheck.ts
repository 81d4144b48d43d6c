import { stateFromGstin, validateGstin } from '../../gst/gstin';
import { Uqc } from '../../gst/uqc';
import { addTaxed, hasGstRate, isExportBill, isInterState, type ReturnBill, type ReturnLine } from './returnLines';

// Checks for mistakes that would make a GSTR-1 wrong or incomplete. Each mistake has a code, for which the review
// screen has a text.

type Band = 'upto_5cr' | 'above_5cr';

const fiveCroreMinor = 5_00_00_000_00n;

/** Turnover band, by the highest turnover of the given firms. Null if no turnover was entered. */
function band(turnovers: readonly (bigint | null)[]): Band | null {
  if (turnovers.every((turnover) => turnover === null)) return null;
  return turnovers.some((turnover) => (turnover ?? 0n) > fiveCroreMinor) ? 'above_5cr' : 'upto_5cr';
}

/** The tax rates in percent that the portal accepts. It refuses a file with any other rate. */
const portalRates: ReadonlySet<number> = new Set([0, 0.1, 0.25, 1, 1.5, 3, 5, 6, 7.5, 12, 18, 28, 40]);

/** Start of the error code for a rate that the portal does not accept. The rate follows. */
export const UNKNOWN_RATE_CODE = 'gst_rate_';

/**
 * Whether the customer now has a valid GSTIN that differs from the one on the bill. False for a credit note whose bill
 * is in the books: its GSTIN is compared with that of the bill instead (`gstin_not_of_bill`).
 */
function isOutdated({ gstin, gstinNow, named }: ReturnBill): boolean {
  return named.gstin === null && gstin !== '' && gstin !== gstinNow && validateGstin(gstinNow) === null;
}

/** What the check needs to know about a bill's place of supply. */
export interface PlaceTerms {
  /** The state that the place of supply was filled in from. Null if unknown, e.g. for older versions of the app. */
  readonly partyState: string | null;
  /** Whether goods of the bill were returned. Its place of supply can then not be changed. */
  readonly hasReturns: boolean;
}

/**
 * Whether the customer's GSTIN is now of another state, while the bill has the place of supply of the former GSTIN. The
 * bill may have the new GSTIN already. False if the user chose the place.
 */
function hasFormerPlace({ gstin, gstinNow, place, named }: ReturnBill, { partyState }: PlaceTerms): boolean {
  const newState = stateFromGstin(gstinNow);
  // A credit note has the place of its bill.
  if (named.gstin !== null || gstin === '' || place === '' || newState === null) return false;
  return newState !== place && place === (partyState ?? gstin.slice(0, 2));
}

const failedCodes = (tests: Readonly<Record<string, boolean>>) => Object.keys(tests).filter((code) => tests[code]);

/** Checks the GSTIN and the state of a firm or a registered party. */
function registration(gstin: string, state: string): string[] {
  const missing = gstin.trim() === '';
  const problem = missing ? null : validateGstin(gstin, state);
  return failedCodes({
    gstin_missing: missing,
    gstin_invalid: problem !== null && problem !== 'state_mismatch',
    gstin_state_mismatch: problem === 'state_mismatch',
    state_missing: state === '',
  });
}

/** Whether a unit can only be reported as "others", since the return has no code for it. */
const isManualUnit = (unit: string, uqc: string): boolean =>
  unit !== '' && unit !== Uqc.others && Uqc.forSystemUnit(uqc) === Uqc.others;

interface CheckedItem {
  readonly hsn: string;
  readonly service: boolean;
  readonly unit: string;
  readonly manual: boolean;
}

function item(
  { hsn, service, unit, manual }: CheckedItem,
  turnoverBand: Band | null,
  unitsAsOthers: boolean,
): string[] {
  const digits = turnoverBand === 'above_5cr' ? /^(\d{6}|\d{8})$/ : /^(\d{4}|\d{6}|\d{8})$/;
  const needsUnit = !service && !unitsAsOthers;
  return failedCodes({
    hsn_empty: hsn === '',
    [`hsn_digits_${turnoverBand ?? 'upto_5cr'}`]: hsn !== '' && !digits.test(hsn),
    unit_missing: needsUnit && unit === '',
    unit_manual: needsUnit && manual,
  });
}

function bill(
  checked: ReturnBill,
  lines: readonly ReturnLine[],
  { emptyStateIntra, ...terms }: PlaceTerms & { readonly emptyStateIntra: boolean },
) {
  const { igst, cgst, sgst } = addTaxed(lines);
  const placeUnknown = checked.place === '' && !isExportBill(checked) && !emptyStateIntra;
  // A charge without an HSN code gets the code of the bill's largest item. If that item has no code, the error is
  // reported for the item.
  const needsCode = (line: ReturnLine) => !line.itemId && (!line.isCharge || lines.every(({ isCharge }) => isCharge));
  const isFormerPlace = hasFormerPlace(checked, terms);
  const isPlaceStuck = isFormerPlace && terms.hasReturns;
  const unknownRates = lines.map(({ rate }) => rate).filter((rate) => !portalRates.has(rate));
  return {
    errors: failedCodes({
      ...Object.fromEntries(unknownRates.map((rate) => [`${UNKNOWN_RATE_CODE}${rate}`, true])),
      pos_empty: placeUnknown,
      igst_intra: !placeUnknown && igst !== 0n && !isInterState(checked),
      cgst_inter: !placeUnknown && (cgst !== 0n || sgst !== 0n) && isInterState(checked),
      cgst_sgst_unequal: cgst !== sgst,
      gstin_invalid: checked.gstin !== '' && validateGstin(checked.gstin) !== null,
      hsn_empty: lines.some((line) => needsCode(line) && line.code === ''),
    }),
    warnings: failedCodes({
      non_gst: !lines.some(hasGstRate),
      gstin_outdated: isOutdated(checked) && !isPlaceStuck,
      gstin_state_outdated: isFormerPlace && !isPlaceStuck && !isOutdated(checked),
      gstin_state_returned: isPlaceStuck,
      gstin_not_of_bill: checked.named.gstin !== null && checked.named.gstin !== checked.gstin,
    }),
  };
}

export const ReturnCheck = { band, registration, isManualUnit, item, bill } as const;
