import { smaller } from '../money/smaller';
import { compareText } from '../shared/compareText';

/**
 * Rules of a loyalty programme. Amounts with `PerPoint` in their name are for one whole point. Everywhere else, points
 * are counted in hundredths: 150 means 1.5 points.
 */
export interface LoyaltyRules {
  readonly earnAmountPerPointMinor: bigint;
  readonly minInvoiceToEarnMinor: bigint;
  readonly redeemValuePerPointMinor: bigint;
  readonly minInvoiceToRedeemMinor: bigint;
  /** Largest share of a bill that points can pay, in percent. 0 means no limit. */
  readonly maxRedeemPct: number;
  /** 0 means that points never expire. */
  readonly expiryDays: number;
}

export interface LoyaltyEntry {
  readonly date: string;
  /** Above 0 for points earned or added, below for points used or removed. */
  readonly pointsC: bigint;
  /** The first day on which the points can no longer be used. */
  readonly expiresOn: string | null;
}

export interface LoyaltyBalance {
  /** Below 0 if more points were used than were available. */
  readonly availableC: bigint;
  readonly expiredC: bigint;
  /** Expired points of each entry, in the order in which the entries were passed in. */
  readonly expiredByRow: bigint[];
}

function pointsEarned(rules: LoyaltyRules, amountMinor: bigint): bigint {
  const { earnAmountPerPointMinor, minInvoiceToEarnMinor } = rules;
  if (earnAmountPerPointMinor <= 0n || amountMinor <= 0n || amountMinor < minInvoiceToEarnMinor) return 0n;
  return (amountMinor * 100n) / earnAmountPerPointMinor;
}

function maxRedeemable(rules: LoyaltyRules, billMinor: bigint, availableC: bigint): bigint {
  const { redeemValuePerPointMinor, minInvoiceToRedeemMinor, maxRedeemPct } = rules;
  if (redeemValuePerPointMinor <= 0n || availableC <= 0n || billMinor <= 0n || billMinor < minInvoiceToRedeemMinor) {
    return 0n;
  }
  const payableMinor = maxRedeemPct > 0 ? (billMinor * BigInt(maxRedeemPct)) / 100n : billMinor;
  const payableC = (payableMinor * 100n) / redeemValuePerPointMinor;
  return smaller(payableC, availableC);
}

function valueMinor(rules: LoyaltyRules, pointsC: bigint): bigint {
  if (pointsC <= 0n || rules.redeemValuePerPointMinor <= 0n) return 0n;
  return (pointsC * rules.redeemValuePerPointMinor) / 100n;
}

/** Points that keep their former value, e.g. those that an edited document has already used. */
export interface KeptPoints {
  readonly pointsC: bigint;
  readonly valueMinor: bigint;
}

export const noPointsKept: KeptPoints = { pointsC: 0n, valueMinor: 0n };

/** Rules of a shop without a loyalty programme: points are neither earned nor redeemed. */
export const noLoyalty: LoyaltyRules = {
  earnAmountPerPointMinor: 0n,
  minInvoiceToEarnMinor: 0n,
  redeemValuePerPointMinor: 0n,
  minInvoiceToRedeemMinor: 0n,
  maxRedeemPct: 0,
  expiryDays: 0,
};

/**
 * The value of a document's points. The points in `kept` keep their former value, and any further points are valued by
 * the current rules.
 */
function worthMinor(rules: LoyaltyRules, pointsC: bigint, kept: KeptPoints): bigint {
  const formerC = smaller(pointsC, kept.pointsC);
  const formerMinor = formerC > 0n ? (kept.valueMinor * formerC) / kept.pointsC : 0n;
  return formerMinor + valueMinor(rules, pointsC - formerC);
}

/** Reverse of `worthMinor`: the points for an amount. */
function pointsWorth(rules: LoyaltyRules, amountMinor: bigint, kept: KeptPoints): bigint {
  const formerMinor = smaller(amountMinor, kept.valueMinor);
  const formerC = kept.valueMinor > 0n ? (kept.pointsC * formerMinor) / kept.valueMinor : 0n;
  const { redeemValuePerPointMinor: perPoint } = rules;
  return formerC + (perPoint > 0n ? ((amountMinor - formerMinor) * 100n) / perPoint : 0n);
}

/** Points of a bill that are taken away again after a return, in proportion to the returned part of its amount. */
const pointsLostByReturn = (earnedC: bigint, paidMinor: bigint, returnedMinor: bigint): bigint =>
  returnedMinor >= paidMinor ? earnedC : (earnedC * returnedMinor) / paidMinor;

function expiresOn(rules: LoyaltyRules, earnedOn: string): string | null {
  if (rules.expiryDays <= 0) return null;
  const day = new Date(`${earnedOn}T00:00:00Z`);
  day.setUTCDate(day.getUTCDate() + rules.expiryDays);
  return day.toISOString().slice(0, 10);
}

interface Lot {
  readonly row: number;
  readonly expiresOn: string | null;
  remaining: bigint;
}

function soonerExpiry(a: Lot, b: Lot): number {
  if (a.expiresOn === b.expiresOn) return a.row - b.row;
  if (a.expiresOn === null) return 1;
  return b.expiresOn === null ? -1 : compareText(a.expiresOn, b.expiresOn);
}

/** A party's points on a day. Points that expire first are used first. */
function available(entries: readonly LoyaltyEntry[], date: string): LoyaltyBalance {
  const past = entries
    .map((entry, row) => ({ ...entry, row }))
    .filter((entry) => entry.date <= date)
    .sort((a, b) => compareText(a.date, b.date) || a.row - b.row);

  // Sorted by expiry, so that only the first lots have to be checked when points are used or expire.
  const lots: Lot[] = [];
  const expiredByRow = entries.map(() => 0n);
  let debt = 0n;

  const insert = (lot: Lot) => {
    let at = lots.length;
    for (let before = lots[at - 1]; before && soonerExpiry(lot, before) < 0; before = lots[at - 1]) at--;
    lots.splice(at, 0, lot);
  };
  const expire = (today: string) => {
    for (let first = lots[0]; first?.expiresOn && first.expiresOn <= today; first = lots[0]) {
      expiredByRow[first.row] = first.remaining;
      lots.shift();
    }
  };

  for (const entry of past) {
    if (entry.pointsC > 0n) {
      const repaid = smaller(debt, entry.pointsC);
      debt -= repaid;
      const lot = { row: entry.row, expiresOn: entry.expiresOn, remaining: entry.pointsC - repaid };
      if (lot.remaining > 0n) insert(lot);
      continue;
    }
    expire(entry.date);
    let needed = -entry.pointsC;
    for (let first = lots[0]; first && needed > 0n; first = lots[0]) {
      const used = smaller(needed, first.remaining);
      first.remaining -= used;
      needed -= used;
      if (first.remaining === 0n) lots.shift();
    }
    debt += needed;
  }
  expire(date);

  return {
    availableC: lots.reduce((sum, lot) => sum + lot.remaining, -debt),
    expiredC: expiredByRow.reduce((sum, points) => sum + points, 0n),
    expiredByRow,
  };
}

/** Later than the date of any entry. */
const lastDay = '9999-12-31';

/**
 * Points that a bill of the given date can use. The bill may be entered late, so points that later bills have already
 * used are left out.
 */
function spendable(entries: readonly LoyaltyEntry[], date: string): bigint {
  const shortfallWith = (usedC: bigint) => {
    const used = { date, pointsC: -usedC, expiresOn: null };
    return -smaller(available([...entries, used], lastDay).availableC, 0n);
  };
  const shortfallBefore = shortfallWith(0n);
  let pointsC = available(entries, date).availableC;
  // Lowers `pointsC` until this bill takes no points away from later bills. Each step lowers it by the number of points
  // that later bills lack because of this bill. If the points that a step saves expire before a later bill can use
  // them, another step is needed.
  for (let extraShortfall = 1n; pointsC > 0n && extraShortfall > 0n; pointsC -= extraShortfall)
    extraShortfall = shortfallWith(pointsC) - shortfallBefore;
  return pointsC;
}

/** Text for points in hundredths: 150 is "1.5". */
export function pointsText(pointsC: bigint): string {
  const size = pointsC < 0n ? -pointsC : pointsC;
  const fraction = String(size % 100n)
    .padStart(2, '0')
    .replace(/0+$/, '');
  return `${pointsC < 0n ? '-' : ''}${size / 100n}${fraction && `.${fraction}`}`;
}

/** Reads typed points as hundredths. Null for anything but plain digits with at most two decimals. */
export function parsePoints(text: string): bigint | null {
  const parts = /^(\d+)(?:\.(\d{1,2}))?$/.exec(text.trim());
  return parts && BigInt(`${parts[1]}${(parts[2] ?? '').padEnd(2, '0')}`);
}

export const Loyalty = {
  pointsEarned,
  maxRedeemable,
  valueMinor,
  worthMinor,
  pointsWorth,
  pointsLostByReturn,
  expiresOn,
  available,
  spendable,
} as const;
